// Rules of a battle that belong to no single actor.
#pragma once
#include "core/containers.h"

struct BattleUtil {
  // The worlds of a new run, one for each level but the last: world 1, then others by chance.
  static List<uint32_t> GetRandWorlds();
};
