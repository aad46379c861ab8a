/*
 * Searches the map's cells for a walk in the manner of A*. FindPath takes an open node, closes it
 * and updates its neighbours, setting parent links that RouteTo follows back from the end. The
 * nodes belong to mapPathData and keep their values between searches, so two searches must not
 * overlap.
 */
#include "map/map_manager.h"
#include "core/lmath.h"

namespace {
// Walks in a shared grid are short, so that no search can hold up a frame.
constexpr int maxClosedNodes = 27;
constexpr int straightCost = 10, diagonalCost = 14;

LFloat GetDistanceToPos(const AStarNode& start, const AStarNode& end) {
  // 3 across and 1 up costs 1 * 14 + 2 * 10 = 34.
  LFloat dx = LMath::Abs(start.mapGird.x - end.mapGird.x), dy = LMath::Abs(start.mapGird.y - end.mapGird.y);
  return LMath::Min(dx, dy) * diagonalCost + LMath::Abs(dx - dy) * straightCost;
}

AStarNode* NodeAt(LVector2 cell) {
  auto found = MapManager::mapPathData.find(cell);
  return found == MapManager::mapPathData.end() ? nullptr : &found->second;
}

// Neighbours that can be stepped to and are not closed yet. A diagonal step needs both cells beside it.
template <class Visit>
void ForOpenAroundNode(const AStarNode& node, const List<AStarNode*>& closed, Visit visit) {
  constexpr std::array<int, 2> order[8] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}};
  for (auto [dx, dy] : order) {
    AStarNode* neighbour = NodeAt(node.mapGird + LVector2(dx, dy));
    if (!neighbour || closed.Contains(neighbour)) continue;
    if (dx && dy && !(NodeAt(node.mapGird + LVector2(dx, 0)) && NodeAt(node.mapGird + LVector2(0, dy)))) continue;
    visit(*neighbour);
  }
}

List<LVector2> RouteTo(const AStarNode* end) {
  std::vector<LVector2> route;
  // The start has no parent and is left out, so a walk from a cell to itself is an empty list, not
  // a failed search.
  for (const AStarNode* node = end; node->parent; node = node->parent.get()) route.push_back(node->mapPos);
  return List<LVector2>(route.rbegin(), route.rend());
}
}  // namespace

std::optional<List<LVector2>> MapManager::FindPath(LVector2 startCell, LVector2 endCell) {
  AStarNode *start = NodeAt(startCell), *end = NodeAt(endCell);
  if (!start || !end) return {};
  // A parent left from an earlier search would lead RouteTo past the start.
  start->parent = nullptr;
  List<AStarNode*> open{start}, closed;
  while (!open.IsEmpty()) {
    AStarNode* current = open[0];
    // Of nodes with equal values the earlier one stays, so the order in which neighbours are
    // visited decides between them.
    for (AStarNode* node : open)
      if (node->fValue() <= current->fValue() && node->hValue < current->hValue) current = node;
    open.Remove(current);
    closed.Add(current);
    if (current == end) return RouteTo(end);
    // The end is tested first, so it may still be the 28th node closed; any other 28th node ends
    // the search.
    if (closed.Count() > maxClosedNodes) return {};
    ForOpenAroundNode(*current, closed, [&](AStarNode& node) {
      LFloat cost = current->gValue + GetDistanceToPos(*current, node);
      bool isOpen = open.Contains(&node);
      // The cost of a node that is not open may stem from an earlier search and must not be
      // compared.
      if (isOpen && cost >= node.gValue) return;
      node.gValue = cost;
      node.parent = current;
      node.hValue = GetDistanceToPos(node, *end);
      if (!isOpen) open.Add(&node);
    });
  }
  return {};
}
