// Gives a still picture life without key frames: it pops up, breathes, sways, turns, and goes again.
#pragma once
#include "engine/prefab.h"

class Motion : public Component {
 public:
  float delay = 0;              // seconds until it comes
  float grow = 0.15f;           // seconds until it has its full size, after going a little beyond
  float last = 0;               // seconds until it begins to go; 0: it stays
  float fade = 0.25f;           // seconds of going
  Vec2 start{0, 0}, end{1, 1};  // parts of its size when it comes, and when it is gone
  Vec2 breathe;                 // part of its size, times a second
  Vec2 flap;                    // part of its width, times a second: wings
  Vec2 bob;                     // units, times a second
  Vec2 drift;                   // units a second
  float spin = 0;               // degrees a second, clockwise

  void OnShown() override;
  void OnHidden() override { MoveAside({}); }
  void Update() override;

  FIELDS(delay, grow, last, fade, start, end, breathe, flap, bob, drift, spin)

 private:
  void MoveAside(Vec2 way);

  double time = 0;  // some stay for hours
  float turn = 0, alpha = 1;
  Vec3 scale;
  Vec2 aside;  // of its place, by bob and drift
  bool isStarted = false;
};
