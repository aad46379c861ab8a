/*
 * Rays, surface normals and paths are checked on a map of square cells 0.2 wide. Rays walk in
 * steps of 0.04 and end at a body or an obstacle cell, so the expected places are whole numbers of
 * steps from the start. Paths go from cell to cell over ground that SetPathData has opened.
 */
#include "core/contacts/ephysics2d.h"
#include "map/grid/map_grid.h"
#include "tests/core/simulation/battle_fixture.h"

namespace {
using Ray = BattleTest;

struct Body : BaseObject {
  Body(LayerType on, LVector2 at, LFloat width) : BaseObject(nullptr) {
    layer = on;
    SetPosition(at);
    m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
    m_collider2DBase->SetSize(width, width, 0, 0);
  }
};
}  // namespace

TEST_F(Ray, EndsAtTheFirstThingInItsWay) {
  auto caster = Make<Body>(LayerType::Actor, LVector2(1, 1), 0.5_lf);
  auto target = Make<Body>(LayerType::Actor, LVector2(3, 1), 1);
  // The direction has length 5, yet the steps stay 0.04: 38 of them lead from 1 to 2.52. The
  // caster is passed along because the ray starts inside its own body.
  EHit2D hit = EPhysics2D::RaycastLine(caster->logicPosition, {5, 0}, 10, caster);
  EXPECT_EQ(hit.hitObj, target);
  EXPECT_EQ(hit.hitPos, LVector2(2.52_lf, 1));  // steps of 0.04, the lower edge at 2.5 included
  EXPECT_EQ(hit.normal, LVector2::left);

  // The number is column * 1000 + row. Row 5 spans 1.0 to 1.2, so the ray at y = 1 runs into the
  // cell before it gets to the target.
  MapManager::mapObstacles.Add(10 * 1000 + 5);  // from 2.0 to 2.2
  hit = EPhysics2D::RaycastLine(caster->logicPosition, {1, 0}, 10, caster);
  EXPECT_FALSE(hit.hitObj);
  EXPECT_EQ(hit.hitPos, LVector2(2, 1));
  // Here the reported place is 1.96, one step before the cell, where RaycastLine gave 2.
  EXPECT_TRUE(EPhysics2D::RaycastObstacle({1, 1}, {1, 0}, 10, true, hit));
  EXPECT_EQ(hit.hitPos, LVector2(1.96_lf, 1));
  EXPECT_FALSE(EPhysics2D::RaycastObstacle({1, 1}, {1, 0}, 1, false, hit));  // the point at the length isn't probed
  // Without a direction nothing is hit, even from a start within the obstacle cell.
  EXPECT_FALSE(EPhysics2D::RaycastObstacle({2, 1}, {0, 0}, 1, false, hit));
}

TEST_F(Ray, ABeamAlongTheFloorMeetsWhoeverStandsThere) {
  auto fighter = Make<BaseObject>(nullptr);
  fighter->layer = LayerType::Actor;
  auto body = Make<Collider2DBase>(ColliderType::Circle, fighter);
  for (LFloat radius : {0.05_lf, 0.22_lf})
    for (LFloat x = 2; x < 2.04_lf; x += 0.005_lf) {
      fighter->SetPosition({x, 1});
      // The circle is raised by its own radius and so rests on the floor at y = 1, touching the
      // ray in one point.
      body->SetSize(radius, 0, radius);
      EXPECT_EQ(EPhysics2D::RaycastLine({1, 1}, {1, 0}, 2, nullptr, EPhysics2D::beamRadius).hitObj, fighter)
          << x.ToFloat();
      EXPECT_FALSE(EPhysics2D::RaycastLine({1, 1}, {1, 0}, 2, nullptr).hitObj) << "a line only grazes him";
    }
}

// Going back against the direction, the edge reached first gives the normal. From (2.1, 1.18) with
// (1, -1) the top at 1.2 is 0.02 away and the left side at 2.0 is 0.1 away, so it is up.
TEST_F(Ray, TheNormalIsThatOfTheEdgeCrossed) {
  struct {
    LVector2 direct, pos, normal;
  } cases[] = {
      {{1, -1}, {2.1_lf, 1.18_lf}, LVector2::up},    {{1, 1}, {2.1_lf, 1.02_lf}, LVector2::down},
      {{-1, 0}, {2.18_lf, 1.1_lf}, LVector2::right}, {{1, 0}, {2.02_lf, 1.1_lf}, LVector2::left},
      {{0, -1}, {2.1_lf, 1.18_lf}, LVector2::left},  // straight down has no slope
  };
  for (auto& [direct, pos, normal] : cases) EXPECT_EQ(MapManager::GetNormal(direct, pos), normal) << direct.ToString();
}

TEST_F(Ray, PathsAreShortAndCutNoCorner) {
  for (int x = 0; x < 40; x++)
    for (int y = 0; y < 40; y++) MapManager::SetPathData({x, y}, true);
  // Start and goal in one cell give an empty path, not null; null means that there is none.
  EXPECT_EQ(MapManager::FindPath({3, 3}, {3, 3})->Count(), 0);
  // The start isn't part of the path: its first entry is already the next cell, here a diagonal
  // one.
  EXPECT_EQ((*MapManager::FindPath({0, 0}, {5, 5}))[0], MapManager::GetPos({1, 1}));
  // A goal 27 cells away is reached and one 28 away is not, though the ground between is open.
  EXPECT_EQ(MapManager::FindPath({0, 3}, {27, 3})->Count(), 27);
  EXPECT_FALSE(MapManager::FindPath({0, 3}, {28, 3}));
  // Two diagonal steps over (11, 11) would cut the corner of the closed cell, so the way is (10,
  // 11), (11, 11), (12, 11), (12, 10).
  MapManager::SetPathData({11, 10}, false);
  EXPECT_EQ((*MapManager::FindPath({10, 10}, {12, 10})).Count(), 4);
  // Now both cells beside the diagonal are closed, and the first step has to lead elsewhere.
  MapManager::SetPathData({10, 11}, false);
  EXPECT_NE((*MapManager::FindPath({10, 10}, {11, 11}))[0], MapManager::GetPos({11, 11}));
  EXPECT_FALSE(MapManager::FindPath({10, 10}, {11, 10}));
}
