/*
 * Finds the octagon around a picture's shown texels, and the largest copy of it about the middle
 * that holds none. Outline::Of needs two passes, because the hole is measured against the finished
 * cuts. A picture that shows nothing keeps the starting values: cuts of a half and a hollow of 1.
 */
#include "engine/graphics/outline.h"

#include "engine/graphics/pixels.h"

namespace {
// Each texel that shows, as the way from the picture's middle.
template <class Visit>
void ForShownTexels(const Pixels& picture, Visit visit) {
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x)
      if (picture.At(x, y))
        visit(Vec2{(float(x) + 0.5f) / float(picture.width) - 0.5f, 0.5f - (float(y) + 0.5f) / float(picture.height)});
}

// How far it lies towards each corner, where this is 1.
std::array<float, 4> TowardsCorners(Vec2 way) { return {-way.x - way.y, way.x - way.y, way.x + way.y, -way.x + way.y}; }
}  // namespace

Outline Outline::Of(const Pixels& picture) {
  float reach = 1 / float(picture.width) + 1 / float(picture.height);  // smoothing spreads a texel so far
  Outline outline{{0.5f, 0.5f, 0.5f, 0.5f}, 1};
  ForShownTexels(picture, [&](Vec2 way) {
    auto towards = TowardsCorners(way);
    // The corner itself measures 1 and the middle 0, so a texel at 0.7 with a reach of 0.1 allows
    // a cut of 0.2 at most.
    for (size_t i = 0; i < 4; ++i) outline.cuts[i] = std::clamp(1 - towards[i] - reach, 0.f, outline.cuts[i]);
  });
  ForShownTexels(picture, [&](Vec2 way) {
    auto towards = TowardsCorners(way);
    // A side lies 0.5 from the middle, hence the doubling. A texel near the middle gives less than
    // 0, which the clamp turns into no hole.
    float share = 2 * (std::max(std::abs(way.x), std::abs(way.y)) - reach);
    for (size_t i = 0; i < 4; ++i) share = std::max(share, (towards[i] - reach) / (1 - outline.cuts[i]));
    outline.hollow = std::clamp(share, 0.f, outline.hollow);
  });
  return outline;
}

std::array<Vec2, 8> Outline::Corners(float share) const {
  auto [a, b, c, d] = cuts;
  std::array<Vec2, 8> corners{{{0, a}, {a, 0}, {1 - b, 0}, {1, b}, {1, 1 - c}, {1 - c, 1}, {d, 1}, {0, 1 - d}}};
  constexpr Vec2 middle{0.5f, 0.5f};
  for (Vec2& corner : corners) corner = Between(middle, corner, share);
  return corners;
}

float Outline::Area() const {
  float area = 1;
  for (float cut : cuts) area -= cut * cut / 2;
  return area;
}
