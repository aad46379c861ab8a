#include "net/services/remote_data.h"

#include "core/services/windows.h"
#include "data/player/local_data.h"
#include "data/player/profile_checks.h"
#include "data/tables/toast.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "net/services/background_work.h"
#include "net/services/network_time.h"
#include "net/settings.h"

namespace {
namespace fs = std::filesystem;
constexpr uintmax_t largestCopy = 1 << 20;  // bytes

// Empty unless the cloud's folder is there, and the id can stand in a path.
fs::path CloudObject(const fs::path& folder, const std::string& accountId) {
  std::error_code ignored;
  if (accountId.empty() || accountId != SafeFileName(accountId) || !fs::is_directory(folder, ignored)) return {};
  return folder / "UserDatas" / accountId;
}

// The folder may lie on a slow network.
template <class Work>
void WithCloudObject(const std::string& accountId, Work work) {
  BackgroundWork::Start(
      [=, folder = Settings::Get("cloud_folder")](auto) { return work(CloudObject(folder, accountId)); });
}

void EndCloudWork(const std::string& log, const char* notice) {
  LogInfo(log);
  if (notice) ShowToastOfKey(notice);
  Windows::Close(WindowKey::NetWaitingView);
}

struct Download {
  bool isMissing = false;
  std::optional<std::string> bytes;
};

Download DownloadObject(const fs::path& object) {
  if (object.empty()) return {};
  std::error_code error;
  uintmax_t size = fs::file_size(object, error);
  if (error || size > largestCopy) return {.isMissing = error == std::errc::no_such_file_or_directory};
  return {.bytes = ReadFile(object)};
}

std::optional<GameOldProto::UserData> ProfileOf(const Download& download) {
  GameOldProto::UserData profile;
  if (!download.bytes || !profile.ParseFromString(*download.bytes)) return std::nullopt;
  return AdmitProfile(profile) ? std::optional(profile) : std::nullopt;
}
}  // namespace

int RemoteData::AccountType() { return Preferences::GetInt("AccountType"); }

std::string RemoteData::DeviceName() {
  std::string account = Preferences::GetString("AccountId");
  return DeviceId(account.starts_with(devicePrefix) ? account.substr(std::strlen(devicePrefix)) : "");
}

std::optional<std::string> RemoteData::SignIn() {
  std::string user = Settings::Get("cloud_account");
  if (!user.empty() && user == SafeFileName(user) && !Settings::Get("cloud_folder").empty()) return "Account_3_" + user;
  LogInfo("Got Error: NotSetUp the settings name no cloud_folder, or no cloud_account of letters, digits, - and _");
  return std::nullopt;
}

void RemoteData::SaveLocalToRemote(const std::string& accountId) {
  if (AccountType() == 0) return;
  Windows::Open(WindowKey::NetWaitingView);
  LogInfo("SaveLocalToRemote :" + accountId);
  LocalData::userData->set_datasavetime(PackTime(NetworkTime::Now()));
  WithCloudObject(accountId, [bytes = LocalData::userData->SerializeAsString()](const fs::path& object) {
    std::error_code error;
    if (!object.empty()) fs::create_directory(object.parent_path(), error);
    bool isSaved = !object.empty() && !error && FileUtils::SaveWhole(bytes, object);
    return [isSaved] {
      if (isSaved) EndCloudWork("Success SaveLocalToRemote", "800019");
      else EndCloudWork("Error:the cloud's folder can't be written", "800020");
    };
  });
}

void RemoteData::LoadDataFromRemote(const std::string& accountId,
                                    std::function<void(const GameOldProto::UserData*)> complete) {
  if (AccountType() == 0) return;
  Windows::Open(WindowKey::NetWaitingView);
  LogInfo("LoadDataFromRemote :" + accountId);
  WithCloudObject(accountId, [complete](const fs::path& object) {
    return [complete, download = DownloadObject(object)] {
      std::optional<GameOldProto::UserData> profile = ProfileOf(download);
      if (profile) EndCloudWork("Success LoadDataFromRemote", nullptr);
      else EndCloudWork(download.isMissing ? "Error:there is no copy" : "Error:the copy can't be read", "800021");
      if (profile || download.isMissing) complete(profile ? &*profile : nullptr);
    };
  });
}

void RemoteData::DeleteAccount(const std::string& accountId, std::function<void()> callBack) {
  if (AccountType() == 0) return;
  WithCloudObject(accountId, [callBack](const fs::path& object) {
    std::error_code ignored;
    if (!object.empty()) fs::remove(object, ignored);
    return callBack;
  });
}
