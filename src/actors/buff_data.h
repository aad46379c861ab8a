// One buff on an actor.
#pragma once
#include "core/lvector.h"
#include "core/memory.h"
#include "data/buff_tables.h"

class ActorBase;

class BuffData {
 public:
  Ptr<const BuffVo> buffVo;
  Ptr<ActorBase> target, caster;
  LFloat cdTime;    // of the types that act at most once a period when struck
  LFloat lifeTime;  // left, in seconds
  LFloat damageTime;
  LFloat accessoryAddDamage;
  LVector2 rootLastPos;
  void ResetBuffDisplay() {}
};
struct BuffType { enum { AddReEnergyNum = 178 }; };
