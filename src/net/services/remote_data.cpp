/*
 * Copies the profile to and from one file per account in the cloud's folder. Each request goes
 * through WithCloudObject, which does the file work in the background, strictly one request after
 * another, and returns a closure for what follows: windows, notices and the live profile are
 * touched there and not in the file work. Whether a save may overwrite what it finds is decided by
 * save times, which the local profile remembers as copytime and datasavetime. The waiting window
 * doubles as the sign that somebody still wants the answer.
 */
#include "net/services/remote_data.h"

#include <future>

#include "core/services/windows.h"
#include "data/player/local_data.h"
#include "data/player/profile_checks.h"
#include "data/player/version.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/device.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "net/services/background_work.h"
#include "net/services/network_time.h"
#include "net/settings.h"
#include "ui/framework/window_manager.h"

namespace {
namespace fs = std::filesystem;
using GameOldProto::UserData;

// Holds for reading and for writing, so that no copy is written which would be refused when it is
// loaded.
constexpr uintmax_t largestCopy = 1 << 20;  // bytes

// Empty unless the cloud's folder is there, and the id can stand in a path.
fs::path CloudObject(const fs::path& folder, const std::string& accountId) {
  // With an error code, a folder that can't be reached counts as absent instead of throwing.
  std::error_code ignored;
  if (accountId.empty() || accountId != SafeFileName(accountId) || !fs::is_directory(folder, ignored)) return {};
  return folder / "UserDatas" / accountId;
}

// The folder may lie on a slow network. It is asked for one thing after another, or the older of two copies could come
// last.
void WithCloudObject(const std::string& accountId, std::function<BackgroundWork::Then(const fs::path&)> work) {
  // Each request leaves its own future here and takes the one before, which forms the queue. The
  // exchange has no lock, so requests must all be made from one thread. The first finds an invalid
  // future and doesn't wait.
  static std::shared_future<void> latest;
  auto done = std::make_shared<std::promise<void>>();
  auto before = std::exchange(latest, done->get_future());
  BackgroundWork::Start([=, folder = Settings::Get("cloud_folder")](auto) {
    if (before.valid()) before.wait();
    auto then = work(CloudObject(folder, accountId));
    done->set_value();
    return then;
  });
}

// Whoever has been told that no answer came is busy with something else: a window would open under his finger.
bool IsAwaited() { return WindowManager::Instance()->HasWindow(WindowKey::NetWaitingView); }

// Closes the waiting window, so IsAwaited has to be asked before this is called.
void EndCloudWork(const std::string& log, const char* notice) {
  LogInfo(log);
  if (notice) ShowToastOfKey(notice);
  Windows::Close(WindowKey::NetWaitingView);
}

// Has three states: surely missing, read, or neither, when the folder is away or the file is too
// large or unreadable. Only the first may be taken for "there is no copy".
struct Download {
  bool isMissing = false;
  std::optional<std::string> bytes;
  bool operator==(const Download&) const = default;
};

Download DownloadObject(const fs::path& object) {
  if (object.empty()) return {};
  std::error_code error;
  uintmax_t size = fs::file_size(object, error);
  // An oversized file leaves the error clear, so it isn't reported as missing.
  if (error || size > largestCopy) return {.isMissing = error == std::errc::no_such_file_or_directory};
  return {.bytes = ReadFile(object)};
}

bool UploadObject(const std::string& bytes, const fs::path& object) {
  if (object.empty() || bytes.size() > largestCopy) return false;
  std::error_code error;
  // Makes just the last folder of the path; CloudObject has checked the one above. A folder that
  // exists already is no error.
  fs::create_directory(object.parent_path(), error);
  return !error && FileUtils::SaveWhole(bytes, object);
}

// A copy that is missing or broken becomes an empty profile, whose save time is 0. A failed parse
// may leave fields behind, hence the fresh object.
UserData Parse(const Download& download) {
  UserData copy;
  return download.bytes && copy.ParseFromString(*download.bytes) ? copy : UserData();
}

// This game could use only a part of it.
bool IsFromNewerGame(const Download& download) {
  // Parsed first, because as text "1.10" would come before "1.9".
  return ParseVersion(Parse(download).copyversion()) > ParseVersion(applicationVersion);
}

void RefuseNewerCopy() { EndCloudWork("Error:the copy is from a newer game", Texts::CopyIsFromNewerGame); }

// The version belongs to the copy alone and is dropped. The copy's save time becomes copytime, by
// which the next upload recognises the file as the one loaded here. A missing copy arrives as an
// empty profile, and AdmitProfile has to turn it down.
std::optional<UserData> ProfileOf(const Download& download) {
  UserData profile = Parse(download);
  profile.clear_copyversion();
  profile.set_copytime(profile.datasavetime());
  return AdmitProfile(profile) ? std::optional(profile) : std::nullopt;
}

std::string Belongings(const UserData& profile) {
  auto count = [](const char* what, auto number) { return Say(what) + " " + std::to_string(number); };
  return "<size=24>" + count(Texts::Dewdrops, profile.diamond()) + " · " + count(Texts::Heroes, profile.actors_size()) +
         " · " + count(Texts::Trinkets, profile.unlockitems_size()) + "</size>";
}

// Upload and AskToReplace call each other.
void Upload(const std::string& accountId, const Download& givenUp);

void AskToReplace(const std::string& accountId, const Download& held) {
  if (IsFromNewerGame(held)) return RefuseNewerCopy();
  if (!IsAwaited()) return EndCloudWork("Error:there is another copy", Texts::CouldNotSave);
  EndCloudWork("There is another copy", nullptr);
  std::optional<UserData> copy = ProfileOf(held);
  std::string question =
      Say(Texts::ReplaceSavedOnline) + "\n" + (copy ? RemoteData::Compare(*copy) : Say(Texts::CouldNotLoad));
  // The copy that was shown goes along. Upload reads the file again, and if another machine has
  // changed it meanwhile, the two differ and the player is asked anew.
  Windows::Ask(Say(Texts::Confirm), question, Say(Texts::Ok), Say(Texts::Cancel), true,
               [=] { Upload(accountId, held); });
}

void EndUpload(int64_t time) {
  if (LocalData::userData->datasavetime() == time) {  // or another profile has taken its place meanwhile
    LocalData::userData->set_copytime(time);
    LocalData::SaveUserData();
  }
  EndCloudWork("Success SaveLocalToRemote", Texts::Saved);
}

// Replaces the copy that this profile was saved to or loaded from, and the one that the player gives up. Any other is
// asked about. The save before may have been written although its answer never came.
void Upload(const std::string& accountId, const Download& givenUp) {
  Windows::Open(WindowKey::NetWaitingView);
  LogInfo("SaveLocalToRemote :" + accountId);
  int64_t time = PackTime(NetworkTime::Now());
  // Taken before the new save time overwrites the old one. If this machine last saved at 100 and
  // another has saved at 120 since, 120 isn't among the known times and the player is asked.
  std::set<int64_t> known{LocalData::userData->copytime(), LocalData::userData->datasavetime()};
  // An unreadable copy has time 0 as well, and would otherwise pass for a known one.
  known.erase(0);
  LocalData::userData->set_datasavetime(time);
  // The new time is on the disk before the upload starts, so that even after a lost answer the
  // next save knows its own copy.
  LocalData::SaveUserData();
  UserData copy = AsSaved(*LocalData::userData);
  copy.set_copyversion(applicationVersion);
  // Serialised before the work starts, so the background never reads the live profile.
  WithCloudObject(accountId, [=, bytes = copy.SerializeAsString()](const fs::path& object) -> BackgroundWork::Then {
    Download held = DownloadObject(object);
    bool isKnown = held.isMissing || held == givenUp || known.contains(Parse(held).datasavetime());
    // Without a folder there is nothing to ask about: UploadObject then fails and the notice
    // follows. A copy from a newer game stops the upload even when its time is known.
    if (!object.empty() && (!isKnown || IsFromNewerGame(held))) return [=] { AskToReplace(accountId, held); };
    if (UploadObject(bytes, object)) return [time] { EndUpload(time); };
    return [] { EndCloudWork("Error:the cloud's folder can't be written", Texts::CouldNotSave); };
  });
}
}  // namespace

int RemoteData::AccountType() { return Preferences::GetInt("AccountType"); }

std::string RemoteData::DeviceName() {
  std::string account = Preferences::GetString("AccountId");
  // "Account_1_abc" gives DeviceId "abc"; an account of another kind gives it an empty string.
  return DeviceId(account.starts_with(devicePrefix) ? account.substr(std::strlen(devicePrefix)) : "");
}

std::optional<std::string> RemoteData::SignIn() {
  std::string user = Settings::Get("cloud_account");
  bool isWholePath = Settings::Get("cloud_folder").starts_with('/');
  if (!user.empty() && user == SafeFileName(user) && isWholePath) return "Account_3_" + user;
  LogInfo("Got Error: NotSetUp no cloud_folder that begins with /, or no cloud_account of letters, digits, - and _");
  return std::nullopt;
}

void RemoteData::SaveLocalToRemote(const std::string& accountId) {
  if (AccountType() == 0) return;
  // Gives up nothing. A default Download would equal a copy that can't be read, and that one would
  // be overwritten unasked.
  Upload(accountId, {.isMissing = true});
}

void RemoteData::LoadDataFromRemote(const std::string& accountId, std::function<void(const UserData*)> complete) {
  // `complete` isn't called in this case.
  if (AccountType() == 0) return;
  Windows::Open(WindowKey::NetWaitingView);
  LogInfo("LoadDataFromRemote :" + accountId);
  WithCloudObject(accountId, [complete](const fs::path& object) {
    // The file is read here, while the work runs; the closure only carries the result.
    return [complete, download = DownloadObject(object)] {
      if (!IsAwaited()) return LogInfo("Error:the copy came too late");
      if (IsFromNewerGame(download)) return RefuseNewerCopy();
      std::optional<UserData> profile = ProfileOf(download);
      if (profile) EndCloudWork("Success LoadDataFromRemote", nullptr);
      else
        EndCloudWork(download.isMissing ? "Error:there is no copy" : "Error:the copy can't be read",
                     Texts::CouldNotLoad);
      // The pointer leads to a local profile: whoever wants to keep it must copy it during the
      // call.
      if (profile || download.isMissing) complete(profile ? &*profile : nullptr);
    };
  });
}

std::string RemoteData::Compare(const UserData& copy) {
  std::string date = Device::ShortDate(LocalDate(UnpackTime(copy.datasavetime())));
  return "<b>" + Say(Texts::SavedCopyOf) + " " + date + "</b>\n" + Belongings(copy) + "\n<b>" +
         Say(Texts::OnThisDevice) + "</b>\n" + Belongings(*LocalData::userData);
}

void RemoteData::DeleteAccount(const std::string& accountId, std::function<void()> callBack) {
  if (AccountType() == 0) return;
  // Queued like the others, so a save asked for earlier can't bring the file back after it is
  // removed. The callback follows whether or not there was a file to remove.
  WithCloudObject(accountId, [callBack](const fs::path& object) {
    std::error_code ignored;
    if (!object.empty()) fs::remove(object, ignored);
    return callBack;
  });
}
