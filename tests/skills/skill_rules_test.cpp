// The arithmetic and the orders of skills that are easy to get wrong, on real rows with a few values changed.
#include <gtest/gtest.h>

#include "actors/body/battle_util.h"
#include "actors/hits/damages.h"
#include "core/simulation/game_logic.h"
#include "data/tables/gear_tables.h"
#include "data/tables/item_tables.h"
#include "map/grid/map_grid.h"
#include "scene/items/drop_explosive_stone.h"
#include "scene/items/falling.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "skills/bombs/bombs.h"
#include "skills/bombs/thrown.h"
#include "skills/direct/around_caster.h"
#include "skills/objects/mines.h"
#include "skills/objects/orbiters.h"
#include "skills/objects/placed_traps.h"
#include "skills/objects/shield_wall.h"
#include "skills/objects/waves.h"
#include "skills/projectiles/cast_base.h"
#include "skills/reserve.h"
#include "tests/skills/yard.h"

namespace {
constexpr uint32_t emberDart = 101001, stoneTeeth = 101003, zap = 101004, forgeBreath = 102013, firecracker = 102014,
                   quenchDisc = 102015, clayRampart = 102023, iceLane = 102025, leechBrook = 102026,
                   snowroller = 102035, sledCharge = 103356, blinkStrike = 102046, icePrison = 103256,
                   pinballStar = 103145, markedEmbers = 103156, thirstyGhost = 104204, eclipseCut = 104210,
                   bogBomb = 104213, skippingStones = 103134, moonBouncers = 104216, quartzMines = 104217,
                   summerStorm = 103124, tickingHail = 104208, prunersMallet = 6004, cindersMeal = 7903;

// A test can enter a skill at the stage it needs: by the hero's press and drag, with a ball
// already in flight (Shoot) or with an object already lying in the room (Put). The last two leave
// out the cast and its timing.
class Skills : public testing::Test {
 protected:
  Skills() { yard.Open(); }

  // The frame that passes lets the pressed skill take up the drag before the test lets go.
  void Aim(LVector2 direct) {
    yard.Hero()->AttackDirect(direct);
    yard.Run(1);
  }
  void Shoot(Ptr<SkillData> skill, LVector2 from, LVector2 direct) {
    SkillUtil::CastBall(yard.Hero(), skill, from, direct, 0);
  }
  template <class Object>
  Ptr<Object> Put(uint32_t skillId, LVector2 pos) {
    Ptr<Object> object = Make<Object>(yard.CurrentRoom());
    object->SetData(yard.Hero(), Yard::Row(skillId), pos, {}, 0);
    return object;
  }
  // Closes thirteen cells of a column, both for walking and as obstacles. Called after a cast has
  // begun, it changes the map under a skill that is already on its way.
  void ShutGate(int column) {
    for (int y = -6; y <= 6; y++) {
      LVector2 cell = MapManager::GetGrid(yard.At(column, y));
      MapManager::SetPathData(cell, false);
      MapManager::mapObstacles.Add(MapManager::Key(cell));
    }
  }
  void Dig(int column, int width) {
    for (int x = column; x < column + width; x++)
      for (int y = -9; y <= 9; y++) {
        LVector2 cell = MapManager::GetGrid(yard.At(x, y));
        // Cells that are closed already, such as walls, must not become holes, or a wall would
        // turn into a pit.
        if (!MapManager::IsPath(cell)) continue;
        MapManager::SetPathData(cell, false);
        MapManager::mapHole.Add(MapManager::Key(cell));
      }
  }
  // Rounded to whole degrees from -180 to 180, counterclockwise from the right, so what lies at
  // 225 reads as -135.
  static int Degrees(LVector2 direct) {
    return int(std::lround(std::atan2(direct.y.ToDouble(), direct.x.ToDouble()) * 180 / M_PI));
  }
  static std::vector<int> Flights() {
    std::vector<int> degrees;
    for (Ptr<Cast_Base> ball : Yard::All<Cast_Base>()) degrees.push_back(Degrees(ball->direct));
    return degrees;
  }

  Yard yard{Views::None};
};
}  // namespace

TEST_F(Skills, ANewCastReleasesTheOldOneWithItsCharge) {
  yard.Press(Yard::Row(firecracker));
  Ptr<SkillBase> first = yard.Hero()->skillBase;
  yard.Run(12);
  SkillUtil::TriggerSkill(yard.Hero(), 105203);
  Ptr<SkillData> classless = Yard::Row(emberDart);
  // No class belongs to this type, so the press has nothing to put in the place of the skill that
  // is being held.
  classless->SkillType = 99999;
  yard.Press(classless);
  EXPECT_EQ(yard.Hero()->skillBase, first) << "neither an instant cast nor a row without a class releases it";

  yard.Press(Yard::Row(zap));
  ASSERT_EQ(Yard::All<Cast_Base>().Count(), 1);
  // At 0.033 s a frame that is 0.396 s, and 0.396 / 0.8 = 0.495.
  EXPECT_EQ(Yard::All<Cast_Base>()[0]->addPower, 0.495_lf);  // 12 frames of 0.8 s
  yard.Run(10);
  EXPECT_TRUE(first->isRemove);
  EXPECT_TRUE(yard.Hero()->skillBase) << "the old one's end leaves the new one alone";
}

TEST_F(Skills, AFriendsCastIsSofterThanOnesOwn) {
  const auto& players = AudioManager::Instance()->audioPlayers;
  auto volumeOf = [&](uint32_t skill) {
    // All players are silenced first, so the one found playing after the press can only come from
    // this cast.
    for (AudioPlayer* player : players) player->Stop();
    yard.Press(Yard::Row(skill));
    auto cast = std::ranges::find_if(players, [](AudioPlayer* player) { return player->audioSource->IsPlaying(); });
    return cast == players.end() ? 0 : (*cast)->audioSource->volume;
  };
  EXPECT_EQ(volumeOf(zap), 1);
  // With another uid the hero no longer counts as one's own, though the same actor goes on
  // casting.
  yard.Hero()->actorData->uid++;
  EXPECT_EQ(volumeOf(forgeBreath), 0.4f);
}

TEST_F(Skills, AGiddyHerosSpellsSpareHisFriend) {
  Ptr<ActorPlayer> other = Yard::Friend(yard.At(2, 0), yard.CurrentRoom());
  yard.Hero()->AddBuff(nullptr, 11201, plainBuffFigure);
  for (uint32_t spell : {emberDart, forgeBreath}) {
    yard.Cast(Yard::Row(spell), 12);
    yard.Run(20);
  }
  EXPECT_EQ(Yard::Wounds(other), 0u);
}

TEST_F(Skills, FansAndRingsHaveTheirOddMembersOnTheRightSide) {
  struct Case {
    uint32_t ball, count;
    std::vector<int> degrees;
  };
  // With an even count the odd ball goes to the negative side: two balls 20 degrees apart fly at
  // -20 and 0, not at -10 and 10. A count of 0 gives none at all.
  const Case fans[] = {{1, 0, {}}, {1, 2, {-20, 0}}, {1, 3, {-20, 0, 20}}};
  for (const Case& fan : fans) {
    yard.Open();
    Ptr<SkillData> skill = Yard::Row(firecracker);
    skill->SkillSubType = fan.ball, skill->SkillValue1 = fan.count, skill->Angle = 20;
    yard.Cast(skill, 1);
    EXPECT_EQ(Flights(), fan.degrees);
  }
  // The order matters too, since whole lists are compared. Type 21 starts at 45 and goes on by 90:
  // 45, 135, 225 and 315, the last two read as -135 and -45.
  const Case pieces[] = {{2, 3, {0, 120, -120}}, {20, 3, {-30, 90}}, {21, 4, {45, 135, -135, -45}}};
  for (const Case& split : pieces) {
    yard.Open();
    Ptr<SkillData> skill = Yard::Row(firecracker);
    skill->SkillSubType = split.ball, skill->SkillValue2 = split.count;
    Shoot(skill, yard.At(2, 0), LVector2::right);
    // The killed ball leaves the list at once, so only its pieces are counted below.
    Yard::All<Cast_Base>()[0]->Kill();
    EXPECT_EQ(Flights(), split.degrees) << split.ball;
  }
}

TEST_F(Skills, AFoeWindsUpBeforeItsFirstShot) {
  for (uint32_t id : {emberDart, firecracker}) {
    yard.Open();
    Ptr<SkillData> skill = Yard::Row(id);
    skill->ReadyTime = LFloat::half, skill->EventTime = 0.2_lf;
    SkillUtil::UseSkill(yard.Dummy(4, 0), skill, false);
    int frames = 0;
    // Counts the frames until the first ball is in the air. The limit of 60 makes a shot that
    // never comes fail the test instead of hanging it.
    for (; frames < 60 && Flights().empty(); frames++) yard.Run(1);
    // The tolerance of 0.1 s around 0.7 s lets the first shot come in any frame from the 19th to
    // the 24th.
    EXPECT_NEAR(frames * 0.033, 0.5 + 0.2, 0.1) << id;
  }
}

TEST_F(Skills, TheLengthOfTheAimCarriesTheDistance) {
  // The zero drag is a case of its own: it was given, so the bomb falls at the hero's feet, unlike
  // a cast without any drag.
  for (LVector2 aim : {LVector2(0.5_lf, 0), LVector2(-1, 1), LVector2::zero}) {
    yard.Press(Yard::Row(bogBomb));
    Aim(aim);
    yard.Hero()->StopAttack();
    // Bombs of earlier rounds may still lie there, so the newest is taken.
    EXPECT_EQ(Yard::All<Bomb>().Last()->logicPosition, yard.At(0, 0) + aim);
  }
  Ptr<ActorMonster> foe = yard.Dummy(6, 2);
  yard.Cast(Yard::Row(bogBomb), 1);
  EXPECT_EQ(Yard::All<Bomb>().Last()->logicPosition, foe->logicPosition) << "without a drag it lands on the nearest";
}

TEST_F(Skills, TheBombsOfARingLieAsFarFromTheMarkAsTheyReach) {
  Ptr<SkillData> skill = Yard::Row(tickingHail);
  skill->SkillValue1 = 4, skill->DamageRange = 2;
  yard.Press(skill);
  Aim(LVector2::right * LFloat::half);
  yard.Hero()->StopAttack();
  yard.Run(20);
  List<Ptr<JumpTimerBomb>> bombs = Yard::All<JumpTimerBomb>();
  ASSERT_EQ(bombs.Count(), 4);
  for (auto [i, side] : {std::pair(0, LVector2::up), {1, LVector2::left}, {2, LVector2::down}, {3, LVector2::right}}) {
    // The mark is 0.5 to the right of the hero. A DamageRange of 2 cells is 0.4 in length, and the
    // four bombs go round the mark by 90 degrees, the first above it and then counterclockwise.
    LVector2 place = yard.At(0, 0) + LVector2::right * LFloat::half + side * 0.4_lf;
    EXPECT_LT(LVector2::Distance(bombs[i]->logicPosition, place), 0.001_lf) << i;
  }
}

TEST_F(Skills, AStoneSkipsOnOverTheGround) {
  Ptr<JumpMultBomb> stone = Put<JumpMultBomb>(skippingStones, yard.At(0, 0));
  stone->Shoot(yard.At(0, 0), yard.At(3, 0), 3, 3);
  for (int i = 0; i < 90 && !stone->isRemove; i++) yard.Run(1);
  EXPECT_EQ(stone->logicPosition.y, yard.At(0, 0).y) << "it has sunk in with each hop";
  // The hops add up to 3, then 2, then two thirds of a cell, a cell being 0.2 long: about 5.67
  // cells from the start.
  EXPECT_NEAR(stone->logicPosition.x.ToFloat(), yard.At(3 + 2, 0).x.ToFloat() + 2 / 3.f * 0.2f, 0.001f);
}

TEST_F(Skills, WhoStandsAtAnUpperWallHitsThoseBesideHim) {
  // Climbs by hundredths until the next step would be blocked, so the hero stands as close under
  // the wall as the map allows. The place is found once and used again after each Open.
  LVector2 atWall = yard.At(0, 0), step = LVector2::up * 0.01_lf;
  while (MapManager::CanPath(atWall + step)) atWall += step;
  for (uint32_t skill : {emberDart, quenchDisc, leechBrook, pinballStar})
    for (LFloat lower : {0_lf, 0.05_lf}) {
      yard.Open();
      yard.Hero()->SetPosition(atWall);
      Ptr<ActorMonster> foe = yard.Dummy(0, 0);
      foe->SetPosition(atWall + LVector2(0.6_lf, -lower));
      yard.Cast(Yard::Row(skill), 30);
      yard.Run(60);
      EXPECT_GT(Yard::Wounds(foe), 0u) << skill << ", lower by " << lower.ToFloat();
    }
}

TEST_F(Skills, ABallLeavesAWallSteeperThanItCame) {
  // The aim {4, 3} has length 5, which makes (0.8, 0.6) of it. The way back (-1.2, 0.6) lies at
  // 153.4 degrees, while (-0.8, 0.6) would lie at 143.1.
  Shoot(Yard::Row(pinballStar), yard.At(14, 0), {4, 3});
  yard.Run(12);
  EXPECT_EQ(Flights(), std::vector{153});  // (0.8 - 2, 0.6); a mirror would give 143
}

TEST_F(Skills, ABoomerangIsCaughtFromAnyDistance) {
  // The ball moves in steps, so where it stands when it gets back to the hero depends on the
  // start; ten starts try different remainders. Nothing is reopened between them, so a ball that
  // is missed once also fails the rounds after it.
  for (int cells = 2; cells < 12; cells++) {
    Shoot(Yard::Row(quenchDisc), yard.At(cells, 0), LVector2::right);
    yard.Run(70);
    EXPECT_TRUE(Flights().empty()) << cells;
  }
}

TEST_F(Skills, AFastRockRollsAllItsLegs) {
  Ptr<SkillData> skill = Yard::Row(snowroller);
  skill->BulletSpeed = 2.3_lf, skill->SkillValue1 = 3;
  yard.Cast(skill, 1);
  // The hero is hidden while he rolls and seen again at the end, so in this and the next tests
  // isHidden tells whether the roll is over.
  EXPECT_TRUE(yard.Hero()->actorData->isHidden);
  yard.Run(30);
  EXPECT_FALSE(yard.Hero()->actorData->isHidden);
  EXPECT_GT(yard.Hero()->logicPosition.x, yard.At(11, 0).x);
}

TEST_F(Skills, ARockStaysBeforeAGateThatShutsInItsWay) {
  yard.Cast(Yard::Row(snowroller), 1);
  // The gate shuts only after the cast has begun, so a way measured at the start would lead
  // through it; the roll has to look at the map as it goes.
  ShutGate(3);
  yard.Run(100);
  EXPECT_FALSE(yard.Hero()->actorData->isHidden);
  // Column 2 is the last free one before the gate. Cells are compared, not positions, so he may
  // rest anywhere within it.
  EXPECT_EQ(MapManager::GetGrid(yard.Hero()->logicPosition), MapManager::GetGrid(yard.At(2, 0)));
}

TEST_F(Skills, ARockRollsOverAPitAndComesToRestOnFirmGround) {
  for (bool isPushed : {false, true})
    for (int width : {2, 20}) {
      SCOPED_TRACE(std::to_string(isPushed) + std::to_string(width));
      yard.Open();
      Dig(4, width);
      ActorPlayer& hero = *yard.Hero();
      hero.SetMoveState(isPushed);
      yard.Cast(Yard::Row(snowroller), 1);
      yard.Run(100);
      EXPECT_FALSE(hero.actorData->isDead);
      EXPECT_FALSE(hero.actorData->isHidden);
      EXPECT_TRUE(MapManager::CanPath(hero.logicPosition));
      // The narrow pit takes columns 4 and 5 and has to be crossed. The wide one is dug on through
      // column 23, and there he has to end on the near side; the comparison checks both.
      EXPECT_EQ(hero.logicPosition.x > yard.At(5, 0).x, width == 2);
    }
}

TEST_F(Skills, ARockWhoseTimeIsUpOverAPitRollsNoStepFurther) {
  // The time runs out at each frame from the 5th to the 24th in turn, so that some of the ends
  // fall over the pit. The two frames more that are run leave room for the end itself, not for a
  // long roll back.
  for (int frames = 5; frames < 25; frames++) {
    yard.Open();
    Dig(4, 20);
    Ptr<SkillData> skill = Yard::Row(snowroller);
    skill->Duration = frames * GameLogic::gameLogicFrameLen;
    skill->BulletSpeed = 2;  // as if it were charged
    yard.Cast(skill, 1);
    yard.Run(frames + 2);
    EXPECT_FALSE(yard.Hero()->actorData->isHidden) << frames;
    EXPECT_TRUE(MapManager::CanPath(yard.Hero()->logicPosition)) << frames;
  }
}

TEST_F(Skills, APitTakesWhoDashesIntoItAndWhoIsShoved) {
  Dig(3, 2);
  constexpr uint32_t heavyBoss = 2900;
  // The three stand in rows of their own in column 2, right before the pit in columns 3 and 4, so
  // a shove to the right takes each over the edge.
  Ptr<ActorBase> hero = yard.Hero(), foe = yard.Dummy(2, 2), boss = yard.Dummy(2, -3, heavyBoss);
  hero->SetPosition(yard.At(2, 0));
  for (Ptr<ActorBase> shoved : {hero, foe, boss}) {
    shoved->ReduceHp(nullptr, "0_1", 0, LVector2::right, 0, "20101", "100");
    yard.Run(60);
    // The boss is the one who has to survive the same shove.
    EXPECT_EQ(shoved->actorData->isDead, shoved != boss);
  }
  // The hero has died in the pit, so the dash needs a fresh yard and the pit has to be dug again.
  yard.Open();
  Dig(3, 2);
  yard.Cast(Yard::Row(sledCharge), 1);
  yard.Run(10);
  EXPECT_TRUE(yard.Hero()->actorData->isDead);
}

TEST_F(Skills, AMalletBatsAHeroOverAPitAndDownOnFirmGround) {
  for (bool walks : {false, true})
    for (int width : {2, 20}) {
      SCOPED_TRACE(std::to_string(walks) + std::to_string(width));
      yard.Open();
      ActorPlayer& hero = *yard.Hero();
      Dig(2, width);
      SkillUtil::UseSkill(yard.Dummy(-2, 0, 6004), Yard::Row(prunersMallet), false);
      // Waits for the blow for at most 90 frames; the check after it tells a mallet that missed
      // from a flight that went wrong.
      for (int i = 0; i < 90 && !hero.actorData->isCarried; i++) yard.Run(1);
      EXPECT_TRUE(hero.actorData->isCarried);
      hero.SetMoveState(walks);
      // He steers upwards, across his flight. Whether he walks or not, this must neither drop him
      // into the pit nor keep him in the air.
      hero.SetMoveDirect({0, 80});
      yard.Run(90);
      EXPECT_FALSE(hero.actorData->isDead);
      EXPECT_FALSE(hero.actorData->isCarried);
      EXPECT_TRUE(MapManager::CanPath(hero.logicPosition));
      // The narrow pit takes columns 2 and 3, so he comes down past column 4; with the wide one he
      // has to land on the near side.
      EXPECT_EQ(hero.logicPosition.x > yard.At(4, 0).x, width == 2);
    }
}

TEST_F(Skills, EveryMarkOfAStormIsStruck) {
  auto woundsBy = [&](uint32_t marks, uint32_t wait) {
    yard.Open();
    Ptr<ActorMonster> dummy = yard.Dummy(1, 0);
    Ptr<SkillData> storm = Yard::Row(summerStorm);
    storm->SkillValue1 = marks;
    storm->SkillValue4 = wait;
    yard.Cast(storm, 1);
    yard.Run(120);
    return Yard::Wounds(dummy);
  };
  for (uint32_t wait : {200, 300, 800}) {
    // Without this the next check would prove nothing, for 8 times 0 is 0 as well.
    EXPECT_GT(woundsBy(1, wait), 0u) << wait;
    // The lone dummy has to take every one of the eight strikes, whatever the wait, so a mark that
    // is dropped or struck twice breaks the equality.
    EXPECT_EQ(woundsBy(8, wait), 8 * woundsBy(1, wait)) << wait;
  }
}

TEST_F(Skills, DeathEndsTheCatAndTheDeadCastNothing) {
  ActorPlayer& hero = *yard.Hero();
  yard.Press(Yard::Row(107207));
  yard.Run(5);
  EXPECT_FALSE(Yard::All<Skill_Transformers>().IsEmpty());
  hero.KillActor(nullptr);
  // No frame runs between the death and this check: the end has to come with the death itself, not
  // with the next update.
  EXPECT_TRUE(Yard::All<Skill_Transformers>().IsEmpty());

  // Presses the held skills that the combo table has for the hero's career and first element. Any
  // skill agent in the yard afterwards means that a press was accepted.
  auto holdsFlask = [&] {
    uint32_t element = hero.actorData->elements[0];
    for (const SkillComboVo& row : SkillComboCFG::items)
      if (row.ComboType == ComboType::Held && row.Career == hero.actorData->cfgId &&
          row.Command == std::to_string(element))
        hero.PressSkill(row.SkillId, element);
    return !Yard::All<SkillAgent>().IsEmpty();
  };
  EXPECT_FALSE(holdsFlask());
  hero.Revive();
  // The same press works once he is alive again, which shows that it was his death that refused it
  // before and not a missing row.
  EXPECT_TRUE(holdsFlask());
}

TEST_F(Skills, TheIcePrisonLeavesTheDeadOut) {
  // The dead foe lies straight ahead and nearer than the living one, so a choice by distance alone
  // would take him.
  yard.Dummy(4, 0)->KillActor(nullptr);
  Ptr<ActorMonster> living = yard.Dummy(4, 1);
  for (int i = 0; i < 5; i++) {
    yard.Cast(Yard::Row(icePrison), 1);
    yard.Run(20);
    EXPECT_TRUE(living->actorData->isFrozen);
    yard.Run(150);
  }
}

TEST_F(Skills, WhatLiesInARoomStrikesThereWhenItsCasterHasLeft) {
  constexpr uint32_t boilingGround = 104201, stormCell = 104202, maelstrom = 103126;
  for (uint32_t id : {bogBomb, quartzMines, boilingGround, stormCell, maelstrom}) {
    SCOPED_TRACE(id);
    yard.Open();
    Ptr<MapRoom> next = Make<MapRoom>(RoomType::Normal, 1000, 1000);
    Ptr<ActorMonster> foe = yard.Dummy(4, 0);
    yard.Cast(Yard::Row(id), 1);
    yard.Run(2);
    // What the foe has suffered while the caster was still there is set apart; only wounds dealt
    // after he has left count.
    uint32_t wounds = Yard::Wounds(foe);
    BattleUtil::EnterRoom(yard.Hero(), next);
    // Entering a room and standing in it are two things here, so the hero is also moved to a cell
    // of the new room.
    yard.Hero()->SetPosition(MapManager::GetPos(next->LevelCell({5, 5})));
    yard.Run(150);
    EXPECT_GT(Yard::Wounds(foe), wounds);
  }
}

TEST_F(Skills, ABlinkNeverEndsBehindAGate) {
  ShutGate(3);
  Ptr<ActorMonster> foe = yard.Dummy(2, 0);
  for (int i = 0; i < 40; i++) {
    // The foe stands right before the gate and is put back for each cast, which leaves little
    // floor behind him. The hero is not put back, so each blink starts where the last one ended.
    foe->SetPosition(yard.At(2.4_lf, 0));
    yard.Cast(Yard::Row(blinkStrike), 1);
    yard.Run(20);
    ASSERT_LT(yard.Hero()->logicPosition.x, yard.At(3, 0).x);
  }
  // Shows that the blinks did strike; a hero who never moved would pass the check in the loop as
  // well.
  EXPECT_GT(Yard::Wounds(foe), 0u);
}

TEST_F(Skills, ABouncerGoesOnToAnotherFoeAndHitsThreeTimes) {
  Ptr<ActorMonster> first = yard.Dummy(3, 0), second = yard.Dummy(3, 3);
  Shoot(Yard::Row(moonBouncers), yard.At(1, 0), LVector2::right);
  yard.Run(90);
  EXPECT_GT(Yard::Wounds(second), 0u);
  // The three hits go to the first, the second and the first again, so he has twice the wounds.
  // The check before it rules out that both are 0.
  EXPECT_EQ(Yard::Wounds(first), 2 * Yard::Wounds(second));
}

TEST_F(Skills, AnEmberThatLosesItsTargetBurstsWhereItIs) {
  Ptr<ActorMonster> target = yard.Dummy(7, 0);
  Ptr<SkillData> skill = Yard::Row(markedEmbers);
  skill->DamageRange = 3;
  Shoot(skill, yard.At(0, 0), LVector2::right);
  // He comes only after the shot, since he is nearer than the target. At 2.2 cells from the start
  // he lies within the burst of 3 while the ember has flown just three frames.
  Ptr<ActorMonster> bystander = yard.Dummy(1, 2);
  yard.Run(3);
  target->KillActor(nullptr);
  yard.Run(20);
  EXPECT_GT(Yard::Wounds(bystander), 0u);
}

TEST_F(Skills, WhatMeetsAWallBurstsThere) {
  Ptr<SkillData> skill = Yard::Row(emberDart);
  skill->DamageRange = 3;
  // He is two cells off the line of flight, so the ball itself passes him by and only a burst at
  // the wall can reach him.
  Ptr<ActorMonster> bystander = yard.Dummy(15, 2);
  Shoot(skill, yard.At(14, 0), LVector2::right);
  yard.Run(15);
  EXPECT_GT(Yard::Wounds(bystander), 0u);
}

TEST_F(Skills, AnAftershockHurtsAllOnTheSideOfWhomItStartsFrom) {
  constexpr uint32_t dressOfAftershocks = 3001, earth = 3;
  // All three are foes of the hero and so on one side. The striker and the neighbour each stand
  // one cell from the struck one, where the aftershock starts, and the striker is not spared by
  // his own blow.
  Ptr<ActorMonster> striker = yard.Dummy(4, 0), struck = yard.Dummy(5, 0), neighbour = yard.Dummy(6, 0);
  striker->actorData->dressVo = &DressCFG::items[striker->actorData->dressId = dressOfAftershocks];
  Damages blow;
  blow.GetOrAdd(earth) = 100;
  struck->ReduceHp(striker, blow, earth, {}, "", "", true);
  EXPECT_TRUE(Yard::Wounds(neighbour) > 0 && Yard::Wounds(striker) > 0);
}

TEST_F(Skills, AHitThatHealsGivesTheDrainerNothing) {
  class Thriving : public ActorMonster {
    using ActorMonster::ActorMonster;
    using ActorMonster::ReduceHp;
    // Stands in for a foe whom a hit heals. The using line above keeps the other forms of ReduceHp
    // within reach, which this one alone would hide.
    void ReduceHp(Ptr<ActorBase>, Ptr<SkillData>, LVector2, LFloat) override { actorData->currHp += 5; }
  };
  for (uint32_t id : {leechBrook, thirstyGhost, 105201u}) {
    yard.Open();
    Ptr<ActorMonster> foe = yard.Dummy<Thriving>(1.5_lf, 0);
    // Both start from the same low figure, so that a gain on either side shows.
    foe->actorData->currHp = yard.Hero()->actorData->currHp = 100;
    Ptr<SkillData> skill = Yard::Row(id);
    skill->AddHp = 500;
    yard.Cast(skill, 20);
    yard.Run(120);
    // The foe's gain proves that the hit arrived; without it the hero's unchanged figure would say
    // nothing about draining.
    EXPECT_GT(foe->actorData->currHp, 100u) << id;
    EXPECT_EQ(yard.Hero()->actorData->currHp, 100u) << id;
  }
}

TEST_F(Skills, APostShieldsFromCutsBoltsBeamsAndOneShot) {
  for (uint32_t id : {eclipseCut, zap, leechBrook, pinballStar}) {
    yard.Open();
    Ptr<ActorMonster> foe = yard.Dummy(4, 0);
    Ptr<ShieldWall> post = Put<ShieldWall>(clayRampart, yard.At(2, 0));
    // The post gets a frame to take its place before anything is cast at it.
    yard.Run(1);
    yard.Cast(Yard::Row(id), 10);
    yard.Run(20);
    EXPECT_EQ(Yard::Wounds(foe), 0u) << id;
    // The comparison works both ways: the pinball has to use the post up, and the cut, the bolt
    // and the beam have to leave it standing.
    EXPECT_EQ(post->isRemove, id == pinballStar) << id;
  }
}

TEST_F(Skills, NothingEndsAtAFriendsGhost) {
  Ptr<ActorMonster> foe = yard.Dummy(5, 0);
  Ptr<ActorPlayer> ghost = Yard::Friend(yard.At(2.5_lf, 0), yard.CurrentRoom());
  ghost->KillActor(nullptr);
  BattleUtil::ChangeActorToGhost(ghost);
  yard.Run(1);
  yard.Cast(Yard::Row(leechBrook), 20);
  EXPECT_GT(Yard::Wounds(foe), 0u);
  Ptr<ToCasterBall> soul = Make<ToCasterBall>(yard.CurrentRoom());
  // The foe is the caster here, so the soul flies from 1.5 towards him at 5 and has to pass the
  // ghost at 2.5.
  soul->SetData(foe, Yard::Row(cindersMeal), yard.At(1.5_lf, 0), LVector2::right, 0);
  yard.Run(60);
  EXPECT_GT(soul->logicPosition.x, yard.At(3, 0).x);
}

TEST_F(Skills, EachCoatThatIsPaidIsAWholeOne) {
  constexpr uint32_t pebbleCoat = 105203, frostEgg = 104219, pebbleItem = 208, whole = 150;
  ActorPlayer& hero = *yard.Hero();
  auto isStruck = [&] { hero.ReduceHp(nullptr, 50u, 0u, "", ""); };
  std::function<void()> coats[] = {[&] { SkillUtil::TriggerSkill(&hero, pebbleCoat); },
                                   [&] { SkillUtil::TriggerSkill(&hero, frostEgg); },
                                   [&] { hero.AddBuff(&hero, ItemCFG::items[pebbleItem].ParamValue, ""); }};
  for (auto& coat : coats) {
    // With blows of 50 a whole coat of 150 goes to 100 after one and is gone after three. The next
    // coat has to bring it back to 150 each time: not to 250, and not as a second entry beside the
    // first.
    for (int blows : {0, 1, 3}) {
      for (int i = 0; i < blows; i++) isStruck();
      EXPECT_EQ(hero.HasBuffType(BuffType::DefendDamage), blows == 1) << "at 0 it is gone";
      coat();
      EXPECT_EQ(hero.actorData->currShield, whole) << "after " << blows << " blows";
      EXPECT_EQ(hero.actorData->buffValues.Count(), 1);
    }
    // Three more blows wear off the last coat, so the next way of getting one starts from none.
    for (int i = 0; i < 3; i++) isStruck();
  }
}

TEST_F(Skills, ARisingPostHurtsOnceAndThenIsAnObstacle) {
  Ptr<ActorMonster> foe = yard.Dummy(3.3_lf, 0);
  Ptr<ShieldWallDamage> post = Put<ShieldWallDamage>(stoneTeeth, yard.At(3, 0));
  yard.Run(5);
  uint32_t wounds = Yard::Wounds(foe);
  EXPECT_GT(wounds, 0u);
  EXPECT_TRUE(Collider2DManager::Of(LayerType::Obstacle).Contains(post->m_collider2DBase));
  EXPECT_FALSE(Collider2DManager::Of(LayerType::Skill).Contains(post->m_collider2DBase));
  // The foe began 0.3 of a cell from the middle, which is 0.06 in length, and is moved out to
  // 0.12.
  EXPECT_EQ(foe->logicPosition, post->logicPosition + LVector2(0.12_lf, 0)) << "pushed out to its rim";
  yard.Run(30);
  // The post has changed from the skill layer to the obstacles by now, so standing at it costs
  // nothing more.
  EXPECT_EQ(Yard::Wounds(foe), wounds);
}

TEST_F(Skills, AChainOfMinesAdvancesOneLinkAtATime) {
  for (LFloat x : {2_lf, 3_lf, 4_lf, 7_lf}) Put<Mine>(quartzMines, yard.At(x, 0));
  Mine::allMineList[0]->Explosion();
  // The first mine goes at once and leaves 3; every 7 frames the blast reaches the next one, a
  // cell further on. The mine at 7 is three cells from the one at 4, out of reach, so the count
  // stays at 1.
  for (int left : {3, 2, 1, 1}) {
    EXPECT_EQ(Mine::allMineList.Count(), left);
    yard.Run(7);
  }
}

TEST_F(Skills, TheOldestOfAllHisMinesMakesRoom) {
  Ptr<Mine> first = Put<Mine>(quartzMines, yard.At(2, 0)), second = Put<Mine>(quartzMines, yard.At(7, 0));
  Ptr<SkillData> row = Yard::Row(bogBomb);
  row->SkillValue1 = row->SkillValue2 = 2;
  // The row belongs to another skill, so this one is made and given to the hero by hand instead of
  // being pressed.
  yard.Hero()->skillBase = Make<Skill_Appoint_Mine>(yard.CurrentRoom());
  yard.Hero()->skillBase->SetData(yard.Hero(), row);
  yard.Run(1);
  yard.Hero()->StopAttack();
  // Two new mines fill the limit of two, so both old ones have to go, although they were laid with
  // a different row.
  EXPECT_TRUE(first->isRemove && second->isRemove);
  EXPECT_EQ(Mine::allMineList.Count(), 2);
}

TEST_F(Skills, LightningHopsAlongItsLastWay) {
  // From the first foe the one behind is nearer, 2 cells against 2.24, yet the lightning takes the
  // second, who lies ahead on its way. The fourth lies on the same line at the same distance, but
  // three foes are the end of the chain.
  Ptr<ActorMonster> first = yard.Dummy(3, 0), second = yard.Dummy(5, 1), behind = yard.Dummy(3, -2);
  Ptr<ActorMonster> third = yard.Dummy(7, 2), fourth = yard.Dummy(9, 3);
  yard.Cast(Yard::Row(zap), 2);
  for (Ptr<ActorMonster> foe : {first, second, third}) EXPECT_EQ(Yard::Wounds(foe), 30u);
  for (Ptr<ActorMonster> foe : {behind, fourth}) EXPECT_EQ(Yard::Wounds(foe), 0u);
}

TEST_F(Skills, BreathLightsGrassFourCellsAwayAndFrostBridgesWater) {
  yard.Hero()->SetPosition(yard.At(-4, 3));
  yard.Press(Yard::Row(forgeBreath));
  Aim(LVector2::up);
  yard.Hero()->StopAttack();
  List<Ptr<SceneItemBurn>> grass = Yard::All<SceneItemBurn>();
  // RemoveAll serves as a counter here: it returns how many tufts were burning.
  EXPECT_GT(grass.RemoveAll([](Ptr<SceneItemBurn> tuft) { return tuft->isFire; }), 0);

  yard.Hero()->SetPosition(yard.At(4, 4));
  yard.Press(Yard::Row(iceLane));
  Aim(LVector2::up);
  yard.Hero()->StopAttack();
  yard.Run(30);
  for (int y : {7, 8}) EXPECT_TRUE(SceneTerrainWaterFrezon::At(MapManager::GetGrid(yard.At(4, y)))) << y;
}

TEST_F(Skills, WhatFallsBlocksAnEmptyCellAndShattersOnAHero) {
  Ptr<ActorMonster> boss = yard.Dummy(8, 0);
  Ptr<SkillData> skill = Yard::Row(bogBomb);
  skill->Duration = 5, skill->SkillValue4 = 2000;
  auto dropBoth = [&](LVector2 ice, LVector2 rock) {
    Make<DropIce>(yard.CurrentRoom())->SetData(boss, skill, MapManager::GetGrid(ice));
    Make<DropExplosiveStone>(yard.CurrentRoom())->SetData(boss, skill, MapManager::GetGrid(rock));
    // These 95 frames are 3.1 s, so both have landed and still lie there. The 65 after the first
    // check bring it to 5.3 s, past the Duration of 5.
    yard.Run(95);
  };
  dropBoth(yard.At(3, 0), yard.At(3, 3));
  EXPECT_FALSE(MapManager::CanPath(yard.At(3, 0)) || MapManager::CanPath(yard.At(3, 3)));
  yard.Run(65);
  EXPECT_TRUE(MapManager::CanPath(yard.At(3, 0)) && MapManager::CanPath(yard.At(3, 3)));
  EXPECT_EQ(Yard::Wounds(yard.Hero()), 0u);

  dropBoth(yard.At(0, 0), yard.At(0, 0));
  EXPECT_GT(Yard::Wounds(yard.Hero()), 0u);
  // What breaks on the hero must not close the cell, or he would be left standing in an obstacle.
  EXPECT_TRUE(MapManager::CanPath(yard.At(0, 0)));
  EXPECT_TRUE(DropIce::dropIces.IsEmpty() && DropExplosiveStone::dropStones.IsEmpty());
}

template <class Object>
class ObjectsInReserve : public Skills {};
using UnusedObjects = testing::Types<RotateElectric, LizardBoom, HuntingTrap, WaterMachine>;
TYPED_TEST_SUITE(ObjectsInReserve, UnusedObjects);

TYPED_TEST(ObjectsInReserve, ReachesTheFoeAndEnds) {
  // The fixture depends on the type under test, so its members are found only through this.
  Yard& yard = this->yard;
  Ptr<ActorMonster> foe = yard.Dummy(2, 0);
  Ptr<SkillData> row = Yard::Row(bogBomb);
  row->SkillValue1 = 500, row->SkillValue2 = 1, row->ShotRange = 2, row->FlyTime = row->Duration = LFloat::half;
  Make<TypeParam>(yard.CurrentRoom())->SetData(yard.Hero(), row, yard.At(2, 0), LVector2::right, 0);
  // That is 0.66 s, a little more than the half second the object has to live.
  yard.Run(20);
  // Some of these act by a buff instead of wounds, so either counts as having reached the foe.
  EXPECT_TRUE(Yard::Wounds(foe) > 0 || foe->GetBuffById(41102));
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());
}

template <class Skill>
class SkillsInReserve : public Skills {};
using Reserve =
    testing::Types<Skill_Appoint_Jump_CrossBomb, Skill_Appoint_Mine, Skill_Appoint_Move, Skill_Appoint_Petrified,
                   Skill_Appoint_PhaseBall, Skill_Appoint_Sleep, Skill_Assault_Series, Skill_Assault_Series_Capacity,
                   Skill_Cast_Capacity_Bouncy, Skill_Cast_Capacity_Series_Slash, Skill_Fog>;
TYPED_TEST_SUITE(SkillsInReserve, Reserve);

TYPED_TEST(SkillsInReserve, ReachesTheFoeAndEnds) {
  Yard& yard = this->yard;
  Ptr<ActorMonster> foe = yard.Dummy(2, 0);
  Ptr<SkillData> row = Yard::Row(bogBomb);
  // One set of figures serves all eleven classes, so a change made for one of them alters the run
  // of the others.
  row->SkillValue1 = row->SkillValue2 = 2, row->FlyTime = row->BulletSpeed = row->Interval = LFloat::half;
  yard.Hero()->skillBase = Make<TypeParam>(yard.CurrentRoom());
  yard.Hero()->skillBase->SetData(yard.Hero(), row);
  // The skill is held for five frames before it is let go, so those that gather or aim have time
  // to do so; the 100 after it are for the skill to finish.
  yard.Run(5);
  yard.Hero()->StopAttack();
  yard.Run(100);
  EXPECT_TRUE(Yard::Wounds(foe) > 0 || foe->GetBuffById(41102));
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());
  // Whatever a skill forbids its caster has to be lifted when it ends.
  EXPECT_FALSE(yard.Hero()->actorData->isForbid);
}

TEST(SkillViews, AWaveIsNotSeenWhereThereIsNoFloor) {
  // The yard of the other tests has no views, so there a wave without one would prove nothing;
  // this test needs its own.
  Yard yard(Views::Unseen);
  yard.Open();
  Ptr<SkillData> quillsWave = Yard::Row(5902);
  auto isSeen = [&](LVector2 pos) {
    Ptr<Wave> wave = Make<Wave>(yard.CurrentRoom());
    wave->SetData(yard.Hero(), quillsWave, pos, {}, quillsWave->SubEffect, quillsWave->HitEffect);
    return wave->view != nullptr;
  };
  EXPECT_TRUE(isSeen(yard.At(2, 0)));
  EXPECT_FALSE(isSeen(MapManager::GetPos(yard.CurrentRoom()->LevelCell({0, 0})))) << "in the room's wall";
}
