#include "data/player/local_data.h"

#include "actors/body/actor_data.h"
#include "actors/run/battle_result.h"
#include "actors/run/run_flow.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/gains.h"
#include "data/player/profile_lists.h"
#include "data/player/version.h"
#include "data/tables/hero_tables.h"
#include "data/tables/item_tables.h"
#include "data/tables/world_tables.h"
#include "engine/guard.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "net/services/rank_manager.h"
#include "net/services/remote_data.h"

using GameOldProto::BattleData;
using GameOldProto::UserData;

namespace {
SavedGame atGate;
SavedGame latest;          // of a run that can't be resumed it holds more than its last gate
bool isWritten = true;     // whether the disk has taken it
bool isUntouched = false;  // by the player, since the start

// Who only looks in on an old computer doesn't make its saves the newest. But he hears at once if nothing can be saved.
// Preferences go along, since they know the device's name too: a full disk may have refused it at the start.
void Flush() {
  isWritten = isUntouched ? FileUtils::HasRoomFor(latest.profile.SerializeAsString()) : SaveFiles::Write(latest);
  if (isWritten) Preferences::Save();
}

void Write(const SavedGame& saves) {
  latest = saves;
  isUntouched = false;
  Flush();
}

// Also what a later release teaches everybody, but never in the place of what he casts.
void AddFirstRecipes(UserData& profile) {
  std::set<std::string> inUse;
  for (const GameOldProto::SkillRecipe& known : profile.skillrecipes())
    if (const SkillRecipeVo* row = SkillRecipeCFG::items.Find(known.id()); row && known.isequip())
      inUse.insert(row->Command);
  for (const SkillRecipeVo& row : SkillRecipeCFG::items) {
    if (row.Type != 1 || Find(profile.skillrecipes(), &GameOldProto::SkillRecipe::id, row.Id)) continue;
    GameOldProto::SkillRecipe* recipe = profile.add_skillrecipes();
    recipe->set_id(row.Id);
    recipe->set_iscompose(true);
    recipe->set_isequip(inUse.insert(row.Command).second);
  }
}

void AddItem(google::protobuf::RepeatedPtrField<GameOldProto::ItemInfo>* items, uint32_t itemId, uint32_t count) {
  GameOldProto::ItemInfo* item = items->Add();
  item->set_itemid(itemId);
  item->set_itemnum(count);
}

// Profiles made before heroes carried healing items get theirs, in stacks of their own.
void AddHealingItems(UserData& profile) {
  if (Contains(profile.flags(), GameOldProto::RewardHPItem)) return;
  AddItem(profile.mutable_iteminfos(), 11, 3);
  AddItem(profile.mutable_iteminfos(), 12, 3);
  profile.add_flags(GameOldProto::RewardHPItem);
}

// Using a cork opens the next place. One that came later opens here, for corks that he had used before.
void AddParcelPlaces(UserData& profile) {
  for (const ChestSlotVo& row : ChestSlotCFG::items) {
    GameOldProto::PackageSlot* slot = Find(profile.mutable_packagelist(), &GameOldProto::PackageSlot::slot, row.Id);
    if (!slot) (slot = profile.add_packagelist())->set_slot(row.Id);
    if (row.Id < 3 || uint32_t(profile.usedworldkeys_size()) >= row.ParaValue) slot->set_isopen(true);
  }
}

void BringUpToDate(UserData& profile) {
  AddFirstRecipes(profile);
  AddHealingItems(profile);
  AddParcelPlaces(profile);
  for (auto& entry : *profile.mutable_actors())
    if (entry.value().level() == 0) entry.mutable_value()->set_level(1);
}

template <class Entry, class Saved>
void CopyAll(const List<Entry>& entries, Saved* saved) {
  for (const Entry& entry : entries) saved->Add(Entry(entry));
}
}  // namespace

void LocalData::LoadData() {
  FileUtils::RemoveUnfinished();
  SaveFiles::Found found = SaveFiles::Read();
  if (found.profile) SetUserData(*found.profile);
  else NewUserData();
  BringUpToDate(*userData);
  if (found.run) SetBattleData(*found.run);
  else NewBattleData(GameOldProto::Pass);
  if (found.run && userData->isdead()) BattleUtil::BookRun(*battleData);
  userData->set_isdead(false);
  SaveLater();
  if (!found.run) latest.run = atGate.run = {};  // one is saved once he is at home
  isUntouched = true;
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
  if (isWritten) LoadData();  // or the disk would give the one before back
}

void LocalData::DeleteAll() {
  std::error_code ignored;
  for (auto& file : std::filesystem::directory_iterator(PersistentFolder(), ignored)) {
    std::string name = file.path().stem();  // also of what was set aside
    bool isSave = name.starts_with("Account_") && (name.ends_with("_u") || name.ends_with("_b"));
    if (isSave || name == "device") std::filesystem::remove(file, ignored);
  }
  Preferences::DeleteAll();
  Preferences::Save();
  isWritten = true;  // or what a full disk hasn't taken would come back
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

void LocalData::NewUserData() {
  UserData profile;
  profile.set_gameversion(applicationVersion);
  profile.set_accountid(RemoteData::AccountId);
  profile.set_accountcreatetime(PackTime(NetworkTime::Now()));
  profile.set_loginlasttime(PackTime(NetworkTime::Now()));
  profile.set_actorid(1);
  profile.set_diamond(100);
  profile.set_packagepoint(10);
  profile.set_packagepointtime(PackTime(NetworkTime::Now()));
  for (uint32_t item : {40101, 40201, 40401, 40402, 40403, 42201}) profile.add_unlockitems(item);
  for (uint32_t item : {40404, 40405}) profile.add_lockitems(item);
  AddParcelPlaces(profile);
  for (uint32_t slot : {0, 1}) profile.add_unlockingitems()->set_slot(slot);

  *profile.add_weapons() = FirstWeapon(1);
  AddActor(profile, 1);
  AddItem(profile.mutable_iteminfos(), 11, 2);
  AddItem(profile.mutable_iteminfos(), 12, 2);
  profile.add_flags(GameOldProto::RewardHPItem);
  SetUserData(profile);
}

void LocalData::NewBattleData(GameOldProto::GameMode gameMode) {
  BattleData run;
  run.set_gamemode(gameMode);
  run.set_level(1);
  run.set_sublevel(1);
  for (uint32_t world : BattleUtil::GetRandWorlds()) run.add_worlds(world);
  run.set_world(run.worlds(0));
  SetBattleData(run);
  PlaceRun();
}

void LocalData::PlaceRun() {
  MapManager::currWorld = battleData->world();
  MapManager::currLevel = battleData->level();
  MapManager::currSubLevel = battleData->sublevel();
  MapManager::worlds.Clear();
  MapManager::worlds.AddRange(battleData->worlds());
  MapManager::currLevelType = LevelType(battleData->currleveltype());
  MapManager::levelTypes.Clear();
  for (uint32_t type : battleData->leveltype()) MapManager::levelTypes.Add(LevelType(type));
  MapManager::shownRooms.Clear();
  MapManager::shownRooms.AddRange(battleData->shownrooms());
}

GameOldProto::Weapon LocalData::FirstWeapon(uint32_t actorId) {
  GameOldProto::Weapon weapon;
  weapon.set_actorid(actorId);
  weapon.set_weaponid(90004);
  weapon.add_elements(1);
  weapon.add_elements(2);
  return weapon;
}

GameOldProto::Actor& LocalData::AddActor(UserData& profile, uint32_t actorId) {
  GameOldProto::UserData::ActorsEntry* entry = profile.add_actors();
  entry->set_key(actorId);
  GameOldProto::Actor& actor = *entry->mutable_value();
  actor.set_level(1);
  actor.set_actorid(actorId);
  actor.set_dressid(FirstDress(actorId));
  for (uint32_t slot = 0; slot < 5; slot++) {
    GameOldProto::EquipSlot* equip = actor.add_equipslot();
    equip->set_slot(slot);
    equip->set_locktype(slot == 0 ? GameOldProto::Unlocked : GameOldProto::Locked);
  }
  profile.add_dresses(actor.dressid());
  return actor;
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

BattleData LocalData::RunningBattle() {
  const ActorData& hero = *ClientData::actorData;
  BattleData run;
  run.set_goldcoin(hero.goldCoin);
  run.set_actorhp(hero.currHp);
  run.set_survivetime(uint32_t(hero.surviveTotalTime.ToLong()));
  run.set_revivecount(hero.reviveCount);
  run.set_revivebyads(hero.reviveByAds);
  run.set_world(MapManager::currWorld);
  run.set_level(MapManager::currLevel);
  run.set_sublevel(MapManager::currSubLevel);
  CopyAll(MapManager::worlds, run.mutable_worlds());
  run.set_currleveltype(uint32_t(MapManager::currLevelType));
  for (LevelType type : MapManager::levelTypes) run.add_leveltype(uint32_t(type));
  CopyAll(MapManager::shownRooms, run.mutable_shownrooms());
  run.set_itemid(hero.itemId);
  run.set_itemnum(hero.itemNum);
  run.set_itemhpusenum(hero.itemHpUseNum);
  run.set_itemmpusenum(hero.itemMpUseNum);
  run.set_blackshopcount(hero.blackShopCount);
  run.set_leveldamagerate(hero.AddAttackByPercent);
  run.set_levelhprate(hero.AddMaxHpByPercent);
  run.set_elementlevel(hero.ElementLevel);
  run.set_elementenergy(hero.blueCoin);
  CopyAll(hero.unlockAccessorys, run.mutable_accessorys());
  CopyAll(hero.lockAccessorys, run.mutable_lockitems());
  CopyAll(hero.monsterKills, run.mutable_monsterkills());
  CopyAll(hero.skillRecipes, run.mutable_skillrecipes());
  CopyAll(hero.packages, run.mutable_packages());
  CopyAll(hero.rewardWeapons, run.mutable_rewardweapons());
  CopyAll(hero.elements, run.mutable_elements());
  for (auto& [itemId, count] : hero.keepsakes) AddItem(run.mutable_keepsakes(), itemId, count);
  return run;
}

void LocalData::SaveAgain() {
  if (!isWritten && SaveFiles::AreReadable()) Flush();
}

SaveNotice LocalData::Trouble() {
  if (isWritten) return SaveNotice::None;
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

bool LocalData::CheckNewDay() {
  if (MapManager::sceneType != SceneType::Home || GameData::isGuide || !NetworkTime::isGetServerTime) return false;
  DateTime now = NetworkTime::Now();
  if (IsSameDay(UnpackTime(userData->loginlasttime()), now)) return false;
  userData->set_turnrewardcount(0);
  userData->set_levelrecordtoday(0);
  userData->set_dailysigntodayreward(false);
  userData->set_adscount(0);
  userData->set_loginlasttime(PackTime(now));
  SaveLater();
  return true;
}
