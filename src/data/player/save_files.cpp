#include "data/player/save_files.h"

#include <google/protobuf/util/message_differencer.h>

#include "data/player/profile_checks.h"
#include "data/player/run_checks.h"
#include "engine/guard.h"
#include "engine/random.h"
#include "engine/storage/files.h"
#include "net/services/remote_data.h"

using GameOldProto::BattleData;
using GameOldProto::UserData;

namespace {
constexpr const char *damaged = ".damaged", *asItWas = ".before", *withoutProfile = ".alone",
                     *fromOtherComputer = ".other";

struct SaveFile {
  const char* ending;
  bool isUnreadable = false;
  std::optional<std::string> known;  // its content, as this game has last read or written it
  bool mustBeReplaced = false;       // by the next save, also when that holds nothing new
  const char* keptAs = nullptr;      // what the copy of it will be called; none once there is one

  std::string Name() const { return SafeFileName(RemoteData::AccountId) + ending; }
  void KeepAs(const char* name) {
    mustBeReplaced = true;
    keptAs = name;
  }
};
SaveFile profileFile{"_u"}, runFile{"_b"};
BattleData writtenRun;      // the one on the disk that belongs to the profile there
bool hasOtherCome = false;  // from another computer, since the last save

// In whatever order: what another version knows moves to the end of its list.
template <class Message>
bool HoldsAllOf(const Message& file, const Message& message) {
  google::protobuf::util::MessageDifferencer differencer;
  differencer.set_scope(differencer.PARTIAL);
  differencer.set_repeated_field_comparison(differencer.AS_SET);
  return differencer.Compare(file, message);
}

template <class Message>
std::optional<Message> ReadFrom(SaveFile& file, bool (*admit)(Message&)) {
  file = {.ending = file.ending};
  file.isUnreadable = !Guard("saves", [&] { file.known = FileUtils::LoadData(file.Name()); });
  if (!file.known) return std::nullopt;
  Message held, message;
  if (!held.ParseFromString(*file.known) || !admit(message = held)) {
    LogError(PersistentFolder() + file.Name() + " can't be used, and is kept");
    file.KeepAs(damaged);
    return std::nullopt;
  }
  if (!HoldsAllOf(held, AsSaved(message))) file.KeepAs(asItWas);
  return message;
}

// An older version of the game gives its runs no number.
std::optional<BattleData> RunOf(const UserData& profile, const BattleData& file) {
  auto isIts = [&](const BattleData& run) { return run.savenumber() == 0 || run.savenumber() == profile.runnumber(); };
  BattleData run = isIts(file) ? file : file.before();
  run.clear_before();
  bool canGoOn = isIts(run) && !run.worlds().empty() && AdmitRun(run);
  return canGoOn ? std::optional(run) : std::nullopt;
}

// One that waits in the camp holds nothing yet.
bool HasBegun(const BattleData& run) { return run.level() + run.sublevel() > 2 || !run.elements().empty(); }

// A folder in its place isn't kept: it only refuses the save.
bool MakeWay(SaveFile& file) {
  if (file.isUnreadable) return false;
  std::optional<std::string> there;
  auto look = [&] {
    if (std::filesystem::is_regular_file(PersistentFolder() + file.Name())) there = FileUtils::LoadData(file.Name());
  };
  if (!Guard("saves", look)) return false;
  if (there != file.known) {
    file.known = there;
    file.KeepAs(there ? fromOtherComputer : nullptr);
    hasOtherCome |= there.has_value();
  }
  if (file.keptAs && Guard("saves", [&] { FileUtils::KeepCopy(file.Name(), file.keptAs); })) file.keptAs = nullptr;
  return !file.keptAs;
}

bool Replace(SaveFile& file, const std::string& content) {
  if (content != file.known && !FileUtils::SaveData(content, file.Name())) return false;
  file.known = content;
  file.mustBeReplaced = false;
  return true;
}

// The profile names its run, whose file also holds the run before, for a game that ends between the two. The number is
// drawn, since two computers would count alike.
bool WriteRun(BattleData& run) {
  run.set_savenumber(writtenRun.savenumber());
  if (!runFile.mustBeReplaced && run.SerializeAsString() == writtenRun.SerializeAsString()) return true;
  run.set_savenumber(uint32_t(RandomInt(1, INT_MAX)));
  BattleData file = run;
  *file.mutable_before() = writtenRun;
  return Replace(runFile, file.SerializeAsString());
}
}  // namespace

SaveFiles::Found SaveFiles::Read() {
  Found found{.profile = ReadFrom(profileFile, AdmitProfile)};
  std::optional<BattleData> file = ReadFrom(runFile, AdmitRun);
  if (found.profile && file) found.run = RunOf(*found.profile, *file);
  bool isItsOwn = found.run && found.run->savenumber() == file->savenumber();
  if (file && !isItsOwn && HasBegun(*file)) runFile.KeepAs(found.run ? asItWas : withoutProfile);

  notice = profileFile.keptAs == damaged                       ? SaveNotice::DamagedProfile
           : runFile.keptAs == damaged                         ? SaveNotice::DamagedRun
           : runFile.keptAs == withoutProfile && AreReadable() ? SaveNotice::RunAlone
                                                               : SaveNotice::None;
  hasOtherCome = false;
  writtenRun = found.run ? AsSaved(*found.run) : BattleData();
  if (found.profile) writtenRun.set_savenumber(found.profile->runnumber());
  return found;
}

bool SaveFiles::AreReadable() { return !profileFile.isUnreadable && !runFile.isUnreadable; }

bool SaveFiles::Write(const SavedGame& saves) {
  bool mayReplaceRun = MakeWay(runFile);
  if (!MakeWay(profileFile)) return false;
  BattleData run = mayReplaceRun ? AsSaved(saves.run) : writtenRun;
  if (mayReplaceRun && !WriteRun(run)) return false;
  UserData profile = AsSaved(saves.profile);
  profile.set_runnumber(run.savenumber());
  if (!Replace(profileFile, profile.SerializeAsString())) return false;
  writtenRun = run;
  if (std::exchange(hasOtherCome, false)) notice = SaveNotice::OtherComputer;
  return mayReplaceRun;
}
