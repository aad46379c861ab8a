/*
 * Tells from the run's place and its table rows how many sub-levels the current level has, which
 * chest belongs to a size, and whether a run is being played.
 */
#include "map/level/level_state.h"

#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/player/profile_lists.h"
#include "data/tables/world_tables.h"
#include "map/level/map_manager.h"

uint32_t MapManager::SubLevelCount() {
  // Until a player has used his first world key, his first level stays short.
  constexpr uint32_t firstWorldKey = 50001, firstSubLevels = 4;
  bool isFirst = currLevel == 1 && !GameData::isMultPlayer;
  if (isFirst && !Contains(LocalData::userData->usedworldkeys(), firstWorldKey)) return firstSubLevels;
  return LevelCFG::items[currLevel].LevelNum;
}

uint32_t MapManager::GetGiftId(int giftType) {
  if (giftType == GiftType::Little) return currWorldLevelVo->ChestPoor;
  // Whatever is neither Little nor Middle gets the rare chest; Big isn't asked for by name.
  return giftType == GiftType::Middle ? currWorldLevelVo->ChestNormal : currWorldLevelVo->ChestRare;
}

bool MapManager::IsBetweenGates() {
  return (sceneType == SceneType::Level || sceneType == SceneType::Boss) && !GameData::isGameOver;
}
