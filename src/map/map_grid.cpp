/*
 * Keeps the table of walkable cells, and finds the edge through which a mover entered a cell.
 */
#include "map/map_manager.h"

AStarNode::AStarNode(LVector2 cell) : mapGird(cell), mapPos(MapManager::GetPos(cell)) {}

void MapManager::SetPathData(LVector2 cell, bool path) {
  if (path)
    mapPathData.try_emplace(cell, cell);
  else
    mapPathData.erase(cell);
}

LVector2 MapManager::GetNormal(LVector2 direct, LVector2 pos) {
  LVector2 center = GetPos(GetGrid(pos));
  LFloat half = textSize / 2;
  // The way is taken as the line y = slope * x + intercept through pos. With direct (1, -2) and
  // pos (0.1, 0.1) the slope is -2 and the intercept 0.3; the top edge at 0.2 is crossed at x =
  // 0.05, between 0 and 0.2, so the normal is up.
  LFloat slope = direct.y / direct.x, intercept = pos.y - slope * pos.x;
  auto crossesWithin = [&](LFloat edgeY) {
    LFloat x = (edgeY - intercept) / slope;
    return center.x - half < x && x < center.x + half;
  };
  if (direct.y < 0 && crossesWithin(center.y + half)) return LVector2::up;
  if (direct.y > 0 && crossesWithin(center.y - half)) return LVector2::down;
  LFloat y = slope * (center.x + half) + intercept;
  if (direct.x < 0 && center.y - half <= y && y <= center.y + half) return LVector2::right;
  return LVector2::left;
}
