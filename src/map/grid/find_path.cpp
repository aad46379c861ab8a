#include "core/math/lmath.h"
#include "map/grid/cell_table.h"
#include "map/grid/map_grid.h"
#include "map/grid/path.h"
#include "map/level/map_manager.h"

namespace {
constexpr int straightCost = 10, diagonalCost = 14;

int GetDistance(LVector2Int a, LVector2Int b) {
  int dx = std::abs(a.x - b.x), dy = std::abs(a.y - b.y);
  return diagonalCost * std::min(dx, dy) + straightCost * std::abs(dx - dy);
}

// A search from cell to cell. Which of several equal routes it finds is part of the battle: the order of the neighbours
// and the choice among the open cells decide it.
class PathSearch {
 public:
  PathSearch(LVector2Int start, LVector2Int end) : end(end) {
    nodes.clear();
    open.clear();
    Reach(start, -1, 0);
  }
  PathSearch(const PathSearch&) = delete;
  ~PathSearch() {
    for (const PathNode& node : nodes) places.Set(node.cell.x, node.cell.y, 0);
  }

  // Calls `expand` for each cell that it closes; that one calls Step for every cell next to it.
  template <class Expand>
  std::optional<List<LVector2>> Run(int maxClosed, Expand expand) {
    for (int closed = 1; !open.empty(); closed++) {
      current = CloseNext();
      if (nodes[current].cell == end) return Route();
      if (closed > maxClosed) break;
      expand(nodes[current].cell);
    }
    return {};
  }

  void Step(LVector2Int cell) {
    int cost = nodes[current].gValue + GetDistance(nodes[current].cell, cell);
    int known = places.Get(CellKey(cell.x, cell.y)) - 1;
    if (known < 0) return Reach(cell, current, cost);
    if (nodes[known].isClosed || cost >= nodes[known].gValue) return;
    nodes[known].gValue = cost;
    nodes[known].parent = current;
  }

 private:
  void Reach(LVector2Int cell, int parent, int cost) {
    open.push_back(int(nodes.size()));
    nodes.push_back({cell, parent, cost, GetDistance(cell, end)});
    places.Set(CellKey(cell.x, cell.y), int(nodes.size()));
  }

  // Not always the cell of the least cost: one that is cheaper but farther from the end is passed over.
  int CloseNext() {
    size_t best = 0;
    for (size_t i = 1; i < open.size(); i++) {
      const PathNode &node = nodes[open[i]], &chosen = nodes[open[best]];
      if (node.hValue < chosen.hValue && node.FValue() <= chosen.FValue()) best = i;
    }
    int index = open[best];
    open.erase(open.begin() + best);
    nodes[index].isClosed = true;
    return index;
  }

  List<LVector2> Route() const {
    std::vector<LVector2> route;
    for (int i = current; nodes[i].parent >= 0; i = nodes[i].parent)
      route.push_back(MapManager::GetPos(ToLVector2(nodes[i].cell)));
    return List<LVector2>(route.rbegin(), route.rend());
  }

  LVector2Int end;
  int current = 0;
  // Kept from search to search, so that none of them allocates.
  static inline std::vector<PathNode> nodes;
  static inline std::vector<int> open;
  static inline CellTable<int> places;  // by cell: the place in nodes, from 1
};
}  // namespace

std::optional<List<LVector2>> MapManager::FindPath(LVector2 startCell, LVector2 endCell) {
  constexpr int maxClosed = 27;
  LVector2Int start = ToLVector2Int(startCell), end = ToLVector2Int(endCell);
  if (!IsPath(startCell) || !IsPath(endCell)) return {};
  if (std::max(std::abs(start.x - end.x), std::abs(start.y - end.y)) > maxClosed) return {};

  PathSearch search(start, end);
  return search.Run(maxClosed, [&](LVector2Int cell) {
    auto [x, y] = cell;
    auto isFree = [&](int x, int y) { return mapPathData.Get(x, y); };
    bool left = isFree(x - 1, y), right = isFree(x + 1, y), down = isFree(x, y - 1), up = isFree(x, y + 1);
    if (left) search.Step({x - 1, y});
    if (right) search.Step({x + 1, y});
    if (down) search.Step({x, y - 1});
    if (up) search.Step({x, y + 1});
    // No route cuts a corner.
    if (left && up && isFree(x - 1, y + 1)) search.Step({x - 1, y + 1});
    if (left && down && isFree(x - 1, y - 1)) search.Step({x - 1, y - 1});
    if (right && up && isFree(x + 1, y + 1)) search.Step({x + 1, y + 1});
    if (right && down && isFree(x + 1, y - 1)) search.Step({x + 1, y - 1});
  });
}

std::optional<List<LVector2>> Path::FindPath(LVector2 posA, LVector2 posB) {
  if (!CanPath(posA) || !CanPath(posB)) return {};
  PathSearch search(ToLVector2Int(GetGrid(posA)), ToLVector2Int(GetGrid(posB)));
  return search.Run(INT_MAX, [&](LVector2Int cell) {
    for (LVector2Int direct : {LVector2Int::up, LVector2Int::right, LVector2Int::down, LVector2Int::left}) {
      LVector2Int next = cell + direct;
      if (CanPathByGrid(next.x, next.y)) search.Step(next);
    }
  });
}

LFloat Path::GetPathCost(int aX, int aY, int bX, int bY) { return GetDistance({aX, aY}, {bX, bY}); }

const PathNode* Path::FindNodeOnList(int gridX, int gridY, const std::vector<PathNode>& list) {
  auto found = std::find_if(list.rbegin(), list.rend(),
                            [&](const PathNode& node) { return node.cell == LVector2Int(gridX, gridY); });
  return found == list.rend() ? nullptr : &*found;
}
