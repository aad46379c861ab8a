/*
 * Builds an actor's record from a few table rows and compares the numbers derived from it. The
 * fixture fills the tables and then calls SetData, so each case starts from row 1 at level 1. Gear
 * cases go through Wear, which rewrites the saved equipment and has the attributes worked out
 * again. The last case leaves the gear out and works on keyed attribute layers. Both ways must
 * keep current HP in proportion when its maximum moves.
 */
#include "actors/body/actor_data.h"

#include "data/tables/tables.h"
#include "tests/data/player/player.h"

namespace {
struct ActorRecord : testing::Test {
  ActorData actor;
  GameOldProto::Actor saved;
  GameOldProto::Weapon weapon;

  ActorRecord() {
    // Gaps and zeros are put into the lists on purpose: the empty entry in Skills and the 0 in
    // ImmuneBuff must be dropped, which leaves two skills and the buffs 101 and 102.
    FillTable<ActorCFG>(R"(
      Id  Type  MaxHp  MaxMp  RecoverHp  RecoverMp  MoveSpeed  Skills    ImmuneBuff  WeaknessAttribute  Buff101  Buff101Reduce
      1   1     1000   900    1          50         1000       301,,302  101|0|102   3,4                300      100)");
    FillTable<SkillCFG>("Id CD DamageRange BaseDamage\n 301 1500 200 1_10_20\n 302 0 0 -");
    FillTable<BuffCFG>("Id Duration\n 701 4000");
    FillTable<AccessoryCFG>(R"(
      Id  Level  Type  Group  Parameter1
      11  0      3     1      100
      12  0      10    2      2
      13  0      57    3      200
      14  0      57    4      1500
      15  0      63    5      701
      16  0      20    6      500)");
    FillTable<TalentTreeCFG>("Id TalentLevel Value\n 2 1 50\n 3 2 7");
    FillTable<ParameterCFG>("Id Value\n 71 500");
    actor.SetData(1, 1, 0);
  }

  // Replaces the whole outfit, since the slots are cleared first. Weapon attributes and talents
  // stay in their messages and count again at the next call.
  void Wear(std::initializer_list<uint32_t> accessories) {
    saved.clear_equipslot();
    for (uint32_t item : accessories) saved.add_equipslot()->set_itemid(item);
    actor.SetActor(&saved, &weapon);
    actor.UpdatePlayerAttrs(true, true);
  }
};
}  // namespace

TEST_F(ActorRecord, TakesItsRow) {
  EXPECT_EQ(actor.currHp, 1000u);
  EXPECT_EQ(actor.skills.Count(), 2);
  // Times and ranges stand in the table as thousandths: 1500 becomes 1.5 and 200 becomes 0.2.
  EXPECT_EQ(actor.skills[0]->CD, 1.5_lf);
  EXPECT_EQ(actor.skills[0]->DamageRange, 0.2_lf);
  EXPECT_EQ(actor.immuneBuffs, (List<uint32_t>{101, 102}));
  EXPECT_EQ(actor.weaknessAttrs, (List<uint32_t>{3, 4}));
  EXPECT_EQ(actor.buffFiguresConfig["Buff101"], 300u);
  EXPECT_EQ(actor.buffFiguresReduceConfig["Buff101Reduce"], 100u);
  EXPECT_EQ(actor.buffFiguresConfig.Count(), 10);
  EXPECT_THROW(actor.SetData(2, 1, 0), std::exception);
}

TEST_F(ActorRecord, GearAndTalentsMakeItsStrength) {
  // Id 0 has no accessory row and adds nothing. Item 11 lifts HP from 1000 to 1100, and item 16
  // adds 500 thousandths to a speed of 1.
  Wear({11, 0, 12, 16});
  EXPECT_EQ(actor.maxHp, 1100u);
  EXPECT_EQ(actor.maxMp, 1100u);
  EXPECT_EQ(actor.currMp, 1100u);
  EXPECT_EQ(actor.moveSpeed, 1.5_lf);

  for (auto [type, value] : std::map<uint32_t, uint32_t>{{1, 10}, {2, 100}, {3, 5}, {8, 1000}}) {
    auto* attr = weapon.add_attrs();
    attr->set_key(type);
    attr->set_value(value);
  }
  saved.mutable_actortalent()->add_talents()->set_talentid(2);
  saved.mutable_actortalent()->mutable_talents(0)->set_talentlevel(1);
  saved.mutable_actortalent()->add_talents()->set_talentid(3);  // level 0 gives nothing
  actor.AddMaxHpByPercent = 100;
  Wear({11});
  // Talent 2 raises the base to 1050. The weapon's 100 thousandths and AddMaxHpByPercent add up to
  // a factor of 1.2, which gives 1260. The accessory's 100 and the weapon's 10 come after it and
  // aren't multiplied, so the sum is 1370.
  EXPECT_EQ(actor.maxHp, 100u + 1050 * 12 / 10 + 10);
  EXPECT_EQ(actor.maxMp, 905u);
  EXPECT_EQ(actor.recoverMp, 100u);

  actor.currHp = actor.maxHp / 2;
  actor.AddMaxHpByPercent = 0;
  actor.UpdatePlayerAttrs(false, false);
  // Without the bonus the maximum falls from 1370 to 1265, and 685 HP become 632.
  EXPECT_EQ(actor.currHp, actor.maxHp / 2) << "its share stays";
  actor.currHp = 1;
  actor.UpdatePlayerAttrs(false, false);
  EXPECT_EQ(actor.currHp, 1u) << "and so does the last point";
}

TEST_F(ActorRecord, TheLastOfTwoFactorsCounts) {
  // With item 13 last, 0.5 * (1 - 0.2) gives 0.4. With item 14 last, 0.5 * (1 - 1.5) would be
  // negative and is held at 0. Adding the two factors would give 0 in both orders.
  Wear({14, 13});
  EXPECT_EQ(actor.GetMaxCdTime(), 0.4_lf);
  Wear({13, 14});
  EXPECT_EQ(actor.GetMaxCdTime(), LFloat(0)) << "never below 0";
}

TEST_F(ActorRecord, AnAccessoryBuffWaitsForTheHero) {
  // The same item worn twice must enter its buff once. No actor is tied to this record yet, so the
  // buff is only noted.
  Wear({15, 15});
  EXPECT_EQ(actor.buffList, (List<uint32_t>{701}));
  EXPECT_EQ(actor.buffValues.Count(), 1);
}

TEST_F(ActorRecord, AttributeLayersKeepTheShareOfHp) {
  actor.baseAttribute.Set(401, 1000);
  actor.currHp = 500;
  // Each entry is an attribute, its thousandths and a flat amount: 1000 * 1.2 + 50 makes 1250, and
  // 500 HP grow to 625. The key 7 is what RemoveKeyAttr later needs to take the same layer away.
  actor.AddKeyAttr(7, "401,200,50|601,0,1000", actor.passiveSkillAttribute, 1);
  EXPECT_EQ(actor.maxHp, 1250u);
  EXPECT_EQ(actor.currHp, 625u);
  EXPECT_EQ(actor.moveSpeed, 0.2_lf);
  actor.RemoveKeyAttr(7, actor.passiveSkillAttribute);
  EXPECT_EQ(actor.maxHp, 1000u);
  EXPECT_EQ(actor.currHp, 500u);
  actor.baseAttribute.Set(401, 900);
  actor.AddKeyAttr(7, "401,0,300", actor.passiveSkillAttribute, 1);
  actor.currHp = 4;
  actor.RemoveKeyAttr(7, actor.passiveSkillAttribute);
  EXPECT_EQ(actor.currHp, 3u) << "of 900, as 4 of 1200";
}
