/*
 * Joins single wall edges into outlines. AddEdge takes one edge after another and notes by index
 * which ends touch; PolygoniseEdges then walks along these links and uses each edge once. Edges
 * must not be moved or removed in between, or the indices would point to the wrong ones.
 */
#include "map/rooms/wall_outline.h"

#include "map/grid/map_grid.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
bool PointsMeet(Vec2 a, Vec2 b) { return std::abs(a.x - b.x) < 0.05f && std::abs(a.y - b.y) < 0.05f; }

// The tolerance grows with the numbers, to about 0.001 at 1000. For two zeros it would be 0 and
// the strict comparison would fail, hence the tiny lower limit.
bool SameNumber(float a, float b) {
  float tolerance = 1e-6f * std::max(std::abs(a), std::abs(b));
  return std::abs(a - b) < std::max(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}

bool OnOneLine(Vec2 a, Vec2 b, Vec2 c) {
  return (SameNumber(a.x, b.x) && SameNumber(b.x, c.x)) || (SameNumber(a.y, b.y) && SameNumber(b.y, c.y));
}

// Takes the edge out of its neighbours' lists but leaves its own, from which the walk still reads
// where to go. AddEdge links a pair at most once, so one erase is enough.
void RemoveEdgeConnections(std::vector<Collider2DEdge>& edges, int index) {
  for (auto* links : {&edges[index].p2Connections, &edges[index].p1Connections})
    for (auto [other, toP1] : *links) {
      auto& back = toP1 ? edges[other].p1Connections : edges[other].p2Connections;
      auto link = std::find_if(back.begin(), back.end(), [&](auto& each) { return each.index == index; });
      if (link != back.end()) back.erase(link);
    }
}
}  // namespace

void AddEdge(std::vector<Collider2DEdge>& edges, Vec2 p1, Vec2 p2) {
  Collider2DEdge added{p1, p2, {}, {}};
  int index = int(edges.size());
  for (int i = 0; i < index; i++) {
    Collider2DEdge& edge = edges[i];
    auto link = [&](auto& ofEdge, auto& ofAdded, bool toAddedP1, bool toEdgeP1) {
      ofEdge.push_back({index, toAddedP1});
      ofAdded.push_back({i, toEdgeP1});
    };
    if (PointsMeet(edge.p1, p1)) link(edge.p1Connections, added.p1Connections, true, true);
    else if (PointsMeet(edge.p1, p2)) link(edge.p1Connections, added.p2Connections, false, true);
    else if (PointsMeet(edge.p2, p1)) link(edge.p2Connections, added.p1Connections, true, false);
    else if (PointsMeet(edge.p2, p2)) link(edge.p2Connections, added.p2Connections, false, false);
  }
  edges.push_back(std::move(added));
}

void PolygoniseEdges(std::vector<std::vector<Vec2>>& polygons, std::vector<Collider2DEdge>& edges, int offsetX,
                     int offsetY) {
  auto output = [&](Vec2 point) {
    return (point + Vec2{float(offsetX), float(offsetY)}) * MapManager::textSize.ToFloat();
  };
  std::vector<bool> isUsed(edges.size());
  for (size_t start = 0; start < edges.size(); start++) {
    if (isUsed[start]) continue;
    std::vector<Vec2> points{output(edges[start].p1)};
    int current = int(start);
    bool leavesAtP2 = true;
    while (true) {
      isUsed[current] = true;
      RemoveEdgeConnections(edges, current);
      const Collider2DEdge& edge = edges[current];
      const auto& links = leavesAtP2 ? edge.p2Connections : edge.p1Connections;
      // The links back to the first edge went when the walk began, so the last edge finds none and
      // the first point isn't repeated: a square of four edges gives four points.
      if (links.empty()) break;
      auto [next, toP1] = links.front();
      Vec2 from = leavesAtP2 ? edge.p1 : edge.p2, corner = leavesAtP2 ? edge.p2 : edge.p1;
      if (!OnOneLine(from, corner, toP1 ? edges[next].p2 : edges[next].p1)) points.push_back(output(corner));
      current = next;
      leavesAtP2 = toP1;
    }
    polygons.push_back(std::move(points));
  }
}
