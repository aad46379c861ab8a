// The outlines of groups of wall cells, for view-side ray casts. Points are in cells until they are chained.
#pragma once
#include <vector>

#include "engine/geometry.h"

struct Collider2DEdgeConnection {
  int index;  // of the other edge
  bool toP1;  // it touches with its p1, else with its p2
};

struct Collider2DEdge {
  Vec2 p1, p2;
  std::vector<Collider2DEdgeConnection> p1Connections, p2Connections;
};

// Links the new edge with all that it touches.
void AddEdge(std::vector<Collider2DEdge>& edges, Vec2 p1, Vec2 p2);

// Chains the edges into closed outlines in world units, without the points on straight runs. Uses up the links.
void PolygoniseEdges(std::vector<std::vector<Vec2>>& polygons, std::vector<Collider2DEdge>& edges, int offsetX,
                     int offsetY);
