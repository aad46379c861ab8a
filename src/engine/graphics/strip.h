// Ribbons: a picture laid along a line of points, repeated where the line is longer than it.
#pragma once
#include <span>

#include "engine/graphics/batcher.h"

struct StripPoint {
  Vec2 at;
  float width = 0;
  float along = 0;  // in lengths of the picture; never falls
  Color color;
};

// Without a sprite the ribbon is plain.
void DrawStrip(Batcher& batcher, std::span<const StripPoint> points, const Sprite* sprite, bool glow);
