// What carried and found items do.
#pragma once
#include <cstdint>

#include "core/memory.h"

class ActorBase;

struct GameUtil {
  static void UseItem(Ptr<ActorBase> actorBase, uint32_t itemId) {}
};
