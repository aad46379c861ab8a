/*
 * Builds the hero's record out of the saved profile and, when a run goes on, the saved run. Init
 * makes a new record and UpdateActorData refreshes the one in play, both through ReadSaves:
 * SetHero takes over the profile, ResumeRun lays the run over it, then attributes are worked out
 * and skills loaded. CreateActorData uses the same SetHero for a PlayerInfo handed in, without
 * reading the saves.
 */
#include "data/player/client_data.h"

#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/player/nick_name.h"
#include "data/player/profile_lists.h"
#include "map/level/map_manager.h"
#include "net/room.h"

using GameOldProto::BattleData;
using GameOldProto::PlayerInfo;
using GameOldProto::UserData;

namespace {
constexpr bool fullHp = true, fullMp = true;

// What he wears, or his first dress when this version of the game doesn't know it.
Ptr<const DressVo> DressOf(const GameOldProto::Actor& actor) {
  const DressVo* dress = DressCFG::items.Find(actor.dressid());
  return dress ? dress : &DressCFG::items[LocalData::FirstDress(actor.actorid())];
}

template <class T>
void Replace(List<T>& list, const auto& entries) {
  list.Clear();
  list.AddRange(entries);
}

// Those that this version of the game doesn't know stay out of play.
void EquipRecipes(ActorData& hero, const google::protobuf::RepeatedPtrField<GameOldProto::SkillRecipe>& recipes) {
  hero.equippedRecipes.Clear();
  for (const GameOldProto::SkillRecipe& recipe : recipes)
    if (auto* row = SkillRecipeCFG::items.Find(recipe.id()); row && recipe.iscompose() && recipe.isequip())
      hero.equippedRecipes.Add(row);
}

// All that the profile says of a hero. What he is doing and where he stands is left as it is.
void SetHero(ActorData& hero, const PlayerInfo& info, Ptr<GameOldProto::Actor> actor,
             Ptr<GameOldProto::Weapon> weapon) {
  hero.uid = info.player_id();
  hero.nickName = CleanNickName(info.nick_name());
  hero.SetData(info.actor_id(), actor->level(), actor->exp());
  hero.dressVo = DressOf(*actor);
  // Taken from the row and not from the profile: when DressOf falls back to the first dress the
  // two differ, and dressId must match dressVo.
  hero.dressId = hero.dressVo->Id;
  Replace(hero.allLockAccessorys, info.lockitems());
  Replace(hero.allUnlockAccessorys, info.unlockitems());
  hero.accessoryLevels.Clear();
  for (auto [itemId, level] : info.accessorylevelinfo()) hero.accessoryLevels.Set(itemId, level);
  // Accessories in an unlocking slot still count as locked. An item of 0 means that the slot is
  // empty.
  for (const GameOldProto::UnlockItem& slot : info.unlockingitems())
    if (slot.itemid() != 0) hero.allLockAccessorys.Add(slot.itemid());
  hero.allSkillRecipes.Clear();
  // Every recipe of the profile is listed here, also those that EquipRecipes leaves out as
  // unknown, not composed or not equipped.
  for (const GameOldProto::SkillRecipe& recipe : info.skillrecipes()) hero.allSkillRecipes.Add(recipe.id());
  EquipRecipes(hero, info.skillrecipes());
  hero.SetActor(actor, weapon);
}

// Must follow SetHero, which has just rebuilt allLockAccessorys and allSkillRecipes. The run's
// entries are added to those, so without the rebuilding each refresh would add them again.
void ResumeRun(ActorData& hero, const BattleData& run) {
  hero.ElementLevel = run.elementlevel();
  hero.AddMaxHpByPercent = run.levelhprate();
  hero.AddAttackByPercent = run.leveldamagerate();
  hero.blueCoin = run.elementenergy();
  hero.goldCoin = run.goldcoin();
  hero.surviveTotalTime = run.survivetime();
  // Replaces the record that ReadSaves took from the profile, if the run saved one of its own.
  if (run.has_recordtobeat()) ClientData::recordToBeat = run.recordtobeat();
  hero.reviveCount = run.revivecount();
  hero.reviveByAds = run.revivebyads();
  hero.itemId = run.itemid();
  hero.itemNum = run.itemnum();
  hero.itemHpUseNum = run.itemhpusenum();
  hero.itemMpUseNum = run.itemmpusenum();
  Replace(hero.monsterKills, run.monsterkills());
  Replace(hero.monsterKillsLevel, run.monsterkillslevel());
  hero.blackShopCount = run.blackshopcount();
  Replace(hero.lockAccessorys, run.lockitems());
  hero.allLockAccessorys.AddRange(run.lockitems());  // known now: none is found a second time
  Replace(hero.skillRecipes, run.skillrecipes());
  hero.allSkillRecipes.AddRange(run.skillrecipes());
  Replace(hero.packages, run.packages());
  Replace(hero.rewardWeapons, run.rewardweapons());
  hero.unlockAccessorys.Clear();
  hero.accessorys.Clear();
  for (uint32_t itemId : run.accessorys()) hero.AddAccessory(itemId);
  // When the run saved no elements, the weapon's stay and the next line adds nothing.
  if (!run.elements().empty()) hero.elements.Clear();  // those of his weapon
  hero.elements.AddRange(run.elements());
  for (const GameOldProto::ItemInfo& item : run.keepsakes()) hero.keepsakes.Set(item.itemid(), item.itemnum());
}

void ReadSaves(ActorData& hero, bool isNewRun) {
  LocalData::PlaceRun();
  const UserData& profile = *LocalData::userData;
  ClientData::recordToBeat = std::max(profile.levelrecord(), profile.victoryrecord());

  PlayerInfo info = ClientData::GetPlayerInfo();
  Ptr<GameOldProto::Weapon> weapon;  // a copy, since the player may sell the saved one
  // Stays null when the profile has no weapon for this hero.
  if (info.has_weapon()) weapon = Make<GameOldProto::Weapon>(info.weapon());
  // The actor handed over is the profile's own entry and not the copy in info, whereas the weapon
  // is a copy.
  SetHero(hero, info, ClientData::GetActor(info.actor_id()), weapon);

  // Level and sublevel 1 and 1 add up to 2, the start of a run, where there is nothing to resume;
  // 1 and 2 make 3 and read the saved run.
  bool isResumed = !isNewRun && MapManager::currLevel + MapManager::currSubLevel > 2;
  if (isResumed) ResumeRun(hero, *LocalData::battleData);
  // Comes after ResumeRun, which sets the percentages that the run adds to health and attack.
  hero.UpdatePlayerAttrs(fullHp, fullMp);
  // Must follow UpdatePlayerAttrs, which is asked for full health. The saved health is capped,
  // since the maximum may have shrunk: 900 saved with a maximum of 800 gives 800.
  if (isResumed) hero.currHp = std::min(LocalData::battleData->actorhp(), hero.maxHp);
  // Goes by the elements, so it has to wait until ResumeRun has put the run's in place of the
  // weapon's.
  SkillManager::LoadAllSkill(hero.cfgId, hero.elements);
}
}  // namespace

// False as long as Init hasn't made a record.
bool ClientData::IsIn(Ptr<MapRoom> room) { return actorData && actorData->mapRoom == room; }

void ClientData::Init(bool UpdateNew) {
  Ptr<ActorData> hero = Make<ActorData>();
  ReadSaves(*hero, UpdateNew);
  // Set only once the record is filled, so a half-read hero can't be reached through actorData.
  actorData = hero;
  // Replaces the whole list: records of other players have to be added after Init.
  GameData::actorDatas = {hero};
}

// His record stays, for a window may hold him, and whom he stands at has greeted him already. Only what the saves say
// of him is new: what he took off takes its buffs along, and an element that he was trying its flask.
void ClientData::UpdateActorData() {
  // Goes over a copy, because deleting a buff changes the list. The buffs go before ReadSaves
  // works the attributes out anew.
  for (uint32_t buff : List<uint32_t>(actorData->buffList)) actorPlayer->DeleteBuff(buff);
  // With false, a run past its start is read back as well, and with it the saved health; with true
  // the hero would be refreshed from the profile alone.
  constexpr bool isNewRun = false;
  ReadSaves(*actorData, isNewRun);
  actorPlayer->UpdateHp();
  actorPlayer->UpdateMp();
  actorPlayer->UpdateLevel();
  EventSystem::DispatchEvent(EventType::UpdateElement);
  SkillManager::ClearElement();
}

void ClientData::UpdateAccessoryLevel() {
  actorData->accessoryLevels.Clear();
  for (auto [itemId, level] : LocalData::userData->accessorylevelinfo()) actorData->accessoryLevels.Set(itemId, level);
  // A worn accessory's row goes by its level, so each is looked up again after the levels above
  // are renewed. Where no row is found, the old one stays.
  for (int i = 0; i < actorData->accessorys.Count(); i++)
    if (auto row = actorData->AccessoryRow(actorData->accessorys[i]->Id)) actorData->accessorys[i] = row;
}

void ClientData::UpdateRecipes() { EquipRecipes(*actorData, LocalData::userData->skillrecipes()); }

// Points into the profile, so a change made through it changes the profile. Null when the player
// doesn't own this hero.
Ptr<GameOldProto::Actor> ClientData::GetActor(uint32_t actorId) {
  auto entry = Find(LocalData::userData->mutable_actors(), &UserData::ActorsEntry::key, actorId);
  return entry ? entry->mutable_value() : nullptr;
}

Ptr<GameOldProto::Weapon> ClientData::GetWeapon(uint32_t actorId) {
  return Find(LocalData::userData->mutable_weapons(), &GameOldProto::Weapon::actorid, actorId);
}

const DressVo& ClientData::DressOf(uint32_t actorId) {
  Ptr<GameOldProto::Actor> owned = GetActor(actorId);
  // The leading :: picks the function above that takes an actor, not this method. A hero that the
  // player doesn't own is shown in his first dress.
  return owned ? *::DressOf(*owned) : DressCFG::items[LocalData::FirstDress(actorId)];
}

// The profile's current hero must have an entry among its actors. A weapon is set only if he has
// one, which has_weapon tells ReadSaves later.
PlayerInfo ClientData::GetPlayerInfo() {
  const UserData& profile = *LocalData::userData;
  PlayerInfo info;
  info.set_player_id(Room::uid);
  info.set_nick_name(profile.nickname());
  info.set_actor_id(profile.actorid());
  *info.mutable_actor() = *GetActor(profile.actorid());
  if (auto weapon = GetWeapon(profile.actorid())) *info.mutable_weapon() = *weapon;
  *info.mutable_lockitems() = profile.lockitems();
  *info.mutable_unlockitems() = profile.unlockitems();
  *info.mutable_unlockingitems() = profile.unlockingitems();
  *info.mutable_accessorylevelinfo() = profile.accessorylevelinfo();
  *info.mutable_skillrecipes() = profile.skillrecipes();
  return info;
}

Ptr<ActorData> ClientData::CreateActorData(uint64_t uid, const PlayerInfo& playerInfo) {
  Ptr<PlayerInfo> info = Make<PlayerInfo>(playerInfo);
  // The uid handed in counts, whatever the info says.
  info->set_player_id(uid);
  Ptr<ActorData> hero = Make<ActorData>();
  // Actor and weapon point into the copy made above, not into the caller's message. Unlike in
  // ReadSaves the weapon is never null here: mutable_weapon makes an empty one if the info has
  // none.
  SetHero(*hero, *info, info->mutable_actor(), info->mutable_weapon());
  hero->UpdatePlayerAttrs(fullHp, fullMp);
  SkillManager::LoadAllSkill(hero->cfgId, hero->elements);
  return hero;
}

// To be asked before CreateActorData, which looks rows up without these checks. Hero, actor and
// dress must belong together, and the weapon must be in the table. In protobuf a missing actor or
// weapon reads as one with ids of 0, so it is judged by the same comparisons.
bool ClientData::IsPlayable(const PlayerInfo& info) {
  auto hero = ActorCFG::items.Find(info.actor_id());
  auto dress = DressCFG::items.Find(info.actor().dressid());
  return hero && ActorType(hero->Type) == ActorType::Player && info.actor().actorid() == info.actor_id() && dress &&
         dress->ActorId == info.actor_id() && WeaponCFG::items.ContainsKey(info.weapon().weaponid());
}
