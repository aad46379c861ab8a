/*
 * Fits the smallest screen into the window with one scale for both axes.
 */
#include "engine/screen.h"

namespace Screen {
namespace {
Vec2 pixels = smallest;
}

Vec2 Pixels() { return pixels; }
// At least one pixel, so the scale is never zero.
void SetPixels(Vec2 value) { pixels = {std::max(value.x, 1.f), std::max(value.y, 1.f)}; }
// 2668 x 1000 pixels: min(2, 1.33), so Size() is 2001 x 750.
float PixelsPerUnit() { return std::min(pixels.x / smallest.x, pixels.y / smallest.y); }
Vec2 Size() { return pixels * (1 / PixelsPerUnit()); }

Affine ToPixels() {
  float scale = PixelsPerUnit();
  return {scale, 0, 0, scale, pixels.x / 2, pixels.y / 2};
}

Vec2 FromPixels(Vec2 pixel) { return Vec2{pixel.x - pixels.x / 2, pixels.y / 2 - pixel.y} * (1 / PixelsPerUnit()); }
}  // namespace Screen
