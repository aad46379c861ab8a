// The walkable cells once more, as the second scene-state system, patrols and the home's visitors see them: things of
// that system can block a cell here alone.
#pragma once
#include "core/simulation/lifetimes.h"
#include "map/grid/cell_table.h"
#include "map/grid/map_grid.h"

// A cell that a search has reached.
struct PathNode {
  LVector2Int cell;
  int parent;          // its place among the nodes; the start has none: -1
  int gValue, hValue;  // the cost of the way to it, and of the shortest one that may be left
  bool isClosed = false;
  int FValue() const { return gValue + hValue; }
};

class Path {
 public:
  static constexpr LFloat gridSize = MapManager::textSize;

  static LVector2 GetGrid(LVector2 pos) { return MapManager::GetGrid(pos); }
  static LVector2 GetPos(int x, int y) { return MapManager::GetPos({x, y}); }
  static void SetPath(int x, int y, bool isPath) { pathData.Set(x, y, isPath); }
  static bool CanPathByGrid(int x, int y) { return pathData.Get(x, y); }
  static bool CanPath(LVector2 pos);
  static void ClearPath() { pathData.Clear(); }

  // The centre of a random walkable cell within the range in world units, its own one too; pos if there is none.
  static LVector2 FindPosByRange(LVector2 pos, LFloat range);
  // The normal at which a mover at pos bounces off a wall at wallPos.
  static LVector2 GetNormal(LVector2 direct, LVector2 pos, LVector2 wallPos);
  // Between the cells of two positions, without diagonal steps, however long.
  static std::optional<List<LVector2>> FindPath(LVector2 posA, LVector2 posB);
  // Nothing calls these two yet. The cost is 10 for each straight step, 14 for each diagonal one.
  static LFloat GetPathCost(int aX, int aY, int bX, int bY);
  static const PathNode* FindNodeOnList(int gridX, int gridY, const std::vector<PathNode>& list);  // the last one

 private:
  static inline auto& pathData = PerMap<CellTable<bool>>();
};
