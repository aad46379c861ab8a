// A picture to draw: a part of a texture. Sizes are in sprite pixels, whatever the texture's sharpness; in the world
// 100 of them make a unit.
#pragma once
#include <string>

#include "engine/geometry.h"
#include "engine/graphics/outline.h"
#include "engine/graphics/texture.h"

constexpr float worldUnitsPerPixel = 0.01f;

// Widths that keep their size when a picture is stretched in nine pieces.
struct Border {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool Any() const { return left != 0 || bottom != 0 || right != 0 || top != 0; }
};

struct Sprite {
  std::string name;
  const Texture* texture = nullptr;
  Rect uv{0, 1, 1, -1};    // of the drawn part: its lower left corner and size, as shares of the texture
  Vec2 size;               // of the whole picture
  Rect drawn;              // what is left of it when empty edges are cut off, from the lower left corner
  Vec2 pivot{0.5f, 0.5f};  // share of the size
  Border border;
  Outline outline;  // within the drawn part

  // Where the whole picture lies around its pivot.
  Rect Local(float unit = worldUnitsPerPixel) const {
    return {-pivot.x * size.x * unit, -pivot.y * size.y * unit, size.x * unit, size.y * unit};
  }
};

// A sprite of a texture's rectangle, counted in texels from the upper left corner.
inline Sprite SpriteOf(const Texture& texture, int x, int y, int width, int height, float texelsPerPixel = 1) {
  float w = float(texture.Width()), h = float(texture.Height());
  Vec2 size{float(width) / texelsPerPixel, float(height) / texelsPerPixel};
  return {.texture = &texture,
          .uv = {float(x) / w, float(y + height) / h, float(width) / w, -float(height) / h},
          .size = size,
          .drawn = {0, 0, size.x, size.y}};
}
inline Sprite SpriteOf(const Texture& texture) { return SpriteOf(texture, 0, 0, texture.Width(), texture.Height()); }
