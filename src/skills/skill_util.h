// Turns a skill record into a running skill, or into a projectile.
#pragma once
#include "actors/body/actor_base.h"

// The SkillSubTypes of launchers that the launchers themselves care about.
struct BallType {
  static constexpr uint32_t ElectricBall = 6, MarkedLob = 23, PondLob = 26, SteeredLob = 31;
};

struct SkillUtil {
  // An instant skill runs beside the caster's current one; any other releases it. A row without a class does nothing.
  static void UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData, bool instant);
  static void TriggerSkill(Ptr<ActorBase> caster, uint32_t skillId);
  static bool HasClass(const SkillVo& row);

  static void CastBall(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 pos, LVector2 direct, LFloat power);
};
