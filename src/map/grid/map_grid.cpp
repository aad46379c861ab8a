/*
 * Writes both walkability tables together and answers what a position stands on, or where near it
 * something may be placed. Positions are turned into cells by GetGrid and then looked up in the
 * tables. Searches work in two ways: some draw at random up to a fixed number of times,
 * FindDropPos lists the free cells and draws once. A failed search still returns a position, so a
 * caller can't tell a miss from the value alone.
 */
#include "map/grid/map_grid.h"

#include "core/math/lmath.h"
#include "core/math/lrandom.h"
#include "core/simulation/draws.h"
#include "map/grid/path.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_resource_item.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "scene/traps/grounds.h"
#include "scene/traps/movers.h"

void MapManager::SetPathData(LVector2 cell, bool path) {
  Path::SetPath(cell.x.ToInt(), cell.y.ToInt(), path);
  mapPathData.Set(cell.x.ToInt(), cell.y.ToInt(), path);
}

void MapManager::ClearPath() {
  mapPathData.Clear();
  Path::ClearPath();
}

bool MapManager::HasFloor(LVector2 pos) {
  Ptr<MapResourceItem> tile = mapGird.Get(Key(GetGrid(pos)));
  return tile && tile->isPath;
}

bool MapManager::IsHole(LVector2 pos) {
  int key = Key(GetGrid(pos));
  return mapHole.Contains(key) || mapDeepWater.Contains(key);
}

bool MapManager::CanStandHole(LVector2 pos) {
  return SceneTrapMoveGround::CanStand(pos) || SceneTrapDrop::CanStand(pos) ||
         SceneTerrainWaterFrezon::IsOnIce(GetGrid(pos));
}

namespace {
constexpr int maxTries = 100;

LVector2 DrawBetween(LVector2 a, LVector2 b) {
  // One declaration draws x before y, so the order in which random numbers are used is fixed.
  LFloat x = LRandom::Range(a.x, b.x), y = LRandom::Range(a.y, b.y);
  return {x, y};
}
}  // namespace

LVector2 MapManager::FindPosByRange(LVector2 pos, LFloat maxRange, LVector2 otherwise) {
  LVector2 reach(maxRange, maxRange);
  for (int i = 0; i < maxTries; i++) {
    LVector2 drawn = DrawBetween(pos - reach, pos + reach);
    if (CanPath(drawn)) return drawn;
  }
  return otherwise;
}

LVector2 MapManager::FindGridByRange(LVector2 pos, int maxRange) {
  LVector2Int center = ToLVector2Int(GetGrid(pos)), drawn;
  for (int i = 0; i < maxTries; i++) {
    drawn.x = LRandom::Range(center.x - maxRange, center.x + maxRange);
    drawn.y = LRandom::Range(center.y - maxRange, center.y + maxRange);
    if (mapPathData.Get(drawn.x, drawn.y)) break;
  }
  return ToLVector2(drawn);
}

LVector2 MapManager::FindDropPos(LVector2 pos, int range) {
  LVector2 center = GetGrid(pos);
  List<LVector2> free;
  for (int i = -range; i <= range; i++)
    for (int j = -range; j <= range; j++)
      if ((i || j) && IsPath(center + LVector2(i, j))) free.Add(center + LVector2(i, j));
  return free.IsEmpty() ? pos : GetPos(AnyOf(free));
}

LVector2 MapManager::FindEscapePos(LVector2 originPos, LVector2 targetPos, LFloat distance, LFloat range) {
  LVector2 away = originPos - targetPos;
  if (away.Magnitude() >= distance) return originPos;
  LVector2 direct = away.Normalized();
  // With the target at (0, 0), originPos at (3, 0), distance 5 and range 2, near is (5, 0) and far
  // is (7, 0). Min and Max then sort each axis, since fleeing left or down makes far the smaller
  // one.
  LVector2 near = originPos + direct * (distance - away.Magnitude()), far = near + direct * range;
  for (int i = 1; i <= maxTries; i++) {
    LVector2 drawn = DrawBetween(LVector2::Min(near, far), LVector2::Max(near, far));
    // A hit on the hundredth draw counts as a miss, so 99 draws can succeed.
    if (CanPath(drawn)) return i < maxTries ? drawn : originPos;
  }
  return originPos;
}

LVector2 MapManager::GetNormal(LVector2 direct, LVector2 pos) {
  LVector2 center = GetPos(GetGrid(pos));
  LFloat half = textSize / 2;
  LFloat slope = direct.y / direct.x, intercept = pos.y - slope * pos.x;
  auto crossesWithin = [&](LFloat edgeY) {
    LFloat x = (edgeY - intercept) / slope;
    return center.x - half < x && x < center.x + half;
  };
  // The path is taken as a line through pos, and the edge facing the mover is tested. In cell (0,
  // 0), with direct (1, -1) and pos (0.1, 0.15), the line meets the top edge y = 0.2 at x = 0.05,
  // inside the cell: up.
  if (direct.y < 0 && crossesWithin(center.y + half)) return LVector2::up;
  if (direct.y > 0 && crossesWithin(center.y - half)) return LVector2::down;
  LFloat y = slope * (center.x + half) + intercept;
  if (direct.x < 0 && center.y - half <= y && y <= center.y + half) return LVector2::right;
  return LVector2::left;
}
