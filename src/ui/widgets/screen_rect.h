// Where a node of the interface lies on the screen.
#pragma once
#include "engine/node.h"

inline Rect OnScreen(const Node& node) {
  Rect own = node.LocalRect();
  Vec2 corner = node.WorldPlace().Apply({own.x, own.y});
  return {corner.x, corner.y, own.width, own.height};
}

inline bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}
