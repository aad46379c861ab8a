/*
 * Moves fighters over a small floor with a wall and a hole in it, then asks BattleUtil who stands
 * where. Position changes go through UpdatePosition, directly or by way of the movement component,
 * and its result tells whether the whole step was made. A fall kills, shrinks the body over about
 * a second, and ends in a revival that has to restore both place and size. The last case covers
 * target queries and random draws.
 */
#include "actors/body/battle_util.h"
#include "map/grid/map_grid.h"
#include "tests/actors/fighter_fixture.h"

namespace {
class ActorTest : public FighterTest {
 protected:
  ActorTest() {
    // A cell is 0.2 wide, so column 10 is a wall from x 2.0 to 2.2. Its cell (10, 2) is a hole,
    // between y 0.4 and 0.6.
    for (int x = 0; x < 20; x++)
      for (int y = 0; y < 20; y++) MapManager::SetPathData({x, y}, x != 10);
    MapManager::mapHole.Add(MapManager::Key({10, 2}));
  }
};
}  // namespace

TEST_F(ActorTest, SlidesAlongWallsAndFallsIntoHoles) {
  foe->SetPosition({1.95_lf, 1});
  // The step to x 2.05 would enter the wall, so only its y part is made, and the result is false
  // although he moved.
  EXPECT_FALSE(foe->UpdatePosition({0.1_lf, 0.1_lf}));
  EXPECT_EQ(foe->logicPosition, LVector2(1.95_lf, 1.1_lf));
  EXPECT_FALSE(foe->UpdatePosition({0.1_lf, 0}));
  EXPECT_EQ(foe->diePos, LVector2(1.95_lf, 1.1_lf));

  foe->SetPosition({1.95_lf, 0.5_lf});
  // Over the hole an immune actor passes. The same step without immunity kills him.
  foe->actorData->isImmune.Set(true, this);  // carried over
  EXPECT_TRUE(foe->UpdatePosition({0.1_lf, 0}));
  foe->actorData->isImmune.Set(false, this);
  foe->SetPosition({1.95_lf, 0.5_lf});
  EXPECT_FALSE(foe->UpdatePosition({0.1_lf, 0}));
  EXPECT_TRUE(foe->actorData->isDead);
  Run(31);
  EXPECT_LT(foe->logicScale, 0.05_lf);
  foe->Revive();
  // He returns to the cell of diePos, which was noted at the wall, and not to the edge where he
  // fell. The point is snapped to that cell's own position.
  EXPECT_EQ(foe->logicPosition, MapManager::GetPos(MapManager::GetGrid({1.95_lf, 1.1_lf})));
  EXPECT_EQ(foe->logicScale, 1);
}

TEST_F(ActorTest, TheBetterSpareRopeSavesAFallenOne) {
  // The cheapest rope is in the middle, so taking the first or the last would show. It costs 300
  // thousandths of 1000 HP, which leaves 700.
  for (const char* price : {"500", "300", "400"}) {
    Ptr<AccessoryVo> rope = Make<AccessoryVo>();
    rope->Group = 116;
    rope->Parameter1 = price;
    hero->actorData->accessorys.Add(rope.get());
  }
  hero->UpdatePosition({0.1_lf, 0});
  hero->DropDie({1, 0});
  EXPECT_TRUE(hero->actorData->isDead);
  Run(32);
  EXPECT_FALSE(hero->actorData->isDead);
  EXPECT_EQ(hero->actorData->currHp, 700u);
  EXPECT_EQ(hero->logicScale, 1);
}

TEST_F(ActorTest, WalksToTheExactPointAndTurnsOnlySideways) {
  foe->SetPosition({0.5_lf, 0.5_lf});
  foe->movement->MoveTo({0.93_lf, 0.71_lf});
  Run(30);
  EXPECT_TRUE(foe->movement->arrive);
  // The target isn't the middle of a cell, so a path that ended at cell centres would miss the
  // 0.05 allowed here.
  EXPECT_LE(LVector2::Distance(foe->logicPosition, {0.93_lf, 0.71_lf}), 0.05_lf);
  foe->movement->FlyTo({0.3_lf, 0.7_lf});
  Run(1);
  EXPECT_EQ(foe->logicEulerAngles.y, 180);
  foe->actorData->isFrozen.Set(true, this);
  LVector2 before = foe->logicPosition;
  Run(5);
  EXPECT_EQ(foe->logicPosition, before);
}

TEST_F(ActorTest, QueriesAnswerByCampAndThenByArrival) {
  auto second = Enter(Make<ActorBase>(room), 1001, CampType::Camp2, {3, 1});
  auto third = Enter(Make<ActorBase>(room), 1001, CampType::Monster, {1, 2});
  // The second came after the foe but is listed before it, because camps go first and arrival only
  // orders those within a camp.
  EXPECT_EQ(BattleUtil::GetAllUnits(room), (List<Ptr<ActorBase>>{hero, second, foe, third}));
  EXPECT_EQ(BattleUtil::GetEnemys(hero), (List<Ptr<ActorBase>>{second, foe, third}));
  EXPECT_EQ(BattleUtil::FindEnemy(hero, {1, 1}, 5), foe);  // as near as the third, and there before
  // The foe stands at exactly 1 and is out of reach here, while DamageList with the same radius
  // takes both who stand at that distance.
  EXPECT_FALSE(BattleUtil::FindEnemy(hero, {1, 1}, 1));

  SkillVo row{.IsDamageFly = 0, .DamageType = 3};
  auto skill = Make<SkillData>(row);
  EXPECT_EQ(BattleUtil::DamageList(hero, skill, {1, 1}, 1).Count(), 2);
  EXPECT_EQ(BattleUtil::DamageList(hero, skill, {1, 1}, 0).Count(), 0);
  skill->DamageType = 5;
  EXPECT_EQ(BattleUtil::DamageList(foe, skill), (List<Ptr<ActorBase>>{third}));

  // The lowest sum is 100 + 50, and the bonus of 0.5 makes it 225. Only one number may be drawn,
  // since the part from 50 to 50 leaves nothing to chance.
  EXPECT_EQ(Draws([] { EXPECT_GE(BattleUtil::GetDamage("1_100_200|2_50_50", 0.5_lf), 225); }), 1);
  List<int> drawn = BattleUtil::RandomNoRepeated(5, 5);
  drawn.Sort(std::less<int>());
  EXPECT_EQ(drawn, (List<int>{0, 1, 2, 3, 4}));
}
