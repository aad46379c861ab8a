/*
 * Generates levels from many seeds and checks each one: rooms lie apart and on the map, doors and
 * gates can be reached, and the kinds of rooms follow their table text. Prepare sets the world,
 * the level and the seed by hand, since no run is entered here, and must come before each LayOut
 * or Build. LayOut places the rooms and tells whether that gave an exit; Build makes the whole
 * level with its doors and gates. A seed gives its level again, so a failure prints it.
 */
#include "map/level/level_generator.h"
#include "map/grid/map_grid.h"

#include <gtest/gtest.h>

#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/tables/world_tables.h"
#include "map/doors/map_room_door.h"
#include "map/doors/next_level_door.h"
#include "map/level/map_manager.h"
#include "tests/expect_error.h"
#include "tests/pilot/ways.h"
#include "tests/real_game.h"

namespace {
constexpr LevelType levelKinds[] = {LevelType::Battle, LevelType::Elite, LevelType::Puzzle, LevelType::Bonus};

class Levels : public testing::Test {
 protected:
  void Prepare(uint32_t world, uint32_t seed) {
    MapManager::Clear();
    GameLogic::StartBattle(seed);
    ClientData::Init(true);
    BattleMemory::FreeOld();
    MapManager::sceneType = SceneType::Level;
    MapManager::currWorld = world;
    // Seeds run through the levels 1 to 3 of the world. The table row below is looked up with this
    // number, so it has to be set first.
    MapManager::currSubLevel = seed % 3 + 1;
    MapManager::currWorldLevelVo = &WorldLevelCFG::items[TableKey(world, MapManager::currSubLevel)];
    MapManager::levelTypes.Clear();
  }
  RealGame game{Views::None};
};
}  // namespace

TEST_F(Levels, ThousandsOfLayoutsLieOnTheMapWithoutCoveringOrRepeatingThemselves) {
  int withoutExit = 0;
  // 600 seeds for each of the worlds 1 to 9; seed 5399 gives 5399 / 600 + 1 = 9.
  for (uint32_t seed = 0; seed < 5400; seed++) {
    Prepare(seed / 600 + 1, seed);
    withoutExit += !LevelGenerator::LayOut(levelKinds[seed % 4]);
    const auto& rooms = MapManager::allRoomList.Entries();
    ASSERT_EQ(MapRoom::roomDic.Count(), int(rooms.size())) << "a discarded room would keep the gates shut";
    for (size_t i = 0; i < rooms.size(); i++) {
      const MapRoom& room = *rooms[i];
      // The lower left corner keeps 5 cells of margin to the edge of the map.
      ASSERT_TRUE(IsOnMap(room.offsetX - 5, room.offsetY - 5)) << seed;
      for (size_t j = 0; j < i; j++) {
        ASSERT_NE(room.mapResName, rooms[j]->mapResName) << seed;
        // Two rooms are apart if one ends before the other begins in x or in y. Touching is
        // allowed: one from 20 with size 10 and another from 30 don't overlap.
        ASSERT_TRUE(room.offsetX >= rooms[j]->offsetX + rooms[j]->mapSizeX ||
                    rooms[j]->offsetX >= room.offsetX + room.mapSizeX ||
                    room.offsetY >= rooms[j]->offsetY + rooms[j]->mapSizeY ||
                    rooms[j]->offsetY >= room.offsetY + room.mapSizeY)
            << seed;
      }
    }
  }
  // A tenth of all seeds.
  EXPECT_LT(withoutExit, 540) << "a level that is drawn again should be the exception";
}

TEST_F(Levels, EveryRoomAndEveryGateCanBeReached) {
  Ways ways;
  for (uint32_t seed = 0; seed < 720; seed++) {
    Prepare(seed / 80 + 1, seed);
    LevelGenerator::Build(levelKinds[seed % 4]);
    std::set<std::pair<int, int>> reached;
    // The set collects the cells the hero can get to, and the answer tells the search whether it
    // has been at a cell already.
    ways.Find(Cell::Under(PlaceOf(*game.Hero())), false,
              [&](Cell cell) { return !reached.emplace(cell.x, cell.y).second; });
    for (Ptr<MapRoomDoor> door : MapManager::mapRoomDoorList) {
      LVector2 cell = MapManager::GetGrid(door->logicPosition);
      ASSERT_TRUE(reached.contains({cell.x.ToInt(), cell.y.ToInt()}))
          << seed << ": " << door->room1->mapResName << " to " << door->room2->mapResName;
    }
    ASSERT_TRUE(NextLevelDoor::mainDoor) << seed;
    for (Ptr<NextLevelDoor> gate : NextLevelDoor::doorList) {
      Cell cell = Cell::Under(PlaceOf(*gate));
      // One steps into a gate from below, so the cell under it has to be reached and not its own.
      ASSERT_TRUE(reached.contains({cell.x, cell.y - 1})) << seed << ": " << gate->mapRoom->mapResName;
      // The third level leads to the boss, and no gate of the first two does.
      ASSERT_EQ(gate->levelType == LevelType::Boss, MapManager::currSubLevel == 3) << seed;
    }
  }
}

TEST_F(Levels, WhoRunsThroughADoorWithTheKeyHeldDoesNotFall) {
  for (uint32_t seed = 0; seed < 54; seed++) {
    Prepare(seed % 9 + 1, seed);
    LevelGenerator::Build(levelKinds[seed % 4]);
    GameLogic::isPause.Clear();
    for (Ptr<MapRoom> room : MapManager::allRoomList) room->isCreate = true;  // nobody waits there
    Ptr<ActorPlayer> hero = game.Hero();
    hero->SetMoveState(true);
    // Each door is run through both ways, once along its middle and once shifted to the side.
    for (Ptr<MapRoomDoor> door : MapManager::mapRoomDoorList)
      for (LVector2 way : {Outwards(door->direct), -Outwards(door->direct)})
        for (LVector2 half : {LVector2::zero, IsUpOrDown(door->direct) ? LVector2::right : LVector2::up}) {
          // He starts one textSize before the door: for the way to the right that is to its left,
          // and with the shift also above it.
          hero->SetPosition(door->logicPosition + (half - way) * MapManager::textSize);
          hero->SetMoveDirect(way * 80);
          game.Run(45);
          ASSERT_FALSE(hero->actorData->isDead)
              << seed << ": between " << door->room1->mapResName << " and " << door->room2->mapResName;
        }
  }
}

TEST_F(Levels, KindsOfRoomsAreTheFixedOnesAndThenThePool) {
  using enum RoomType;
  // Before the bar stand kind and number, fixed: two Normal rooms come although one is asked for.
  // After it stand kind, number and weight for the pool that fills up the rest.
  EXPECT_EQ(LevelGenerator::RandomRoom("2_2|3_1_5", 1), (List<RoomType>{Normal, Normal}));
  // The pool holds one Cage and two rooms are wanted, so the second is drawn from a pool filled
  // anew.
  EXPECT_EQ(LevelGenerator::RandomRoom("2_0|3_1_5", 2), (List<RoomType>{Cage, Cage}))
      << "an empty pool is filled again";
  // With weights of 1000 to 1 a Shop would hardly turn up in twenty tries if the drawn Cage stayed
  // in the pool.
  for (int i = 0; i < 20; i++) {
    List<RoomType> both = LevelGenerator::RandomRoom("2_0|3_1_1000,5_1_1", 2);
    EXPECT_TRUE(both.Contains(Cage) && both.Contains(Shop)) << "what is used up leaves the pool";
  }
  ExpectError("no room can be drawn");
  // A weight of 0 can't be drawn, so it ends with the error and the one fixed room.
  EXPECT_EQ(LevelGenerator::RandomRoom("2_1|3_1_0", 3), (List<RoomType>{Normal}));
}

TEST_F(Levels, AWanderingBossComesOnlyToFights) {
  for (LevelType kind : levelKinds) {
    Prepare(2, 7);
    // High enough that chance has no say: a fight gets exactly one host, the other kinds none.
    GameData::worldBossAppearRate = 10000;
    LevelGenerator::Build(kind);
    int hosts = 0;
    for (Ptr<MapRoom> room : MapManager::allRoomList) hosts += room->worldBossId != 0;
    EXPECT_EQ(hosts, kind == LevelType::Battle || kind == LevelType::Elite);
    EXPECT_EQ(GameData::isAppearBoss, hosts == 1);
  }
}
