// A player's hero.
#pragma once
#include "actors/actor_base.h"

class ActorPlayer : public ActorBase {
 public:
  using ActorBase::ActorBase;

  bool isGhost = false;
  Ptr<SkillData> avatarSkillData;  // a ghost's attack
};
