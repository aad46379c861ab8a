// For benchmarks that time the pictures of the real game. Their wall times want a quiet machine: software OpenGL paints
// on all its cores.
#pragma once
#include <GLES2/gl2.h>

#include <string>

#include "bench/clocks.h"
#include "core/simulation/game_logic.h"
#include "engine/graphics/frame.h"
#include "tests/real_game.h"
#include "ui/windows/loading.h"

inline void PaintFrame() {
  DrawFrame();
  glFinish();
}

inline void WaitBehindCover(RealGame& game) {
  do game.Picture(), PaintFrame();
  while (GameLogic::isPause || Loading::Instance->node->IsActive());
}

// Milliseconds.
struct Spent {
  double wall = 0, own = 0, allThreads = 0;

  static Spent SoFar() { return {WallMilliseconds(), ThreadMilliseconds(), ProcessMilliseconds()}; }
  Spent Since() const {
    Spent now = SoFar();
    return {now.wall - wall, now.own - own, now.allThreads - allThreads};
  }
};

// The greatest of some values, and where it was met.
struct Record {
  double value = 0;
  std::string place;

  void Note(double other, const std::string& where) {
    if (other > value) value = other, place = where;
  }
};
