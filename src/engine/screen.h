// The virtual screen that all interface rules count in: at least 1334 x 750 units, with its origin in the middle,
// whatever the window's shape. A wider window shows more to the sides, a taller one more above and below.
#pragma once
#include "engine/geometry.h"

namespace Screen {
constexpr Vec2 smallest{1334, 750};

Vec2 Size();    // of the virtual screen
Vec2 Pixels();  // of the window's surface
float PixelsPerUnit();
void SetPixels(Vec2 pixels);

Affine ToPixels();            // from units to pixels, counted from the window's lower left corner
Vec2 FromPixels(Vec2 pixel);  // counted from the upper left corner, as the platform does
}  // namespace Screen
