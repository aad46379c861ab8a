// The loaded map: where the run stands, its rooms, and one level-wide grid of cells, each 0.2 units wide.
#pragma once
#include "core/containers.h"
#include "core/lvector.h"
#include "core/memory.h"
#include "map/level_state.h"
#include "map/map_resource_item.h"

class MapRoom;
class MapRoomDoor;

// A walkable cell.
struct AStarNode {
  explicit AStarNode(LVector2 cell);

  LVector2 mapGird;  // the cell
  LVector2 mapPos;   // its centre
  LFloat gValue, hValue;
  Ptr<AStarNode> parent;
  LFloat fValue() const { return gValue + hValue; }
};

struct CellHash {
  size_t operator()(LVector2 cell) const { return size_t(cell.x.ToLong() * 1'000'003 + cell.y.ToLong()); }
};

// Cells of one kind of ground. A cell may be in it several times; it stays until each has been removed.
class CellList {
 public:
  void Add(int key) { counts[key]++; }
  void Remove(int key) {
    auto found = counts.find(key);
    if (found != counts.end() && --found->second == 0) counts.erase(found);
  }
  bool Contains(int key) const { return counts.count(key) != 0; }
  void Clear() { counts.clear(); }

 private:
  std::unordered_map<int, int> counts;
};

class MapManager {
 public:
  static inline int HasCheckNewDay = 0;  // 1 while the home is loaded, 2 once it is shown
  static inline uint32_t currWorld = 1, currLevel = 1, currSubLevel = 1;
  static inline LevelType currLevelType = LevelType::None;
  static inline List<uint32_t> worlds;        // the run's world of each level
  static inline List<LevelType> levelTypes;   // what the run has played, oldest first
  static inline SceneType sceneType = SceneType::Login;
  static inline bool levelOver = false;
  static inline List<Ptr<MapRoom>> allRoomList;

  static constexpr LFloat textSize = 0.2_lf;
  static inline std::unordered_map<LVector2, AStarNode, CellHash> mapPathData;  // the walkable cells
  static inline OrderedMap<int, Ptr<MapResourceItem>> mapGird;                  // the floor tile of each cell, by key
  static inline CellList mapObstacles, mapWater, mapDeepWater, mapPoisonWater, mapLava, mapMud, mapHole;

  // Empties the loaded map.
  static void Clear();

  static constexpr int Key(LVector2 cell) { return cell.x.ToInt() * 1000 + cell.y.ToInt(); }
  static constexpr LVector2 GetGrid(LFloat x, LFloat y) { return {(x / textSize).ToInt(), (y / textSize).ToInt()}; }
  static constexpr LVector2 GetGrid(LVector2 pos) { return GetGrid(pos.x, pos.y); }
  static constexpr LVector2 GetPos(LVector2 cell) {
    return {(cell.x + LFloat::half) * textSize, (cell.y + LFloat::half) * textSize};
  }
  static void SetPathData(LVector2 cell, bool path);
  static void ClearPath() { mapPathData.clear(); }
  static bool CanPath(LVector2 pos) { return mapPathData.count(GetGrid(pos)) != 0; }
  // The outward normal of the cell edge through which a mover came to pos.
  static LVector2 GetNormal(LVector2 direct, LVector2 pos);
  // From the cell after the start to the end cell; none when there is no way or it is too long.
  static std::optional<List<LVector2>> FindPath(LVector2 startCell, LVector2 endCell);

 private:
  static void RemoveAllObjects();
};
