#include "tests/core/simulation/battle_fixture.h"
#include "tests/core/simulation/lively_battle.h"

namespace {
using Battle = BattleTest;

uint64_t Play() {
  Lively::Start(20'26);
  uint64_t hash = 0;
  while (GameLogic::gameLogicFrame <= 3000) {
    Time::delta = 0.033f;
    GameLogic::UpdateLogic();
    hash = hash * 31 + GameLogic::stateHash;
  }
  return hash + Lively::Thing::contacts;
}
}  // namespace

// The same number for every compiler, optimisation and phone. It may change only with a rule of the simulation.
TEST_F(Battle, EndsAlikeEverywhere) {
  EXPECT_EQ(Play(), 13151326762197933693u);
  EXPECT_EQ(Play(), 13151326762197933693u) << "after another battle in the same process";
  EXPECT_GT(Lively::Thing::made, 10'000u);
}
