// Charged skills that break loose where their caster stands.
#pragma once
#include "skills/skill_inputs.h"

class Skill_Explosion : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void StartMagic() override;
  void CastOver() override;
  void ExecuteAttack() override;

 protected:
  void DoDamage(LFloat radius) const { StrikeAround(logicPosition, radius, addPower); }
};

// Two more follow, an Interval apart, of SkillValue1 and SkillValue2 thousandths of a cell.
class Skill_Explosion_Mult : public Skill_Explosion {
 public:
  using Skill_Explosion::Skill_Explosion;
  void ExecuteAttack() override;
};

// SkillValue1 times it marks somebody, and strikes that place SkillValue4 milliseconds later. It lasts until then,
// whatever its Duration.
class Skill_ThunderStorm : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void CastOver() override;
  void DelayDestory() override {}
  void AIDoFinish() override {}
  void ExecuteAttack() override;

 private:
  void Damage(uint32_t count);
  void DoDamage(LVector2 pos) const;

  LVector2 targetPoint;
};
