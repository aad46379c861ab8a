// Walks an actor along a path, one step a logic frame.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class ActorBase;

class Movement {
 public:
  explicit Movement(Ptr<ActorBase> actor) : actorBase(actor) {}

  bool arrive = true;  // follows no path
  LVector2 targetPos;
  List<LVector2> paths;  // what is left of it, the next point first
  Ptr<ActorBase> actorBase;

  void MoveTo(LVector2 pos);  // around walls; nothing changes when there is no way
  void FlyTo(LVector2 pos);   // straight, through everything
  void Stop();
  void UpdateLogic();
};
