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
  // A room that is tried out alone lies in no level.
  const WorldLevelVo& row = currWorldLevelVo ? *currWorldLevelVo : WorldLevelCFG::items[TableKey(1, 1)];
  if (giftType == GiftType::Little) return row.ChestPoor;
  return giftType == GiftType::Middle ? row.ChestNormal : row.ChestRare;
}
