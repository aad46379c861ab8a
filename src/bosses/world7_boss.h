// The boss of the seventh world.
#pragma once
#include "monsters/actor_monster.h"

class World7Boss : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;

  bool hasEatScrificeBall = false;
  List<Ptr<BaseObject>> w7BossStones;  // his rocks that fall or lie
};
