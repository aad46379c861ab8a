// What lies on the map's cells, each 0.2 units wide, and where one can walk.
#pragma once
#include <optional>

#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/measures.h"
#include "core/simulation/memory.h"
#include "map/grid/cell_table.h"

struct MapResourceItem;

namespace MapManager {
// A cell is a vector of whole numbers; positions around (0, 0) up to one cell away on either side fall into cell 0.
constexpr LFloat textSize = cellSide;
constexpr int Key(LVector2 cell) { return CellKey(cell.x.ToInt(), cell.y.ToInt()); }
constexpr LVector2 GetGrid(LFloat x, LFloat y) { return {(x / textSize).ToInt(), (y / textSize).ToInt()}; }
constexpr LVector2 GetGrid(LVector2 pos) { return GetGrid(pos.x, pos.y); }
constexpr LVector2 GetPos(LVector2 cell) {
  return {(cell.x + LFloat::half) * textSize, (cell.y + LFloat::half) * textSize};
}

// What lies on each cell, by key.
inline auto& mapGird = PerMap<CellTable<Ptr<MapResourceItem>>>();  // the floor tile
inline auto& mapObstacles = PerMap<CellList>();
inline auto& mapWater = PerMap<CellList>();
inline auto& mapDeepWater = PerMap<CellList>();
inline auto& mapPoisonWater = PerMap<CellList>();
inline auto& mapLava = PerMap<CellList>();
inline auto& mapMud = PerMap<CellList>();
inline auto& mapHole = PerMap<CellList>();

inline auto& mapPathData = PerMap<CellTable<bool>>();  // the walkable cells
void SetPathData(LVector2 cell, bool path = true);
void ClearPath();
inline bool IsPath(LVector2 cell) { return mapPathData.Get(cell.x.ToInt(), cell.y.ToInt()); }
inline bool CanPath(LVector2 pos) { return IsPath(GetGrid(pos)); }
bool HasFloor(LVector2 pos);  // perhaps with something solid on it
bool IsHole(LVector2 pos);
bool CanStandHole(LVector2 pos);                                           // something carries him over the hole
inline bool CanWalk(LVector2 pos) { return CanPath(pos) || IsHole(pos); }  // onto a hole, and then he falls
inline bool OnWater(LVector2 cell) { return mapWater.Contains(Key(cell)); }
inline bool OnMud(LVector2 cell) { return mapMud.Contains(Key(cell)); }
inline bool OnLava(LVector2 cell) { return mapLava.Contains(Key(cell)); }
inline bool OnPoisonWater(LVector2 cell) { return mapPoisonWater.Contains(Key(cell)); }

// A random walkable position in the square of this half width. There may be none: whoever places something names the
// position that it takes then.
LVector2 FindPosByRange(LVector2 pos, LFloat maxRange, LVector2 otherwise = LVector2::zero);
// A random cell of that square, below its upper edges; after 100 misses one that can't be walked.
LVector2 FindGridByRange(LVector2 pos, int maxRange);
// The centre of a random walkable cell around pos, never of its own one; pos itself if there is none.
LVector2 FindDropPos(LVector2 pos, int range);
// A walkable position away from the target, beyond the distance; originPos if it is far enough or can't flee.
LVector2 FindEscapePos(LVector2 originPos, LVector2 targetPos, LFloat distance, LFloat range);
// The outward normal of the cell edge through which a mover came to pos.
LVector2 GetNormal(LVector2 direct, LVector2 pos);

// The centres from the cell after the start to the end cell. None when there is no way, or when it takes more than a
// short walk inside a room.
std::optional<List<LVector2>> FindPath(LVector2 startCell, LVector2 endCell);
}  // namespace MapManager
