/*
 * Puts buffs on the hero and the foe and follows them through gathering, ticking, conflicts, death
 * and a change of body. The rows are kept small, with durations in milliseconds, while Run counts
 * frames of 0.033 s. Each case adds buffs through AddBuff, lets time pass, and reads the effects
 * from the actor's record. Controls, slowdowns and conflicts share that record, so the order in
 * which buffs arrive is part of what is checked.
 */
#include "actors/body/accessory_type.h"
#include "tests/actors/fighter_fixture.h"

namespace {
class BuffTest : public FighterTest {
 protected:
  BuffTest() {
    FillTable<BuffCFG>(R"(
      Id   Type  Group  RemoveType  IsCtrl  Duration  Interval  ParamValue1  ParamValue2  ParamValue4
      101  101   101    1           0       1000      300       0            0            3_10
      102  102   102    1           0       1000      0         0            0            -
      103  103   103    1           0       1000      0         400          0            -
      109  109   109    1           0       1000      0         300          0            -
      104  104   104    1           2       500       0         0            0            -
      105  105   105    1           2       500       0         0            0            -
      154  154   154    1           0       100       1000      100          305          -
      155  154   155    1           0       100       1000      100          0            -
      305  305   305    1           0       300       0         0            0            -
      301  301   301    1           0       0         0         0            0            -
      408  408   408    1           0       100       0         30           100          -
      512  512   512    3           0       100       0         3            5000         3_50
      801  801   801    1           0       200       0         0            0            -)");
    // The foe's own row names an attribute it is immune to, which would get in the way of the
    // buffs given here.
    foe->actorData->immuneAttrs.Clear();
  }
  // The foe's row asks for 300 gathered points before buff 101 takes hold, and lets 100 drain each
  // second.
  void Burn(uint32_t figure) { foe->AddBuff(hero, 101, figure); }
};
}  // namespace

TEST_F(BuffTest, SomeTakeOnlyWhenEnoughHasGathered) {
  Burn(100);
  Burn(100);
  EXPECT_FALSE(foe->HasBuffType(BuffType::Fire));
  Run(2);  // a second passed: 100 are gone
  // Had nothing drained, this third hundred would reach 300 and set him on fire. After the drain
  // he stands at 200.
  Burn(100);
  EXPECT_FALSE(foe->HasBuffType(BuffType::Fire));
  // Added to 200 in 32 bits, this figure would wrap to 199 and stay under the threshold, so the
  // sum has to be capped.
  Burn(UINT32_MAX);  // a certain one never wraps around
  EXPECT_TRUE(foe->HasBuffType(BuffType::Fire));
  foe->actorData->currHp = 1000;
  Run(31);  // a second: at once, and after 0.3, 0.6 and 0.9
  // Four ticks of 10 take 40 from 1000.
  EXPECT_EQ(foe->actorData->currHp, 960u);
  EXPECT_FALSE(foe->HasBuffType(BuffType::Fire));
}

TEST_F(BuffTest, OnlyTheStrongestSlowdownCounts) {
  hero->AddBuff(foe, 103, 100);
  hero->AddBuff(foe, 109, 100);
  // The slowdowns are 0.4 and 0.3. Only the larger one is subtracted, which leaves 0.6 and not
  // 0.3, and the smaller one takes over once the larger is gone.
  EXPECT_EQ(hero->actorData->speed, 0.6_lf);
  hero->DeleteBuff(103);
  EXPECT_EQ(hero->actorData->speed, 0.7_lf);
  hero->ReduceSpeed(1, 1.2_lf);
  hero->AddSpeed(2, 0.1_lf);
  // 1 + 0.1 - 1.2 is below zero, and a negative speed would drive him backwards, so it stops at 0.
  EXPECT_EQ(hero->actorData->speed, 0);
}

TEST_F(BuffTest, OneControlAtATimeAndAPauseAfterIt) {
  hero->AddBuff(foe, 104, 100);
  // Both rows are controls, so the second is turned away while the first still holds.
  hero->AddBuff(foe, 105, 100);
  EXPECT_TRUE(hero->actorData->isFrozen);
  EXPECT_EQ(hero->actorData->buffList.Count(), 1);
  // 17 frames are 0.561 s, just past the 0.5 s of the control. The pause that follows refuses the
  // same buff until about six seconds have gone by.
  Run(17);
  EXPECT_FALSE(hero->actorData->isFrozen);
  hero->AddBuff(foe, 104, 100);
  EXPECT_FALSE(hero->actorData->isFrozen);
  Run(182);  // 6.006 s
  hero->AddBuff(foe, 104, 100);
  EXPECT_TRUE(hero->actorData->isFrozen);
}

TEST_F(BuffTest, TwoMayBecomeAThirdOrRefuseEachOther) {
  // The arriving buff is in the first column and the one already there in the second. Type 1
  // replaces both with BuffId, and type 0 refuses the newcomer. Buff 301 has no duration, so one
  // frame ends it.
  FillTable<BuffConflictCFG>("BuffType1 BuffType2 Type BuffId\n 101 102 1 301\n 103 102 0 0");
  foe->AddBuff(hero, 102, UINT32_MAX);
  foe->AddBuff(hero, 103, 100);
  EXPECT_EQ(foe->actorData->buffList, (List<uint32_t>{102}));
  Burn(UINT32_MAX);
  EXPECT_EQ(foe->actorData->buffList, (List<uint32_t>{301}));
  Run(1);
  EXPECT_TRUE(foe->actorData->buffList.IsEmpty());
}

TEST_F(BuffTest, WhoeverThawsUnharmedCanBeHarmedAgain) {
  // Both rows have the same type, but only 154 names a follower, buff 305. The first lasts 0.1 s
  // and is over after 4 frames. The follower's 0.3 s end within the next 10.
  for (uint32_t id : {154u, 155u}) {
    foe->AddBuff(nullptr, id, 100);  // nobody cast it, so nothing heals
    EXPECT_TRUE(foe->actorData->isImmune);
    Run(4);
    EXPECT_EQ(foe->actorData->isImmune, id == 154);  // the next buff keeps him safe, if there is one
    Run(10);
    EXPECT_FALSE(foe->actorData->isImmune);
  }
}

TEST_F(BuffTest, ABombBurstsAmongTheFoes) {
  auto other = Enter(Make<ActorBase>(room), 1001, CampType::Monster, {2.5_lf, 1});
  auto far = Enter(Make<ActorBase>(room), 1001, CampType::Monster, {4, 1});
  foe->AddBuff(hero, 512, 100);
  foe->AddBuff(nullptr, 408, 100);
  Run(4);
  // The row's 50 damage reaches the bearer himself and the one half a unit away, but not the one
  // two units off.
  EXPECT_EQ(foe->actorData->currHp, 950u);
  EXPECT_EQ(other->actorData->currHp, 950u);
  EXPECT_EQ(far->actorData->currHp, 1000u);
}

// Two accessories that answer each other's buffs must come to an end.
TEST_F(BuffTest, AnswersToBuffsEnd) {
  // Buff 103 calls for 109 and 109 calls for 103. If answers were answered in turn, AddBuff would
  // call itself without end. One of each must be the result.
  Wear(hero, AccessroyType::BeAddBuffDoAddBuff, "103", "109", "10000");
  Wear(hero, AccessroyType::BeAddBuffDoAddBuff, "109", "103", "10000");
  hero->AddBuff(foe, 103, 100);
  EXPECT_EQ(hero->actorData->buffList.Count(), 2);
}

TEST_F(BuffTest, DeathEndsWhatItShould) {
  foe->AddBuff(hero, 103, 100);
  foe->AddBuff(hero, 512, 100);
  foe->Die();
  // Die removes buff 103 but keeps 512, whose RemoveType differs, and the body stays in the room.
  // Only Kill takes it out of the unit list and the object list.
  EXPECT_EQ(foe->actorData->buffList, (List<uint32_t>{512}));
  foe->Kill();
  EXPECT_FALSE(room->allUnits[CampType::Monster].Contains(foe));
  EXPECT_FALSE(GameData::baseObjects.Contains(foe));
}

TEST_F(BuffTest, WhatAHeroCarriesWorksOnHisNextBody) {
  hero->AddBuff(hero, 103, 100u);
  auto record = hero->actorData;
  auto body = Make<ActorPlayer>(room);
  body->SetData(record);
  // The qualified call runs the base version and passes over whatever ActorPlayer or ActorBase do
  // in their own Kill. The old body goes while the record lives on in the new one.
  hero->BaseObject::Kill();
  // 32 frames are 1.056 s, so the buff of 1 s has to run out on the new body and give the speed
  // back.
  Run(32);
  EXPECT_TRUE(record->buffList.IsEmpty());
  EXPECT_EQ(record->speed, 1);
}
