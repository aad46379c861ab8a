/*
 * Checks how positions, cells and keys turn into each other, how CellList counts its cells, where
 * the random searches for a free cell end, and which side of a wall a hit is answered with. The
 * fixture seeds the shared generator before each test, so the searches draw the same numbers in
 * each run. Tests that need ground open the cells themselves first.
 */
#include "map/grid/map_grid.h"
#include "core/math/lrandom.h"
#include "map/grid/path.h"

namespace {
struct MapGrid : testing::Test {
  MapGrid() { LRandom::SetSeed(1); }

  // How many numbers of the battle's generator the call took.
  template <class Call>
  static int Draws(Call call) {
    // Lets a copy of the old state step on until it meets the new one; the steps are the numbers
    // taken. This holds only if the call draws and doesn't seed anew.
    Random before = LRandom::_i;
    call();
    int draws = 0;
    for (; before.randSeed != LRandom::_i.randSeed; before.Next()) draws++;
    return draws;
  }
};
}  // namespace

TEST_F(MapGrid, PositionsFallIntoCells) {
  EXPECT_EQ(MapManager::GetGrid({-0.1_lf * -1, 0.1_lf}), LVector2(0, 0));
  // Cells are 0.2 wide. -0.3 is one and a half cells below zero and still gives -1, so the
  // fraction is cut towards zero and not downwards.
  EXPECT_EQ(MapManager::GetGrid({-(0.3_lf), 0.399999_lf}), LVector2(-1, 1));
  EXPECT_EQ(MapManager::GetPos({0, 5}), LVector2(0.1_lf, 1.1_lf));
  // x * 1000 + y.
  EXPECT_EQ(MapManager::Key({103, 7}), 103'007);
}

TEST_F(MapGrid, GroundIsCountedPerCell) {
  CellList water;
  for (int key : {105'100, 105'100, 100'100, 300'200, 40'001}) water.Add(key);  // grows both ways
  // It was added twice, so one removal leaves it in. The next line removes a key that was never
  // there, which must not disturb the others.
  water.Remove(105'100);
  water.Remove(7);
  EXPECT_TRUE(water.Contains(105'100));
  water.Remove(105'100);
  EXPECT_FALSE(water.Contains(105'100));
  for (int key : {100'100, 300'200, 40'001}) EXPECT_TRUE(water.Contains(key)) << key;
  // Keys off the map are ignored on adding instead of making the list grow to them.
  water.Add(-1);
  water.Add(INT_MAX);
  EXPECT_FALSE(water.Contains(-1) || water.Contains(INT_MAX));

  CellList walls;
  for (int x = 10; x < 13; x++)
    for (int y = 10; y < 13; y++) walls.Add(CellKey(x, y));
  // Only (11, 11) has walls all round it. The other eight form the rim, where something can still
  // be hit.
  walls.RemoveEnclosed();
  EXPECT_FALSE(walls.Contains(CellKey(11, 11)));
  EXPECT_TRUE(walls.Contains(CellKey(10, 11)) && walls.Contains(CellKey(12, 12)));
}

TEST_F(MapGrid, ASearchEndsOnAFreeCellOrWhereItFallsBackTo) {
  LVector2 pos(5, 5), found;
  // With no free cell the search uses up 200 numbers and then gives zero, or the third argument if
  // there is one. The other two searches draw nothing when they have no cell to choose from.
  EXPECT_EQ(Draws([&] { found = MapManager::FindPosByRange(pos, 1); }), 200);
  EXPECT_EQ(found, LVector2::zero);
  EXPECT_EQ(MapManager::FindPosByRange(pos, 1, pos), pos);
  EXPECT_EQ(Draws([&] { found = MapManager::FindDropPos(pos, 2); }), 0);
  EXPECT_EQ(found, pos);
  EXPECT_EQ(Draws([&] { found = MapManager::FindEscapePos(pos, {5, 8}, 3, 1); }), 0);

  MapManager::SetPathData(MapManager::GetGrid(pos));
  MapManager::SetPathData({24, 25});
  EXPECT_EQ(Draws([&] { found = MapManager::FindDropPos(pos, 2); }), 1);
  EXPECT_EQ(found, MapManager::GetPos({24, 25}));
  for (int i = 0; i < 20; i++) {
    EXPECT_TRUE(MapManager::CanPath(MapManager::FindPosByRange(pos, 0.3_lf)));
    EXPECT_LE(MapManager::FindGridByRange(pos, 1).x, 25);
    EXPECT_TRUE(Path::CanPath(Path::FindPosByRange(pos, 1)));
  }
}

TEST_F(MapGrid, TheHuntedFleesBeyondTheDistance) {
  for (int x = 0; x < 60; x++)
    for (int y = 0; y < 60; y++) MapManager::SetPathData({x, y});
  for (int i = 0; i < 20; i++) {
    // The hunter stands at (4, 4): the place found lies at least 2 from him and at most 2 + 1.
    LVector2 found = MapManager::FindEscapePos({5, 5}, {4, 4}, 2, 1);
    EXPECT_GE(LVector2::Distance(found, {4, 4}), 1.99_lf) << found;
    EXPECT_LE(LVector2::Distance(found, {4, 4}), 3);
  }
}

TEST_F(MapGrid, WallsAnswerWithTheSideThatWasHit) {
  LVector2 wall = MapManager::GetPos({10, 10});  // from 2 to 2.2 both ways
  EXPECT_EQ(MapManager::GetNormal({-1, -2}, wall + LVector2(0, 0.09_lf)), LVector2::up);
  EXPECT_EQ(MapManager::GetNormal({1, 2}, wall - LVector2(0, 0.09_lf)), LVector2::down);
  EXPECT_EQ(MapManager::GetNormal({-2, 1}, wall + LVector2(0.09_lf, 0)), LVector2::right);
  // In the exact middle no side is nearer than another, and the answer is left.
  EXPECT_EQ(MapManager::GetNormal({0, 1}, wall), LVector2::left);

  // A wall along the row of cells above y = 10, its end at x = 10.
  for (int x = 0; x < 20; x++)
    for (int y = 0; y < 20; y++) MapManager::SetPathData({x, y}, y < 10 || x < 10);
  // The first point lies in the free cell (11, 9) under the wall, the second in (9, 10) before its
  // end.
  LVector2 below(2.2_lf, 1.9_lf), beside(1.9_lf, 2.15_lf), inside = MapManager::GetPos({12, 10});
  EXPECT_EQ(Path::GetNormal({1, 1}, below, inside), LVector2::down);
  EXPECT_EQ(Path::GetNormal({1, 1}, below, wall), LVector2::down);
  EXPECT_EQ(Path::GetNormal({1, 1}, beside, wall), LVector2::left);
  EXPECT_EQ(Path::GetNormal({1, -1}, beside, wall), LVector2::left);
  // The direction counts as well as the place: whoever moves down gets the side that faces up,
  // though he started below.
  EXPECT_EQ(Path::GetNormal({0, -1}, below, wall), LVector2::up);
}
