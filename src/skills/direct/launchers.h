// Skills that shoot. They work out from where and whither; the row's SkillSubType says what flies.
#pragma once
#include "skills/skill_inputs.h"

// Charged: a fan of projectiles, Angle degrees apart.
class Skill_Cast_Capacity : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void PlayAudio() override {}  // it sounds at the shot
  void CastOver() override;
  void AutoLockTarget() override;
  void ExecuteAttack() override;

 protected:
  uint32_t BallCount() const { return skillData->SkillValue1; }
  void ShowFlash() const { ShowCastEffect(Muzzle(0.04_lf)); }
  void ShootAlong(LVector2 direct) const;
  void ShootFan() const;
};

// Each of them strays by up to half of Angle.
class Skill_Cast_Capacity_Angle : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void ExecuteAttack() override;
};

// They fly anywhere. A release fires two volleys.
class Skill_Cast_Random : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void CastOver() override;
  void ExecuteAttack() override;
};

// SkillValue2 fans, each aimed at the nearest enemy as he is seen from some point near the caster.
class Skill_Cast_RandomOriginPos : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void ExecuteAttack() override;
};

// Held: one shot in every Interval.
class Skill_Cast_Series : public SkillBasePress {
 public:
  using SkillBasePress::SkillBasePress;
  void StartMagic() override;
  void PlayAudio() override {}
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  virtual void ExecuteAttack();

 private:
  void Fire();
  void MarkLanding();
};
