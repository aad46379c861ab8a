/*
 * Moves a run between its saved message and the live game. A new run is handed over as the current
 * battle data first, and the level map then takes its place from there. In the other direction a
 * fresh message is gathered from the hero and the level map, which hold the state of play.
 */
#include "data/player/local_data.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "data/player/client_data.h"
#include "data/player/profile_lists.h"
#include "map/level/map_manager.h"

using GameOldProto::BattleData;

namespace {
// Protobuf's lists of messages add from a temporary, not from a const entry, so each one is copied
// first; lists of numbers take that as well.
template <class Entry, class Saved>
void CopyAll(const List<Entry>& entries, Saved* saved) {
  for (const Entry& entry : entries) saved->Add(Entry(entry));
}
}  // namespace

void LocalData::NewBattleData(GameOldProto::GameMode gameMode) {
  BattleData run;
  run.set_gamemode(gameMode);
  run.set_level(1);
  run.set_sublevel(1);
  for (uint32_t world : BattleUtil::GetRandWorlds()) run.add_worlds(world);
  // Level n lies in worlds(n - 1), so level 1 takes the first world drawn; the draw must not be
  // empty.
  run.set_world(run.worlds(0));
  SetBattleData(run);
  PlaceRun();
}

// Needs battleData to be set. Each list is cleared before it is filled, or a second run would
// stand behind the worlds of the first.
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

// What rests comes from battleData, as the live game doesn't hold it: without it, AsSaved would
// have nothing to merge back and the next save would lose it.
BattleData LocalData::RunningBattle() {
  const ActorData& hero = *ClientData::actorData;
  BattleData run;
  run.set_goldcoin(hero.goldCoin);
  run.set_actorhp(hero.currHp);
  run.set_survivetime(uint32_t(hero.surviveTotalTime.ToLong()));
  run.set_recordtobeat(ClientData::recordToBeat);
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
  // Kept as counts by item id, so each pair has to be made into an entry.
  for (auto& [itemId, count] : hero.keepsakes) AddItem(run.mutable_keepsakes(), itemId, count);
  *run.mutable_resting() = battleData->resting();
  return run;
}
