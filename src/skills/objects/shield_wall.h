// Posts that nobody walks through.
#pragma once
#include "core/math/lvector.h"

struct ShieldWall {
  // Whether a point stands in a post, and the way out.
  static bool FixPos(LVector2 pos, LVector2& offset) { return false; }
};
