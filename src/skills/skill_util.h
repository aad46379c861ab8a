// Turns a skill record into a running skill, or into a projectile.
#pragma once
#include "actors/body/actor_base.h"

// The SkillSubTypes of launchers that the launchers themselves care about.
struct BallType {
  static constexpr uint32_t ElectricBall = 6, MarkedLob = 23, PondLob = 26, SteeredLob = 31;
};

// What a class of skills says of itself, beside its line in the table of classes.
struct SkillTraits {
  bool aims = false;           // at a target within ShotRange; without one it strikes where the caster happens to look
  bool launches = false;       // what flies goes by the row's SkillSubType
  bool isInstant = false;      // needs no release: an element button, a dress or an item may cast it
  bool showsDuration = false;  // over the hero's head, while he casts
  uint32_t kinds = 0;          // SkillSubTypes from 1 that do different things; with any other it does nothing
};

struct SkillUtil {
  // An instant skill runs beside the caster's current one; any other releases it. A row without a class does nothing.
  static constexpr bool instantly = true;
  static void UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData, bool instant = false);
  static void TriggerSkill(Ptr<ActorBase> caster, uint32_t skillId);
  static const SkillTraits* TraitsOf(const SkillVo& row);  // none for a row without a class
  static bool HasBall(uint32_t skillSubType);

  static void CastBall(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 pos, LVector2 direct, LFloat power);
};
