#include "data/player/local_data.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/gains.h"
#include "data/player/profile_lists.h"
#include "data/player/profile_migrations.h"
#include "engine/guard.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "map/level/map_manager.h"
#include "net/services/platform_services_manager.h"
#include "net/services/rank_manager.h"

using GameOldProto::BattleData;
using GameOldProto::UserData;

namespace {
SavedGame atGate;
SavedGame latest;            // of a run that can't be resumed it holds more than its last gate
bool mustSaveAgain = false;  // the disk hasn't taken it
bool savesWait = false;      // from the start until the player does something

// Who only looks in on an old computer doesn't make its saves the newest. But he hears at once if nothing can be saved.
// Preferences go along, since they know the device's name too: a full disk may have refused it at the start.
void Flush() {
  bool isSafe = savesWait ? SaveFiles::AreReadable() && FileUtils::HasRoomFor(latest.profile.SerializeAsString())
                          : SaveFiles::Write(latest);
  mustSaveAgain = !isSafe;
  if (isSafe) Preferences::Save();
}

void Write(const SavedGame& saves) {
  latest = saves;
  savesWait = false;
  Flush();
}
}  // namespace

void LocalData::LoadData() {
  FileUtils::RemoveUnfinished();
  SaveFiles::Found found = SaveFiles::Read();
  if (found.profile) SetUserData(BroughtUpToDate(*found.profile));
  else NewUserData();
  if (found.run) SetBattleData(*found.run);
  else NewBattleData(GameOldProto::Pass);
  if (found.run && userData->isdead()) BattleUtil::BookRun(*battleData);
  userData->set_isdead(false);
  SaveLater();
  if (!found.run) latest.run = atGate.run = {};  // one is saved once he is at home
  savesWait = true;
  Flush();
  GameData::isGuide = !Contains(userData->flags(), GameOldProto::GuideOver);
  ClientData::Init(false);
  RankManager::Init();
}

void LocalData::ReplaceProfile(const UserData& profile) {
  UserData before = *userData;
  SetUserData(profile);
  if (!Guard("the other profile", [] { ClientData::Init(true); })) SetUserData(before);
  SaveUserData();
  if (!mustSaveAgain) LoadData();  // or the disk would give the one before back
}

void LocalData::DeleteAll() {
  std::error_code ignored;
  for (const std::string& file : FileUtils::Names()) {
    std::string name = std::filesystem::path(file).stem();  // also of what was set aside
    bool isSave = name.starts_with("Account_") && (name.ends_with("_u") || name.ends_with("_b"));
    if (isSave || name == "device") std::filesystem::remove(PersistentFolder() + file, ignored);
  }
  Preferences::DeleteAll();
  Preferences::Save();
  mustSaveAgain = false;  // or what a full disk hasn't taken would come back
}

// Records of the running battle still link to the old profile, so it lasts as long as they do.
void LocalData::SetUserData(const UserData& profile) {
  static std::unique_ptr<UserData> owner;
  if (owner) Make<std::unique_ptr<UserData>>(std::move(owner));
  owner = std::make_unique<UserData>(profile);
  userData = owner.get();
}

void LocalData::SetBattleData(const BattleData& run) {
  static BattleData owner;
  owner = run;
  battleData = &owner;
}

void LocalData::SaveUserData() {
  if (MapManager::IsBetweenGates()) return;
  atGate.profile = *userData;
  Write(atGate);
}

void LocalData::SaveBattleData() {
  atGate = {*userData, *battleData};
  Write(atGate);
}

void LocalData::SaveLater() { latest = atGate = {*userData, *battleData}; }

void LocalData::SynBattleData() {
  // Counted in the profile now: a resumed run must not count them again.
  ClientDataUtil::SynKillMonster(ClientData::actorData->monsterKillsLevel);
  ClientData::actorData->monsterKillsLevel.Clear();
  SetBattleData(RunningBattle());
  SaveBattleData();
}

void LocalData::SaveGivenUp() {
  SavedGame now{*userData, RunningBattle()};
  now.profile.set_isdead(true);
  Write(now);
}

void LocalData::SaveRevival() {
  if (battleData->gamemode() == GameOldProto::Challenge) return SaveGivenUp();
  atGate.run.set_revivecount(ClientData::actorData->reviveCount);
  Write(atGate);
}

void SaveGain(const std::function<void(UserData&)>& give) {
  give(*LocalData::userData);
  if (!MapManager::IsBetweenGates()) return LocalData::SaveUserData();
  give(atGate.profile);
  give(latest.profile);
  Write(latest);
}

UserData& LocalData::ProfileAtGate() { return atGate.profile; }

void LocalData::SaveAgain() {
  if (mustSaveAgain && SaveFiles::AreReadable()) Flush();
}

SaveNotice LocalData::Trouble() {
  if (!mustSaveAgain) return SaveNotice::None;
  return SaveFiles::AreReadable() ? SaveNotice::CannotWrite : SaveNotice::CannotRead;
}

void LocalData::SaveActorLevel() {
  const ActorData& hero = *ClientData::actorData;
  Ptr<GameOldProto::Actor> saved = ClientData::GetActor(hero.cfgId);
  if (!saved) return;  // a host has given him a hero who isn't his
  saved->set_level(hero.level);
  saved->set_exp(hero.exp);
  SaveUserData();
  PlatformServicesManager::LogEvent("LevelActor" + std::to_string(hero.cfgId), std::to_string(hero.level));
}
