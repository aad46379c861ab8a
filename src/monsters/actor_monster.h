// Every monster and boss: a fighter that the simulation drives.
#pragma once
#include "actors/body/actor_base.h"

class ActorMonster : public ActorBase {
 public:
  using ActorBase::ActorBase;

  void Die() override;
};
