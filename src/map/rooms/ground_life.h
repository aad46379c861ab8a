// Glints on water, bubbles in poison and lava: what keeps the still tiles of a room alive. For the eye only.
#pragma once
#include "engine/graphics/sprite_renderer.h"

enum class MapEditorItemType;

class GroundLife : public Drawable {
 public:
  void Add(MapEditorItemType ground, Vec2 cellCenter);  // most kinds of ground have none
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

 private:
  struct Spot {
    Vec2 at;
    const Sprite* sprite;
    Color color;
    float seconds, phase;  // from one time to the next; where in that it begins, 0 to 1
  };
  std::vector<Spot> spots;
};
