// One piece of a ground wave: it stands still and hurts whom it touches as it rises. Rows and rings of them make a
// wave.
#pragma once
#include "skills/skill_agent.h"

class Wave : public SkillAgent {
 public:
  using SkillAgent::SkillAgent;
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 pos, LVector2 direct,
               const std::string& mainEffect, const std::string& hitEffect);
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  // How far from its middle a hero is safe: touching his body is enough.
  static LFloat ReachOf(const SkillData& skill) { return Cells(skill.DamageRange) + 0.06_lf; }

  // One for a bomb or projectile; it wears the SubEffect.
  static Ptr<Wave> Raise(const SkillAgent& source, LVector2 pos, LVector2 direct);
  // Ring 1 now, and so many more in quick succession, on global timers.
  static void Spread(uint32_t moreRings, std::function<void(uint32_t ring)> raiseRing, uint32_t ring = 1);

 private:
  LVector2 direct;
  std::string hitEffect;
};
