// Where in its rectangle a picture has anything to show: an octagon, perhaps with a hole. Large pictures are painted
// only there, which spares a ring two thirds of its area. All in shares of the rectangle, from its lower left corner.
#pragma once
#include <array>

#include "engine/geometry.h"

struct Pixels;

struct Outline {
  float cuts[4] = {0, 0, 0, 0};  // how far along both sides each corner is cut off, anticlockwise; a half at most
  float hollow = 0;              // the hole is the same octagon, shrunk to this share about the middle

  static Outline Of(const Pixels& picture);

  std::array<Vec2, 8> Corners(float share = 1) const;  // anticlockwise
  float Area() const;                                  // with the hole filled
};
