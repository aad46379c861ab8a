// What a player does with the thing he stands at: picks it up, opens it, buys it, talks to it.
#pragma once
#include <cstdint>

#include "core/memory.h"

class ActorBase;

struct ProcessActionUtil {
  static void ProcessEvent(Ptr<ActorBase> actorBase) {}
  // His answer to the question which element he gives up for a new one.
  static void ReplaceElement(Ptr<ActorBase> actorBase, uint32_t replaceElement) {}
};
