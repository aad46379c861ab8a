/*
 * Lets the pilot play whole runs and two small staged rooms, and checks how they end. The run
 * tests hand a FlightPlan to Fly, mostly by way of Flown, and compare what the FlightReport has
 * recorded: the end, the worlds, the gates and the stages. The two room tests do without Fly: they
 * build a TrapRoom, bar cells by hand, and then take turns between one pilot.Play() and one
 * room.Run(1) until the goal is reached or the frames run out.
 */
#include <gtest/gtest.h>

#include "data/player/local_data.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "tests/pilot/flight.h"
#include "tests/pilot/pilot.h"
#include "tests/scene/trap_room.h"

namespace {
// The game is gone when this returns, so a test that reads the saves after its flight must keep a
// RealGame of its own, as the first one does. An unsound flight fails the test but still hands
// back its report, so the caller's checks run too.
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

TEST(Pilot, AnArenaEndsAlsoWhenAllOnlyWalkAwayAndHeal) {
  Flown({.seed = 2, .players = 4, .profile = ProfileKind::New, .isMortal = true, .isArena = true, .healers = 4});
}

TEST(Pilot, PlaysALevelAgainFromItsGateInAnotherWorld) {
  // The flight goes on while this holds, so it breaks off at level 3 with one gate behind it. The
  // second flight starts from that gate, in a world other than the second one of this run.
  FlightReport run = Flown({.seed = 5, .afterPicture = [] { return MapManager::currLevel < 3; }});
  ASSERT_EQ(run.gates.size(), 1u);
  uint32_t world = run.worlds[1] == 9 ? 8 : 9;
  FlightReport again = Flown({.seed = 6, .world = world, .gate = run.gates[0]});
  EXPECT_EQ(again.end, FlightReport::End::Victory);
  EXPECT_EQ(again.worlds, List<uint32_t>{world});
  EXPECT_EQ(again.stages.size(), 5u);
  EXPECT_GE(again.stages[0].elementLevel, run.stages[3].elementLevel) << "he has what he had found";
}

TEST(Pilot, WhatIsSeenChangesNothingOfAWorld) {
  FlightPlan plan{.seed = 4, .hero = 2, .world = 2, .hasCorks = true};
  FlightReport withoutViews = Flown(plan);
  // Both flights share plan and seed, so a difference can come only from the views. 0 means that
  // there is none.
  EXPECT_EQ(FirstDifference(withoutViews, Flown(plan, Views::Unseen)), 0);
}

TEST(Pilot, FreezesHisWayOverARiver) {
  constexpr uint32_t water = 2, cold = 5, monster = 1002;
  TrapRoom room;
  // The river is three cells wide and fourteen long. Each cell goes into both water maps and is
  // barred in the path data as well, so there is no plain way through it.
  for (int x : {-3, -2, -1})
    for (int y = -7; y <= 6; y++) {
      int key = MapManager::Key(room.Cell(x, y));
      MapManager::mapDeepWater.Add(key);
      MapManager::mapWater.Add(key);
      MapManager::SetPathData(room.Cell(x, y), false);
    }
  room.Record().elements = {water, cold};
  room.Spawn(monster, room.Place(10, 0))->SetForbid(true, false, this);
  Pilot pilot(room.Record().uid);
  bool wasOnIce = false;
  for (int i = 0; i < 900 && room.Hero()->logicPosition.x < room.Place(1, 0).x; i++) {
    pilot.Play();
    room.Run(1);
    Cell cell = Cell::Under(PlaceOf(*room.Hero()));
    // Gathered over all frames, since he is on the ice for only a part of the crossing.
    wasOnIce |= SceneTerrainWaterFrezon::IsOnIce({cell.x, cell.y});
  }
  EXPECT_TRUE(wasOnIce);
  EXPECT_EQ(room.Wounds(), 0u) << "he fell in";
  EXPECT_GE(room.Hero()->logicPosition.x, room.Place(1, 0).x) << pilot.Doing();
}

// They shrug off his water, and his stones rise behind them, where they only wall him in.
TEST(Pilot, BreaksOutOfALockedDoorwayInWhichSlimesHaveCorneredHim) {
  constexpr uint32_t water = 2, earth = 3, slime = 1001;
  TrapRoom room;
  for (uint32_t seed = 1; seed <= 6; seed++) {
    room.Enter(seed);
    // These cells wall in (0, 0) and (0, 1) on all sides but the right, which is where the slimes
    // are put.
    for (auto [x, y] : {std::pair(-1, 0), {-1, 1}, {0, -1}, {0, 2}, {1, 2}})
      MapManager::SetPathData(room.Cell(x, y), false);
    room.Record().elements = {water, earth};
    room.Hero()->SetPosition(room.Place(0, 0) + LVector2(-0.05_lf, 0.05_lf));
    for (int i = 0; i < 3; i++) room.Spawn(slime, room.Hero()->logicPosition + LVector2(0.18_lf, 0.03_lf * i));
    Pilot pilot(room.Record().uid, seed);
    for (int i = 0; i < 1800 && room.CurrentRoom()->HasLivingMonsters(); i++) {
      pilot.Play();
      room.Run(1);
    }
    EXPECT_FALSE(room.CurrentRoom()->HasLivingMonsters()) << "seed " << seed;
  }
}
