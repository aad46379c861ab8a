/*
 * Checks how many sub-levels MapManager reports for the current level, given the level table, the
 * multiplayer flag and the world keys already used.
 */
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/tables/world_tables.h"
#include "map/level/map_manager.h"

TEST(LevelState, TheFirstLevelIsShortUntilTheFirstWorldKeyIsUsed) {
  LevelCFG::items.Clear();
  LevelCFG::items.Add({.Level = 1, .LevelNum = 6});
  LevelCFG::items.Add({.Level = 2, .LevelNum = 7});
  MapManager::currLevel = 1;
  LocalData::SetUserData({});
  EXPECT_EQ(MapManager::SubLevelCount(), 4u);
  GameData::isMultPlayer = true;
  EXPECT_EQ(MapManager::SubLevelCount(), 6u);
  GameData::isMultPlayer = false;
  // One used key lifts level 1 from 4 to its full LevelNum of 6.
  LocalData::userData->add_usedworldkeys(50001);
  EXPECT_EQ(MapManager::SubLevelCount(), 6u);
  MapManager::currLevel = 2;
  LocalData::SetUserData({});
  EXPECT_EQ(MapManager::SubLevelCount(), 7u);
  LevelCFG::items.Clear();
  MapManager::currLevel = 1;
}
