// A rock that a skill lets fall on a cell, where it explodes later.
#pragma once
#include "actors/body/actor_base.h"

class DropExplosiveStone : public BaseObject {
 public:
  using BaseObject::BaseObject;
  static inline List<LVector2> dropStones;  // cells that one is falling or lying on
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 posGrid) { Kill(); }
};
