// Beams and tails.
#pragma once
#include <deque>

#include "engine/graphics/sprite_renderer.h"

// A line through points of the world; the node's own place does not matter.
class LineRenderer : public Drawable {
 public:
  const Sprite* sprite = nullptr;
  Color color;
  float width = 0.1f;
  float period = 10;  // length that the picture covers before it repeats
  float scroll = 1;   // pictures that pass in a second, towards the end
  bool glow = false;

  void SetPoint(size_t index, Vec2 at);
  std::vector<Vec2> points;

  void SetColor(Color value) override { color = value; }
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  FIELDS(sprite, color, width, period, scroll, glow, layer, order)
};

// The way that the node has come, fading behind it.
class TrailRenderer : public Drawable {
 public:
  const Sprite* sprite = nullptr;
  float seconds = 0.4f;  // until a point of the way is forgotten
  float width = 0.1f, endWidth = 0;
  Color color, endColor{1, 1, 1, 0};
  bool glow = false;
  bool emitting = true;

  void OnShown() override { way.clear(); }
  void LateUpdate() override;
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

  FIELDS(sprite, seconds, width, endWidth, color, endColor, glow, emitting, layer, order)

 private:
  struct Step {
    Vec2 at;
    double time;
  };
  std::deque<Step> way;  // newest first
};
