// A sprite that stands in the world. Where its node has a size (in units), it fills that; a negative width runs the
// other way.
#pragma once
#include "engine/graphics/atlas.h"
#include "engine/graphics/world_camera.h"

class Mesh;

// The order of what stands among the figures: down the screen, 1000 steps a world unit.
inline int OrderAt(const Node& node, int offset) { return int(float(offset) - 1000 * node.WorldPosition().y); }

enum class SpriteMode : uint8_t { Simple, Sliced, Tiled };
bool ParseField(const std::string& text, SpriteMode& mode);

class SpriteRenderer : public Drawable {
 public:
  const Sprite* sprite = nullptr;
  Color color;
  SpriteMode mode = SpriteMode::Simple;
  bool isEnabled = true;
  bool grey = false;
  bool glow = false;  // adds its light to what is behind
  float flash = 0;    // 0 to 1: covered with flashColor, in its own shape
  Color flashColor;

  void SetColor(Color value) override { color = value; }
  Rect Bounds() const;  // around the node, unturned
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  FIELDS(sprite, color, mode, isEnabled, grey, glow, flash, flashColor, layer, order)
};

// Many quads in one piece: the tiles of a room.
class MeshRenderer : public Drawable {
 public:
  std::shared_ptr<const Mesh> mesh;
  const Texture* texture = nullptr;
  Color color;

  void SetColor(Color value) override { color = value; }
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  FIELDS(color, layer, order)
};
