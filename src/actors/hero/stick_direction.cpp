#include "actors/body/battle_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "map/grid/map_grid.h"

namespace {
// Degrees within a quarter turn: up to which angle the stick snaps to which direction.
struct Snap {
  float below, to;
};
constexpr Snap snaps[] = {{11.25f, 0}, {33.5f, 22.5f}, {56, 50}, {78.5f, 72.5f}, {90, 90}};
}  // namespace

Vec2 BattleUtil::GetDirect(Vec2 direct) {
  if (direct.x == 0 || direct.y == 0) return direct;
  constexpr float degree = 3.14159265f / 180;
  float angle = std::atan2(direct.y, direct.x) / degree;
  float quarter = std::floor(angle / 90) * 90, within = angle - quarter;
  const Snap* snap = snaps;
  while (within >= snap->below && snap->to < 90) snap++;
  float turn = (quarter + snap->to) * degree, length = Length(direct);
  return {std::cos(turn) * length, std::sin(turn) * length};
}

namespace {
constexpr LFloat diagonal = 0.7071_lf;
constexpr LVector2 compass[] = {{1, 0},  {diagonal, diagonal},   {0, 1},  {-diagonal, diagonal},
                                {-1, 0}, {-diagonal, -diagonal}, {0, -1}, {diagonal, -diagonal}};

bool IsNoWall(LVector2 place) {
  return !MapManager::mapObstacles.Contains(MapManager::Key(MapManager::GetGrid(place)));
}

bool IsClear(LVector2 from, LVector2 way, LFloat reach, auto isFree) {
  constexpr LFloat step = 0.02_lf;
  for (LFloat along = step; along <= reach; along += step)
    if (!isFree(from + way * along)) return false;
  return true;
}
// Before a hole he turns in time, if it reaches into his way by no more than half a cell or he can run along it. A wall
// he may touch, and along it he slides by himself: only its corners are rounded, by a third of a cell.
// Who can't fall isn't helped.
Vec2 WayPastEdges(const ActorBase& hero, Vec2 direct) {
  constexpr LFloat foresight = 0.14_lf, touch = 0.04_lf, corner = 0.07_lf, cosineOf60Degrees = LFloat::half;
  const ActorData& record = *hero.actorData;
  float length = Length(direct);
  if (length == 0 || record.isImmune || record.isCarried) return direct;
  auto isFirm = [&](LVector2 place) { return hero.HasGroundAt(place); };
  LVector2 way{LFloat(direct.x / length), LFloat(direct.y / length)}, here = hero.logicPosition;
  bool isAtWall = !IsClear(here, way, touch, IsNoWall);
  if (!isAtWall && IsClear(here, way, foresight, isFirm)) return direct;

  auto roundsCorner = [&](LVector2 turned) {
    return turned.x != 0 && turned.y != 0 && IsClear(here - way * corner, turned, 2 * foresight, IsNoWall);
  };
  LFloat nearest = cosineOf60Degrees;
  for (LVector2 turned : compass) {
    LFloat nearness = LVector2::Dot(turned, way);
    if (nearness <= nearest || !IsClear(here, turned, 2 * foresight, isFirm)) continue;
    if (isAtWall && !roundsCorner(turned)) continue;
    nearest = nearness;
    direct = turned.ToVector2() * length;
  }
  return direct;
}
}  // namespace

// Who is confused runs the other way, and is helped on that one.
Vec2 BattleUtil::PastEdges(const ActorBase& hero, Vec2 direct) {
  float turn = hero.actorData->isChaos ? -1 : 1;
  return WayPastEdges(hero, direct * turn) * turn;
}
