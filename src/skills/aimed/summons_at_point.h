// Skills that call up fighters, or sources of bullets.
#pragma once
#include "skills/aimed/areas_at_point.h"

// Pets of the actor SkillValue1, for SkillValue4 milliseconds. When he has SkillValue2, the oldest make room.
class Skill_Appoint_Call : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void StartMagic() override;
  void ExecuteAttack() override;

 private:
  uint32_t PetCount() const { return skillData->SkillValue3; }
  void AIFinish() override { Kill(); }
};

// Homing bullets leave the point.
class Skill_Appoint_CastBullet : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;

 private:
  void DoDamage() override;
};

// SkillValue1 sources up to SkillValue2 thousandths of a cell around the caster, which all fire the same way.
class Skill_Appoint_CastBulletSerious : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;

 private:
  void AIFinish() override {}  // a monster keeps them going, and does nothing else
  void DoDamage() override;

  List<LVector2> pos;
};
