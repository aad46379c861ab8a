// Turns a skill record into a running skill.
#pragma once
#include "actors/body/actor_base.h"

struct SkillUtil {
  // An instant skill runs beside the caster's current one.
  static void UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData, bool instant) {}
  static void TriggerSkill(Ptr<ActorBase> caster, uint32_t skillId) {}
};
