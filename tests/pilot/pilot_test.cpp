#include <gtest/gtest.h>

#include "data/player/local_data.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "tests/pilot/flight.h"
#include "tests/pilot/pilot.h"
#include "tests/scene/trap_room.h"

namespace {
FlightReport Flown(const FlightPlan& plan, Views views = Views::None) {
  RealGame game(views);
  FlightReport report = Fly(game, plan);
  EXPECT_TRUE(report.IsSound()) << "seed " << plan.seed << ", " << report.Line();
  return report;
}
}  // namespace

TEST(Pilot, WinsAWholeRunAndKeepsItsCorks) {
  RealGame game(Views::None);
  FlightReport report = Fly(game, {.seed = 1});
  ASSERT_TRUE(report.IsSound() && report.end == FlightReport::End::Victory) << report.Line();
  EXPECT_EQ(report.worlds.Count(), 5);
  LocalData::LoadData();
  EXPECT_EQ(LocalData::userData->worldkeys_size(), 4);
  EXPECT_GT(LocalData::ElementEnergy(), 0u);
}

TEST(Pilot, FourFriendsWinTogether) {
  EXPECT_EQ(Flown({.seed = 2, .hero = 4, .players = 4}).end, FlightReport::End::Victory);
}

TEST(Pilot, ANewPlayersRunComesToAnEndAloneAndAmongFriends) {
  for (int players : {1, 2})
    EXPECT_GT(Flown({.seed = 3, .players = players, .profile = ProfileKind::New, .isMortal = true}).minutes, 1);
}

TEST(Pilot, WhatIsSeenChangesNothingOfAWorld) {
  FlightPlan plan{.seed = 4, .hero = 2, .world = 2, .hasCorks = true};
  FlightReport withoutViews = Flown(plan);
  EXPECT_EQ(FirstDifference(withoutViews, Flown(plan, Views::Unseen)), 0);
}

TEST(Pilot, FreezesHisWayOverARiver) {
  constexpr uint32_t water = 2, cold = 5, monster = 1002;
  TrapRoom room;
  for (int x : {-3, -2, -1})
    for (int y = -7; y <= 6; y++) {
      int key = MapManager::Key(room.Cell(x, y));
      MapManager::mapDeepWater.Add(key);
      MapManager::mapWater.Add(key);
      MapManager::SetPathData(room.Cell(x, y), false);
    }
  room.Record().elements = {water, cold};
  room.Spawn(monster, room.Place(10, 0))->SetForbid(true, false);
  Pilot pilot(room.Record().uid);
  bool wasOnIce = false;
  for (int i = 0; i < 900 && room.Hero()->logicPosition.x < room.Place(1, 0).x; i++) {
    pilot.Play();
    room.Run(1);
    Cell cell = Cell::Under(PlaceOf(*room.Hero()));
    wasOnIce |= SceneTerrainWaterFrezon::IsOnIce({cell.x, cell.y});
  }
  EXPECT_TRUE(wasOnIce);
  EXPECT_EQ(room.Wounds(), 0u) << "he fell in";
  EXPECT_GE(room.Hero()->logicPosition.x, room.Place(1, 0).x) << pilot.Doing();
}
