// What a hero may and may not do, with the real tables.
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/run/game_util.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/player/net_send.h"
#include "data/tables/tables.h"
#include "tests/real_game.h"

namespace {
// The members depend on their order: the game is made first, then the hero is taken from it, then
// his record. The comma lets EnterRoom finish before Hero is asked.
struct FairPlay : testing::Test {
  RealGame game{Views::None};
  Ptr<ActorPlayer> hero = (game.EnterRoom(), game.Hero());
  ActorData& record = *hero->actorData;

  // Fills his mana and clears the cooldown, so that only his right to the skill decides. A cast is
  // recognised by the mana it spends, so this works only for skills that cost some.
  bool Casts(uint32_t skillId) {
    record.currMp = record.maxMp;
    record.attackCdTime = 0;
    hero->StartAttack(skillId, 1, 2, 3);
    hero->StopAttack();
    return record.currMp < record.maxMp;
  }
};
}  // namespace

TEST_F(FairPlay, HeCastsWhatTheButtonsOfferAndNothingElse) {
  constexpr uint32_t other = 31201;
  uint32_t first = SkillRecipeCFG::items[30123].SkillId, second = SkillRecipeCFG::items[other].SkillId;
  record.elements = {1, 2, 3};
  // The recipe passes through three states: found, composed and equipped. Only the last lets him
  // cast, and it takes the right from the skill that held the place before.
  record.allSkillRecipes.Add(other);
  EXPECT_TRUE(Casts(first));
  EXPECT_FALSE(Casts(second)) << "found, but not composed";
  NetSend::ComposeSkillRepice(other);
  EXPECT_FALSE(Casts(second)) << "composed, but not equipped";
  NetSend::EquipSkillRepice(other);
  EXPECT_TRUE(Casts(second));
  EXPECT_FALSE(Casts(first));
}

TEST_F(FairPlay, NeitherAReviveNorAPotionAmongFriendsHealsForFree) {
  record.currHp = 100;
  // He is alive, so the revival must do nothing, and his HP stays at 100.
  LockStepUtil::Revive(GameOldProto::ReviveType(0));
  game.Run(2);
  GameData::isMultPlayer = true;
  GameUtil::UseItem(hero, 11);
  EXPECT_EQ(record.currHp, 100u);
  GameData::isMultPlayer = false;
  // Alone, the same potion adds 300. Among friends it added nothing.
  GameUtil::UseItem(hero, 11);
  EXPECT_EQ(record.currHp, 400u);
}

TEST_F(FairPlay, AFallOnTheRopeDecidesNothingAndHeGlowsAgain) {
  record.AddAccessory(47101);
  game.Run(1);
  hero->DropDie(LVector2::right);
  // The rope will bring him back, so he must not count as fallen while he drops, although he is
  // dead for that moment.
  EXPECT_FALSE(record.HasFallen());
  game.Run(35);
  EXPECT_FALSE(record.isDead);
  EXPECT_FALSE(hero->showdamage);
}

TEST_F(FairPlay, AGhostComesBackImmuneForAMoment) {
  hero->KillActor(nullptr);
  BattleUtil::ChangeActorToGhost(hero);
  BattleUtil::ChangeGhostToActor(hero);
  EXPECT_TRUE(record.isImmune);
  EXPECT_EQ(record.reviveCount, 1u);
  hero->KillActor(nullptr);
  BattleUtil::ChangeActorToGhost(hero);
  // Called straight on a ghost, Revive must also end the ghost state and count as a revival, just
  // as ChangeGhostToActor does.
  hero->Revive();
  EXPECT_TRUE(!hero->isGhost && !record.isDead);
  EXPECT_EQ(record.reviveCount, 2u) << "by which the next price goes";
  game.Run(100);
  // The immunity has to run out by itself.
  EXPECT_FALSE(record.isImmune);
}

TEST_F(FairPlay, ASummonsTimeEndsWhateverShieldsIt) {
  Ptr<ActorBase> frog = game.Spawn(601, hero->logicPosition + LVector2(1, 0));
  // The shield is far larger than the delay could matter to: the end of its time must kill the
  // frog without having to wear the shield down first.
  frog->SetShield(50'000);
  frog->DelayDie(0.1_lf);
  game.Run(5);
  EXPECT_TRUE(frog->actorData->isDead);
}
