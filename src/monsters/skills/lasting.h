// Skills that stay where they were cast, also when their caster has died.
#pragma once
#include "monsters/skills/monster_skill.h"

// It shows its MainEffect for its Duration, and strikes all in DamageRange once in every Interval.
class LastingSkill : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;

 protected:
  virtual void Pulse() { StrikeArea(logicPosition); }
  void StrikeArea(LVector2 centre) const;  // without a push
  bool isActive = false;
};

using Skill_Immediate_HeavyRain = LastingSkill;
using Skill_Immediate_ElectricArea = LastingSkill;

// Strikes around the caster, wherever he goes.
class Skill_Immediate_Range_DOT : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void Pulse() override { StrikeArea(caster->logicPosition); }
};

// Heals by AddHp thousandths of the caster's health.
class Skill_Immediate_Range_Health : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void Pulse() override;
};

// A plant that shoots at the nearest enemy.
class Skill_Immediate_PlantShooter : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void StartMagic() override;
  void Pulse() override;
};

// Each pulse is SkillValue1 strikes at random places. A monster winds up first.
class Skill_Immediate_ThunderStorm : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void StartMagic() override;
  void Pulse() override;
};

// One strike, five seconds after the cast.
class Skill_Immediate_Meteo : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void StartMagic() override;
};

// Also slows by SkillValue1 thousandths whoever stands in it.
class Skill_Immediate_Dark : public LastingSkill {
 public:
  using LastingSkill::LastingSkill;
  void StartMagic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  Actors actorList;
};

// The same, and goes along with the caster.
class Skill_Immediate_DarkHalo : public Skill_Immediate_Dark {
 public:
  using Skill_Immediate_Dark::Skill_Immediate_Dark;
  void UpdateLogic() override;
};

// Holds its victims and draws them to its middle.
class Skill_Immediate_ItemGrivaty : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  Actors actors;
};

// Those near the caster have the row's buff, as long as he lives.
class Skill_Halo : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  Actors actorList;
};
