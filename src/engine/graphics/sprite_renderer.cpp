/*
 * Turns the settings of a sprite or mesh component into calls on the batcher. Bounds gives the
 * rectangle to fill, the mode chooses how the picture is laid over it, and a flash follows as a
 * second drawing on top.
 */
#include "engine/graphics/sprite_renderer.h"

#include "engine/graphics/batcher.h"
#include "engine/words.h"

COMPONENT(SpriteRenderer, "sprite");
COMPONENT(MeshRenderer, "mesh");

bool ParseField(const std::string& text, SpriteMode& mode) {
  return ParseName(text, mode, {"simple", "sliced", "tiled"});
}

Rect SpriteRenderer::Bounds() const {
  if (node->Size() != Vec2{}) return node->LocalRect();
  return sprite ? sprite->Local() : Rect{};
}

void SpriteRenderer::Draw(Batcher& batcher, const Affine& world, float alpha) {
  if (!sprite || !isEnabled) return;
  Color shown{color.r, color.g, color.b, color.a * alpha};
  Shader shader = grey ? Shader::Grey : Shader::Colour;
  Rect rect = Bounds();
  Affine at = world;
  // A rectangle with x 2 and width -4 runs from 2 to -2. Mirrored by the matrix it becomes x -2
  // and width 4, which covers the same place with the picture reversed.
  if (rect.width < 0) {
    at = at * Affine{-1, 0, 0, 1, 0, 0};
    rect.x = -rect.x, rect.width = -rect.width;
  }
  if (mode == SpriteMode::Sliced) batcher.DrawSliced(at, rect, *sprite, worldUnitsPerPixel, shown, shader);
  else if (mode == SpriteMode::Tiled) batcher.DrawTiled(at, rect, *sprite, worldUnitsPerPixel, shown, shader);
  else batcher.Draw(at, rect, *sprite, shown, shader, glow);
  if (flash > 0)
    batcher.Draw(at, rect, *sprite, {flashColor.r, flashColor.g, flashColor.b, shown.a * flash}, Shader::Mask);
}

void MeshRenderer::Draw(Batcher& batcher, const Affine& world, float alpha) {
  if (mesh && texture) batcher.Draw(world, *mesh, *texture, {color.r, color.g, color.b, color.a * alpha});
}
