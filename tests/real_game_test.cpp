/*
 * Checks that the run's hash doesn't depend on whether views exist, and that the state hash
 * notices changes to the hero's record and buffs.
 */
#include "tests/real_game.h"

#include "core/simulation/state_hash.h"

namespace {
uint64_t Scuffle(Views views) {
  RealGame game(views);
  game.EnterRoom();
  Ptr<ActorBase> foe = game.Spawn(1005, game.Hero()->logicPosition + LVector2(1, 0));
  for (int i = 0; i < 5; i++) {
    foe->ReduceHp(game.Hero(), "1_20_20", 1, LVector2::right, 0, "10101", "700");
    game.Run(20);
  }
  // Makes sure that the two runs really differ in their views; otherwise equal hashes would prove
  // nothing.
  EXPECT_EQ(bool(foe->view), views != Views::None);
  return game.hash;
}
}  // namespace

TEST(RealGameTest, RunsAlikeWithAndWithoutViews) { EXPECT_EQ(Scuffle(Views::None), Scuffle(Views::Unseen)); }

TEST(RealGameTest, TheHashSeesTheFightersRecords) {
  RealGame game(Views::None);
  game.EnterRoom();
  ActorData& hero = *game.Hero()->actorData;
  std::set<uint64_t> hashes = {StateHash()};
  for (uint32_t* value : {&hero.currHp, &hero.currMp, &hero.goldCoin, &hero.currShield}) {
    ++*value;
    // The insertion fails if this hash has occurred before, so each change must differ from all
    // earlier states.
    EXPECT_TRUE(hashes.insert(StateHash()).second);
  }
  game.Hero()->AddBuff(game.Hero(), 11501, certainBuffFigure);
  EXPECT_TRUE(hashes.insert(StateHash()).second);
}
