#include <gtest/gtest.h>

#include "data/player/local_data.h"
#include "tests/pilot/flight.h"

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
