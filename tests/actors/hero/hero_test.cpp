/*
 * Checks how a hero obeys his player: walking, casting, paying for skills, picking things up and
 * passing buffs on to a new body. PlayerControl turns the thumb's input into commands stored under
 * the current logic frame, and Sent reads and removes them there, so the tests of the hand compare
 * text and run no frames. The other tests call the hero's own methods and read the outcome from
 * hero(), the record that outlives a single body. Tables and room come from HeroInRoom; a test
 * that needs other rows fills them in before the hero wears or casts anything.
 */
#include "actors/body/accessory_type.h"
#include "actors/commands/lock_step_util.h"
#include "tests/actors/hero_in_room.h"

namespace {
struct HeroTest : HeroInRoom {
  // What the hand has sent since the last frame, for example "110:1 111:80000,0 ".
  static std::string Sent() {
    std::string all;
    // A frame without commands may have no entry at all, which reads as an empty string.
    if (FrameInfo* frame = GameData::frameInfos.Find(GameLogic::gameLogicFrame)) {
      for (const InputInfo& command : frame->input_infos()) {
        all += std::to_string(command.type()) + ":";
        for (int value : command.values()) all += std::to_string(value) + ",";
        // A value leaves a comma behind, so "110:1," becomes "110:1 "; a command without values
        // ends in its colon and gets the space added.
        all.back() == ',' ? (void)(all.back() = ' ') : (void)(all += " ");
      }
      // Taking the commands out lets a second call within the same frame report just what came
      // after the first.
      frame->clear_input_infos();
    }
    return all;
  }
  // Names of the skills that would start, by their cool-down.
  bool Casts(uint32_t skillId) {
    // A cool-down left by an earlier cast would pass for a start, so it is zeroed first.
    hero().attackCdTime = 0;
    player->StartAttack(skillId, 1, 0, 0);
    return hero().attackCdTime != 0;
  }
};
}  // namespace

TEST_F(HeroTest, RunsAtHisSpeedAndNoFaster) {
  player->SetMoveDirect(LVector2(80, 0));
  Run(5);
  EXPECT_EQ(player->logicPosition.x, 2) << "without the thumb on the stick";
  // Ten frames at full tilt cover 0.35. A stick at 40 of 80 gives half of that, 0.175, while one
  // pushed far beyond 80 still gives 0.35 on either axis.
  struct {
    LVector2 stick;
    LFloat distance;  // of ten frames
  } cases[] = {{{80, 0}, 0.35_lf}, {{40, 0}, 0.175_lf}, {{2'000'000, 0}, 0.35_lf}, {{0, 2'000'000}, 0.35_lf}};
  for (auto [stick, distance] : cases) {
    LVector2 from = player->logicPosition;
    player->SetMoveState(true);
    player->SetMoveDirect(stick);
    Run(10);
    EXPECT_EQ(LVector2::Distance(from, player->logicPosition), distance) << stick.ToString();
  }
  // Confusion turns the direction round as it is set: 80 to the right is stored as 80 to the left.
  hero().isChaos = true;
  player->SetMoveDirect(LVector2(80, 0));
  EXPECT_EQ(hero().moveDirect, LVector2(-80, 0));
  player->SetMoveState(false);
  EXPECT_FALSE(hero().moveState);
}

TEST_F(HeroTest, AFreezeNeitherSwallowsTheReleaseNorTheHeldStick) {
  PlayerControl::MoveState(true);
  // A full diagonal tilt: 80 divided by the root of two. Commands carry whole thousandths, hence
  // 56568 below.
  PlayerControl::MoveDirect(56.5685f, 56.5685f);
  EXPECT_EQ(Sent(), "110:1 111:56568,56568 ");
  PlayerControl::MoveDirect(56.5685f, 56.5685f);
  EXPECT_EQ(Sent(), "") << "unchanged";

  // The test names itself as the one who holds the freeze and has to name itself again to lift it.
  hero().isFrozen.Set(true, this);
  PlayerControl::MoveDirect(56.5685f, 56.5685f);
  EXPECT_EQ(Sent(), "");
  hero().isFrozen.Set(false, this);
  // These are the values swallowed as unchanged a moment ago. The freeze must forget what was sent
  // last, or a thumb that hasn't moved would leave him standing.
  PlayerControl::MoveDirect(56.5685f, 56.5685f);
  EXPECT_EQ(Sent(), "110:1 111:56568,56568 ") << "he runs on";

  // Set by hand: Sent has taken the commands away and no frame runs here to carry them out.
  hero().moveState = true;
  hero().isFrozen.Set(true, this);
  // Letting go has to get through the freeze on both sides, as a command and in the hero himself,
  // or he would walk off by himself once thawed.
  PlayerControl::MoveState(false);
  EXPECT_EQ(Sent(), "110:0 ");
  player->SetMoveState(false);
  EXPECT_FALSE(hero().moveState);
  hero().isFrozen.Set(false, this);

  hero().isStay.Set(true, this);
  PlayerControl::MoveState(true);
  PlayerControl::AttackDirect(10, -10);
  EXPECT_EQ(Sent(), "121:270,-270 ") << "held by the feet he still aims";
}

TEST_F(HeroTest, AfterACallTheStickCountsOnceItIsTouchedAnew) {
  PlayerControl::MoveState(true);
  PlayerControl::MoveDirect(80, 0);
  // Discards the start of the walk, so that the next reading begins with the letting go.
  Sent();
  PlayerControl::LetGo();
  // The thumb still moves after LetGo, but without a new MoveState(true) neither direction is
  // sent.
  PlayerControl::MoveDirect(80, 0);
  PlayerControl::MoveDirect(0, 80);
  EXPECT_EQ(Sent(), "110:0 ");
  PlayerControl::LetGo();
  EXPECT_EQ(Sent(), "") << "he holds nothing";
  PlayerControl::MoveState(true);
  PlayerControl::MoveDirect(0, 80);
  EXPECT_EQ(Sent(), "110:1 111:0,80000 ");
}

TEST_F(HeroTest, CastsOnlyWhatIsHis) {
  // With elements 1 and 2 the hero has the commands for 21 and 22. Skill 25 asks for element 5, 31
  // belongs to career 2, and 999 has no row.
  EXPECT_TRUE(Casts(21));
  EXPECT_TRUE(Casts(22));
  EXPECT_FALSE(Casts(25)) << "an element that he doesn't carry";
  EXPECT_FALSE(Casts(31)) << "another hero's";
  EXPECT_FALSE(Casts(11)) << "only by holding its element";
  EXPECT_FALSE(Casts(999));
  hero().isDizzy.Set(true, this);
  EXPECT_FALSE(Casts(21));
  player->isGhost = true;
  EXPECT_FALSE(Casts(21));
  // He is still dizzy from above, yet the borrowed skill starts: a ghost casts what his avatar
  // gives him, whatever state his own body was in.
  player->avatarSkillData = Make<SkillData>(SkillCFG::items[31]);
  EXPECT_TRUE(Casts(31));
}

TEST_F(HeroTest, AccessoriesChangeWhatASkillCostsInTheOrderWorn) {
  FillTable<AccessoryCFG>(R"(
    Id  Level  Type  Parameter1
    1   0      23    -
    2   0      24    -
    3   0      26    -
    4   0      32    300)");
  FillTable<SkillCFG>("Id ComboType SpCost\n 1 1 2\n 2 2 3\n 3 3 3\n 4 4 2");
  // Returns the price in points of SpCost, each worth 100 of currMp. The hero holds the addresses
  // of table rows, so AccessoryCFG must not be refilled while he wears them.
  auto costOf = [&](uint32_t skill, std::initializer_list<uint32_t> worn, uint32_t hp = 1000) {
    hero().accessorys.Clear();
    for (uint32_t id : worn) hero().accessorys.Add(&AccessoryCFG::items[std::string_view(TableKey(id, 0))]);
    hero().currHp = hp;
    hero().currMp = hero().maxMp = 900;
    EXPECT_TRUE(player->CheckMp(Make<SkillData>(SkillCFG::items[skill]), true));
    return (900 - hero().currMp) / 100;
  };
  EXPECT_EQ(costOf(3, {}), 3u);
  EXPECT_EQ(costOf(4, {1}), 0u);
  EXPECT_EQ(costOf(3, {2}), 2u);
  // Accessory 3 makes the skill free, then accessory 2 takes one off but stops at one. The same
  // accessory 3 raises skill 1 from 2 to 3 in the next check.
  EXPECT_EQ(costOf(3, {3, 2}), 1u) << "nothing, less one, is one";
  EXPECT_EQ(costOf(1, {3}), 3u);
  // Health of 300 just meets the 300 of accessory 4, and the price of 3 falls to nothing.
  EXPECT_EQ(costOf(2, {4}, 300), 0u);
  hero().accessorys.Clear();
  // Three points need 300. A refusal must leave the 250 untouched.
  hero().currMp = 250;
  EXPECT_FALSE(player->CheckMp(Make<SkillData>(SkillCFG::items[3]), true));
  EXPECT_EQ(hero().currMp, 250u);

  // Without the GuideOver flag he counts as a learner, and the skill he couldn't afford is
  // granted.
  LocalData::userData->clear_flags();
  EXPECT_TRUE(player->CheckMp(Make<SkillData>(SkillCFG::items[3]), true)) << "free while he learns";
  GameData::isMultPlayer = true;
  EXPECT_FALSE(player->CheckMp(Make<SkillData>(SkillCFG::items[3]), true)) << "friends know nothing of his profile";
  GameData::isMultPlayer = false;
}

TEST_F(HeroTest, GathersGoldAndExperience) {
  FillTable<PlayerLevelCFG>("Level Exp\n 1 100\n 2 100\n 3 100");
  FillTable<AccessoryCFG>("Id Level Type Parameter1\n 1 0 16 2\n 2 0 16 3\n 3 0 13 40");
  for (uint32_t id : {1, 2, 3}) hero().accessorys.Add(&AccessoryCFG::items[std::string_view(TableKey(id, 0))]);
  hero().currHp = 100;
  player->PickUpGoldCoin(5);
  // Both accessories of type 16 add to the 5 coins, 5 + 2 + 3, and the third heals 40 on the same
  // pick-up.
  EXPECT_EQ(hero().goldCoin, 10u);
  EXPECT_EQ(hero().currHp, 140u);
  player->PickUpExp(250);
  // 250 would pay for two levels of 100, but he stands at level 2 with nothing left over: the
  // surplus isn't kept.
  EXPECT_EQ(hero().level, 2u);
  EXPECT_EQ(hero().exp, 0u);
}

TEST_F(HeroTest, HisNewBodyCarriesTheBuffsOn) {
  FillTable<BuffCFG>(R"(
    Id   Group  Type  RemoveType  Duration  ParamValue1
    401  1      401   0           9000      0
    115  2      115   0           9000      0
    403  3      403   0           9000      150)");
  Ptr<ActorBase> friendly = ActorFactory::CreateActor(2, LVector2(3, 3), 1, hero().mapRoom);
  player->AddBuff(player, 401, 100);
  player->AddBuff(friendly, 115, 100);
  player->Kill();
  // With no body in the record, the buff of the accessory has nobody to go to and must wait for
  // the next one.
  hero().actorBase = nullptr;
  AccessoryVo shell{.Type = AccessroyType::AddBuff, .Parameter1 = "403"};
  hero().accessorys = {&shell};
  hero().UpdateAccessoryAttr();
  Ptr<ActorPlayer> next = ActorFactory::CreatePlayer(ClientData::actorData, LVector2(2, 2), 1, hero().mapRoom);
  // The lines below index the list, so a wrong count has to stop the test here.
  ASSERT_EQ(hero().buffValues.Count(), 3);
  EXPECT_EQ(hero().currShield, 150u) << "it has waited for him";
  // What he cast on himself now names the new body as caster too, while the friend's buff keeps
  // the friend.
  EXPECT_TRUE(hero().buffValues[0]->target == next && hero().buffValues[0]->caster == next);
  EXPECT_TRUE(hero().buffValues[1]->target == next && hero().buffValues[1]->caster == friendly);
}
