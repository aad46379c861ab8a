/*
 * Casts made-up skills in a real game room and checks whom they strike, how hard, and what they
 * leave behind. The fixture enters the room, removes everybody but the hero, frees the ground
 * around him and fills the tables that describe the skills. Dummies then stand at measured
 * distances from middle and note the factor of each blow. Time moves only through game.Run, so a
 * test counts the frames between a press and what it expects. The rows refer to each other by
 * number, so changing one skill, buff or item state can alter several tests.
 */
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "core/contacts/qtree.h"
#include "core/simulation/game_data.h"
#include "map/grid/map_grid.h"
#include "map/grid/path.h"
#include "scene/states/scene_base.h"
#include "skills/second/damage.h"
#include "skills/second/skill_base_new.h"
#include "skills/second/skill_cast_base.h"
#include "tests/data/tables/fill_table.h"
#include "tests/real_game.h"

namespace {
// Stands still, and notes how hard it is hit.
struct Dummy : ActorBase {
  using ActorBase::ActorBase;
  // One entry for each blow, in the order they fell, so the size counts the blows.
  std::vector<float> hits;
  Ptr<Dummy> neighbour;  // whom a hit removes
  // Nothing is passed on to ActorBase: a dummy loses no health and can be struck any number of
  // times.
  void ReduceHpBySkill(Ptr<BaseObject>, Ptr<SkillData>, LVector2, LFloat factor) override {
    // The raw value counts millionths, so 1000000 is noted as 1 and 250000 as 0.25.
    hits.push_back(float(factor._val) / 1e6f);
    // This runs in the middle of the blow, while the blast that dealt it may still have others to
    // strike.
    if (neighbour) neighbour->Kill();
  }
};

struct SecondSystem : testing::TestWithParam<Views> {
  RealGame game{GetParam()};
  static constexpr uint32_t dummyId = 77;
  Ptr<ActorPlayer> hero;
  LVector2 middle;

  // The order matters: the room is entered and emptied first, then the hero is placed, and the
  // test's own rows go in last.
  SecondSystem() {
    game.EnterRoom("W1_boss1");
    game.Run(2);
    // The loop walks a copy of the list, so that a Kill may change the original meanwhile.
    for (Ptr<BaseObject> object : List(GameData::baseObjects))
      if (object != game.Hero()) object->Kill();
    hero = game.Hero();
    // Going to the grid and back puts middle exactly on a cell's position. The tests measure from
    // it and compare some places for equality, so a hero left between two cells would spoil them.
    middle = MapManager::GetPos(MapManager::GetGrid(hero->logicPosition));
    hero->SetPosition(middle);
    hero->attackOffsetPos = {};
    LVector2Int cell = ToLVector2Int(MapManager::GetGrid(middle));
    // This opens 25 by 13 cells. A cell is 0.2 wide, so there is room for 2.4 to either side and
    // 1.2 up and down, which holds every place the tests use. The map data and the path data are
    // set together.
    for (int x = -12; x <= 12; x++)
      for (int y = -6; y <= 6; y++)
        MapManager::SetPathData(LVector2(cell.x + x, cell.y + y)), Path::SetPath(cell.x + x, cell.y + y, true);
    FillRows();
  }

  static void FillRows() {
    // A skill is the row here plus the row of the same Id in SkillExtraCFG below. Only rows 1 and
    // 3 have a BaseDamage and a Buff, and these are the two that are cast at the crate.
    FillTable<SkillCFG>(R"(
      Id  SkillType  ReleaseType  ReadyTime  CD   Interval  DamageRange  BaseDamage  Buff   MainEffect  AimEffect
      1   1          1            0          0    0         0            1_0_40      20101  HeroCharge  HeroCharge
      2   2          2            0          0    400       300          -           -      HeroCharge  -
      3   3          2            0          0    0         300          1_0_40      10101  HeroCharge  -
      4   4          1            0          0    0         0            -           -      -           -
      5   5          1            0          900  200       900          -           -      HeroCharge  -
      6   6          2            0          0    0         300          -           -      HeroCharge  -
      7   7          1            0          0    0         0            -           -      -           -
      8   8          2            0          0    0         300          -           -      HeroCharge  -
      9   9          1            0          0    0         0            -           -      -           -
      10  10         1            0          900  200       1500         -           -      HeroCharge  -
      11  3          1            500        0    0         700          -           -      -           -
      12  3          3            0          0    0         50           -           -      -           -
      13  3          4            0          0    0         9000         -           -      -           -
      14  3          2            0          0    0         300          -           -      HeroCharge  -
      15  1          1            0          0    0         0            -           -      HeroCharge  -
      16  1          1            0          0    0         0            -           -      -           -
      17  1          1            0          0    0         0            -           -      -           -
      18  3          0            0          0    0         300          -           -      -           -)");
    // Distances are in thousandths: an AttackDistance of 600 reaches 0.6, where near stands, and
    // 1200 reaches far. Row 2 lasts 1000 with an Interval of 400, which gives beats at 0, 400 and
    // 800, and its SubSkill 18 adds the fourth blow.
    FillTable(SkillExtraCFG::Instance(), R"(
      Id  PressType  TargetType  Release                MoveWay  FollowType  MoveSpeed  MoveExtraValue  DurationTime  SkillActionTime  AttackDistance  FindRange  Size  TimeAdd  PowerAdd  ExtraValue  ExtraValue2  SubSkill  SubSkillRelease  Features
      1   3          1           0,0,0,0                1        0           100        -               1000          100              0               0          50    300      2000      -           -            0         0                -
      2   1          1           0,0,0,0                0        0           0          -               1000          100              600             0          0     0        0         -           -            18        0                11_1
      3   1          1           0,0,0,0|3000,0,0,500   0        0           0          -               0             100              600             0          0     0        0         -           -            0         0                -
      4   1          1           0,0,0,0,1001           0        0           0          -               200           100              0               0          0     0        0         -           -            0         0                -
      5   2          1           0,0,0,0                0        1           0          -               5000          0                0               0          0     0        0         60          -            0         0                -
      6   1          1           0,0,0,0                0        0           0          -               500           100              600             0          0     0        0         1,5000      -            0         0                -
      7   1          1           -                      0        1           100        -               400           100              0               0          50    0        0         -           -            0         0                -
      8   1          1           -                      0        1           0          -               500           100              1200            0          0     0        0         -           -            0         0                -
      9   1          1           -                      0        1           100        -               500           100              0               0          50    0        0         -           -            0         0                -
      10  2          1           0,0,0,0                0        1           0          -               5000          0                0               0          0     0        0         1000        -            0         0                -
      11  1          1           0,0,0,0                0        0           0          -               0             300              0               0          0     0        0         -           -            0         0                -
      12  1          1           0,0,0,0                0        0           0          -               0             900              600             2000       0     0        0         -           0,200        0         0                10_1
      13  1          1           0,0,0,0                0        1           0          -               0             300              0               400        0     0        0         -           0,200,400    0         0                -
      14  1          1           0,0,0,0                2        1           0          -               600           100              1200            0          0     0        0         -           -            0         0                -
      15  1          1           0,0,90,0               1        0           60         -               2000          100              0               2000       50    0        0         -           -            0         0                9_1|5_1
      16  1          1           0,0,0,0                1        0           100        -               300           100              0               0          50    0        0         -           -            0         0                4_1|12_1
      17  1          1           0,0,0,0                7        0           100        100             0             100              0               0          10    0        0         -           -            0         0                -
      18  0          1           0,0,0,0                0        0           0          -               0             0                0               0          0     0        0         -           -            0         3                -)");
    // DummyAt builds its actors from this row, so it has to be there before the first of them is
    // made.
    ActorCFG::items.Add({.Id = dummyId, .ColliderSize = 60, .MaxHp = 100});
    // Features in the table above name these rows as Id_Lv: "9_1|5_1" takes Id 9 and Id 5, both at
    // Lv 1. A feature named there needs its row here.
    FillTable<SkillFeatureCFG>(
        "Id Lv Parameter\n 4 1 1000,500\n 5 1 700,250\n 9 1 400,1500\n 10 1 -\n 11 1 700,10\n 12 1 100,20,0");
    FillTable<BuffCFG>("Id ConflictType\n 10101 1\n 20101 0");
    // State lists the rows of MapItemStateCFG that an item can be in, and DefaultState is the one
    // it starts with. Item 1 is the crate, 2 the plate and 3 the gate, which is two cells wide.
    FillTable<MapItemCFG>(R"(
      Id  DefaultState  State                EndState  BaseAttr               SizeX  SizeY  IsRecord  BulletCross
      1   10            10,0|11,1|12,0|13,0  11        401,100|101,5|201,250  1      1      0         0
      2   20            20,0|21,0            0         -                      1      1      2         0
      3   30            30,0|31,0            0         -                      2      1      0         0)");
    // MoveCondition 20101 is the Buff of skill 1, so that skill pushes the crate. The gate's state
    // 31 waits for "2,21", which is item 2 in state 21, and that state in turn casts skill 18.
    FillTable<MapItemStateCFG>(R"(
      Id  ConditionType  ConditionValue  Prestate  ActTime  NextAct  IsPass  BeAttack  MoveCondition  skill
      10  0              -               -         0        0        0       1         20101          0
      11  1              500             -         0        0        1       0         0              0
      12  4              1               0,10      300      10       0       1         0              0
      13  4              1               0,11      0        0        0       1         0              0
      20  0              -               -         0        0        1       0         0              0
      21  3              -               -         0        0        1       0         0              18
      30  0              -               -         0        0        0       0         0              0
      31  2              2,21            -         0        0        1       0         0              0)");
    // Remembered item states outlive a test, since GameData is shared. Without this a plate
    // pressed in an earlier test would start out pressed.
    GameData::mapItemStateTemp.Clear();
  }

  // The camp is set by hand to make the dummy a foe of the hero, and its place is an offset from
  // middle, not a map position.
  Ptr<Dummy> DummyAt(LFloat x, LFloat y = 0) {
    auto dummy = Make<Dummy>(nullptr);
    auto record = Make<ActorData>();
    record->SetData(dummyId, 1, 0);
    record->campType = CampType::Monster;
    dummy->SetData(record);
    dummy->SetPosition(middle + LVector2(x, y));
    BattleUtil::EnterRoom(dummy, game.CurrentRoom());
    return dummy;
  }
  // An item needs no EnterRoom of its own, as SetData is given the room. The result may be
  // dropped, as it is for the gate.
  Ptr<SceneBase> ItemAt(int id, LFloat x) {
    auto item = Make<SceneBase>(nullptr);
    item->SetData(game.CurrentRoom(), id, middle + LVector2(x, 0), "");
    return item;
  }
  // Starts the cast without running a frame, so a caller can still steer it or look at it halfway.
  Ptr<SkillCastBase> Press(uint32_t skillId) {
    SkillUtilNew::UseSkill(hero, SkillUtilNew::CreateSkillData(skillId));
    return hero->skillCastBase;
  }
  // Pressed, held for some frames, and given the time to end.
  void Cast(uint32_t skillId, int heldFrames = 0) {
    // The cast is kept from the press on, because ForceOver has to reach that very one after the
    // held frames. With heldFrames at 0 nothing is forced and the cast ends by itself.
    Ptr<SkillCastBase> cast = Press(skillId);
    game.Run(heldFrames);
    if (heldFrames) cast->ForceOver();
    // A time of 500 takes fifteen frames, so the longest DurationTime cast here without being
    // held, 2000, takes sixty. A row that lasts longer needs more frames than these.
    game.Run(70);
    EXPECT_FALSE(hero->skillCastBase || hero->actorData->attackState) << skillId;
    // A skill object still in the world after that time has failed to end, even if its blows were
    // right.
    for (Ptr<BaseObject> object : GameData::baseObjects) EXPECT_FALSE(As<SkillBaseNew>(object)) << skillId;
  }
};
using Hits = std::vector<float>;
}  // namespace

TEST_P(SecondSystem, EachKindHitsWhomItReaches) {
  // Rows and frames explain the lists. Skill 1 has a TimeAdd of 300, or nine frames: three held
  // frames fall short of it, while twelve pass it and bring the PowerAdd of 2000, a factor of 2.
  // Skills 5 and 10 strike every 200, so ten frames, about 333, hold the beats at 0 and 200. Skill
  // 13 would release at 0, 200 and 400, but its SkillActionTime is 300.
  struct {
    uint32_t skill;
    int held;
    Hits near, far, aside;  // three cells ahead, six ahead, and three ahead and three up
    // How far along x the cast itself carries the hero; 0 for skills that leave him where he was.
    LFloat heroEndsAt = 0;
  } cases[] = {
      {1, 3, {1}, {}, {}},           // a bullet stops at the first
      {1, 12, {2}, {}, {}},          // charged
      {2, 0, {1, 1, 1, 1}, {}, {}},  // three beats, and its follow-up
      {3, 0, {1}, {1}, {}},          // a second bomb three cells on
      {4, 0, {}, {}, {}},
      {5, 10, {1, 1}, {}, {}},  // a cone, while held
      {6, 0, {1}, {}, {}},
      {7, 0, {1}, {1}, {}, 1.2_lf},  // through both; as all that follow a removed object, it misses a frame when the
                                     // cast ends
      {8, 0, {}, {1}, {}, 1.2_lf},
      {9, 0, {1}, {}, {}, 0.5_lf},               // up to the first
      {10, 10, {1, 1}, {1, 1}, {}},              // a beam
      {12, 0, {1, 1}, {}, {}},                   // on the locked target
      {13, 0, {1, 1}, {1, 1}, {1, 1}},           // the third release is dropped with the cast
      {14, 0, {}, {1}, {}},                      // thrown over the first
      {15, 0, {1.5f, 0.25f}, {0.25f}, {0.25f}},  // fired sideways, it finds him and bursts
      {17, 0, {}, {}, {}},                       // turns before him and is caught
  };
  for (auto& test : cases) {
    // Charges such as skill 7 leave him elsewhere, and the dummies are placed from middle.
    hero->SetPosition(middle);
    Ptr<Dummy> near = DummyAt(0.6_lf), far = DummyAt(1.2_lf), aside = DummyAt(0.6_lf, 0.6_lf);
    // Skill 2 lands on near and draws foes in. At 0.69 above it, aside is within the pull of 700
    // but outside the DamageRange of 300, so it must move without being hit. At 0.6 from near, far
    // would be drawn in too, so it is put out of reach.
    if (test.skill == 2)
      far->SetPosition(middle + LVector2(2, 0)), aside->SetPosition(middle + LVector2(0.6_lf, 0.69_lf));
    Cast(test.skill, test.held);
    EXPECT_EQ(near->hits, test.near) << test.skill;
    EXPECT_EQ(far->hits, test.far) << test.skill;
    EXPECT_EQ(aside->hits, test.aside) << test.skill;
    EXPECT_NEAR((hero->logicPosition.x - middle.x).ToFloat(), test.heroEndsAt.ToFloat(), 0.01) << test.skill;
    if (test.skill == 2) {
      EXPECT_LT(aside->logicPosition.y, middle.y + 0.4_lf) << "drawn in";
    }
    // Left standing, they would stop or soak up the blows meant for the next case's dummies on the
    // same spots.
    for (Ptr<Dummy> dummy : {near, far, aside}) dummy->Kill();
  }
}

// The blow on first kills second while the blast is still going through those it found. It has to
// pass over second and yet go on to third.
TEST_P(SecondSystem, WhomABlastRemovesItStrikesNoMore) {
  Ptr<Dummy> first = DummyAt(0.2_lf), second = DummyAt(0.3_lf), third = DummyAt(0.4_lf);
  first->neighbour = second;
  Damage::DamageRange(hero, SkillUtilNew::CreateSkillData(1), middle, 1, 1, nullptr);
  EXPECT_TRUE(second->hits.empty());
  EXPECT_EQ(third->hits.size(), 1u);
}

TEST_P(SecondSystem, ATapWaitsForItsReadyTimeAndTheStickAppointsThePoint) {
  Ptr<Dummy> near = DummyAt(0.6_lf), above = DummyAt(0, 0.3_lf);
  Press(11);
  // A ReadyTime of 500 is over after fifteen frames, so the blow comes with the sixteenth and not
  // before.
  game.Run(15);
  EXPECT_TRUE(near->hits.empty());
  game.Run(1);
  EXPECT_EQ(near->hits.size(), 1u);
  // Lets the first cast finish before the next press.
  game.Run(20);

  // The stick points straight up, so the blast leaves near, which lies ahead, and lands by above.
  // One of the two blows on above is still from skill 11, whose range of 700 covered both dummies.
  Press(6)->SetDirect({0, 40});
  game.Run(30);
  EXPECT_EQ(above->hits.size(), 2u);
  EXPECT_EQ(near->hits.size(), 1u);
}

TEST_P(SecondSystem, ABulletBouncesOffAnObstacleAndThrowsItsCasterBack) {
  Ptr<BaseObject> wall = Make<BaseObject>(nullptr);
  wall->mapRoom = game.CurrentRoom();
  wall->SetPosition(middle + LVector2(0.6_lf, 0));
  AddMovingCircle(*wall, ColliderLayer::Wall, 0.1_lf);
  // Skill 7 covers 1.2 in 400 at the same MoveSpeed, so the bullet's 300 would carry it about 0.9.
  // To the wall and back to this dummy is more than 2, so it is only reached if the bounce gives
  // the bullet more time.
  Ptr<Dummy> behind = DummyAt(-1.4_lf);
  Cast(16);
  EXPECT_EQ(behind->hits, Hits{1.5f}) << "farther than its own time would have carried it";
  EXPECT_LT(hero->logicPosition.x, middle.x - 0.05_lf);
}

TEST_P(SecondSystem, AnItemIsPushedBurnsAndBreaks) {
  Ptr<SceneBase> crate = ItemAt(1, 0.6_lf);
  // Reads currentState anew at each call, since the crate changes its state during the test.
  auto state = [&] { return crate->currentState->mapItemStateVo->Id; };
  auto isFree = [&](LFloat x) { return Path::CanPath(middle + LVector2(x, 0)); };
  EXPECT_FALSE(isFree(0.6_lf));
  // Two held frames are too few to charge, so this is a plain shot that pushes the crate by one
  // cell of 0.2.
  Cast(1, 2);
  EXPECT_EQ(crate->logicPosition, middle + LVector2(0.8_lf, 0));
  // The blocked cell has to move along with the crate: the old one opens and the new one closes.
  EXPECT_TRUE(isFree(0.6_lf) && !isFree(0.8_lf));
  // The base is 40; the 250 in BaseAttr takes a quarter, leaving 30, and the 5 there leaves 25 to
  // be lost of 100.
  EXPECT_EQ(crate->sceneData->currHp, 75) << "40 less a quarter, less 5";

  // Press and not Cast, whose 70 frames would outlast the fire: state 12 has an ActTime of 300,
  // about nine frames, and then goes back to 10.
  Press(3);
  game.Run(3);
  EXPECT_EQ(state(), 12);
  game.Run(30);
  EXPECT_EQ(state(), 10) << "burnt out, and half of it is left";
  // Each hit costs 25, so health went from 75 to 50, which is not yet below half. This one leaves
  // 25 and brings the crate to its EndState, which can be walked through.
  Cast(3);
  EXPECT_EQ(state(), 11);
  EXPECT_TRUE(isFree(0.8_lf));
}

TEST_P(SecondSystem, BulletsPassWhereAnItemOfACrowdedRoomHasGone) {
  List<Ptr<SceneBase>> crates;
  // One more than MAX_OBJECTS, all on one spot, to go past the tree's limit there. An entry left
  // behind by a killed crate would stop the bullet before it gets to the dummy.
  for (int i = 0; i <= QTree::MAX_OBJECTS; i++) crates.Add(ItemAt(1, 0.6_lf));
  for (Ptr<SceneBase> crate : crates) crate->Kill();
  Ptr<Dummy> behind = DummyAt(1.2_lf);
  Cast(1, 2);
  EXPECT_EQ(behind->hits.size(), 1u);
}

TEST_P(SecondSystem, APlateOpensAGateAndIsRemembered) {
  Ptr<SceneBase> plate = ItemAt(2, 0.4_lf);
  ItemAt(3, 1);
  Ptr<Dummy> dummy = DummyAt(0.4_lf);
  game.Run(5);
  // The gate stands at 1 and is two cells wide, so 1.2 is its second cell.
  EXPECT_FALSE(Path::CanPath(middle + LVector2(1.2_lf, 0))) << "only a player counts";
  hero->SetPosition(plate->logicPosition);
  game.Run(5);
  EXPECT_TRUE(Path::CanPath(middle + LVector2(1.2_lf, 0)));
  // One blow in five frames also shows that the skill is cast when the plate goes down and not
  // again in each frame.
  EXPECT_EQ(dummy->hits.size(), 1u) << "the plate's own skill";
  plate->Kill();
  // The new plate lies far from the hero and no frame has run, so state 21 can only come from what
  // was remembered of item 2.
  EXPECT_EQ(ItemAt(2, -1)->currentState->mapItemStateVo->Id, 21);
}

// Each test runs once with each of the two view modes and has to give the same numbers in both.
INSTANTIATE_TEST_SUITE_P(, SecondSystem, testing::Values(Views::None, Views::Unseen));
