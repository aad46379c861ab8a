/*
 * Looks up free cells near a position, and the normal for a bounce, in the table that belongs to
 * Path. Both turn positions into whole cells first and read the table through CanPathByGrid.
 */
#include "map/grid/path.h"

#include "core/math/lmath.h"
#include "core/simulation/draws.h"

bool Path::CanPath(LVector2 pos) {
  LVector2Int cell = ToLVector2Int(GetGrid(pos));
  return CanPathByGrid(cell.x, cell.y);
}

LVector2 Path::FindPosByRange(LVector2 pos, LFloat range) {
  // The fraction is cut off: a range of 0.5 gives 2 cells, a square of 5 by 5.
  int cells = (range / gridSize).ToInt();
  LVector2Int center = ToLVector2Int(GetGrid(pos));
  List<LVector2Int> free;
  for (int i = -cells; i <= cells; i++)
    for (int j = -cells; j <= cells; j++)
      if (CanPathByGrid(center.x + i, center.y + j)) free.Add({center.x + i, center.y + j});
  if (free.IsEmpty()) return pos;
  LVector2Int chosen = AnyOf(free);
  return GetPos(chosen.x, chosen.y);
}

LVector2 Path::GetNormal(LVector2 direct, LVector2 pos, LVector2 wallPos) {
  LVector2 across = direct.x > 0 ? LVector2::left : LVector2::right;
  LVector2 along = direct.y > 0 ? LVector2::down : LVector2::up;
  if (direct.x == 0) return along;
  if (direct.y == 0) return across;

  // Where the wall goes on beside its cell he met its flat side; at a free corner the greater distance decides.
  LVector2Int wall = ToLVector2Int(GetGrid(wallPos));
  // Both sides face the mover. For direct (1, 1) they are left and down; a blocked cell left of
  // the wall means he met its underside: down.
  int sideX = across.x.ToInt(), sideY = along.y.ToInt();
  if (!CanPathByGrid(wall.x + sideX, wall.y)) return along;
  if (!CanPathByGrid(wall.x, wall.y + sideY)) return across;
  return LMath::Abs(wallPos.y - pos.y) >= LMath::Abs(wallPos.x - pos.x) ? along : across;
}
