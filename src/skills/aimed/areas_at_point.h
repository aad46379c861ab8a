// Skills that work on the place of their point themselves, until they end.
#pragma once
#include "skills/aimed/skill_appoint_base.h"
#include "skills/pull.h"

// From its action on it does its damage in every Interval.
class Skill_Appoint_Pulsing : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void UpdateLogic() override;

 protected:
  virtual void Move() {}  // in every frame, before the pulse
  virtual void DoDamage() = 0;
  void Settle();  // it moves to the point, is seen there, and begins
};

// A rain of its element.
class Skill_Appoint_RangeDamage : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;
  void OnRemoved() override;

 private:
  void DoDamage() override;

  Handle<Node> fireRian;
};

// It pulls by SkillValue1 thousandths of a unit a frame, and every hit heals the caster.
class Skill_Appoint_Gravity : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override { pull.Enter(caster, touched); }
  void ColliderExit(Ptr<Collider2DBase> touched) override { pull.Exit(touched); }

 private:
  void Move() override { pull.DrawTowards(targetPoint, Milli(skillData->SkillValue1)); }
  void DoDamage() override;

  Pull pull;
};

// After SkillValue4 milliseconds it holds those in it and whirls them inwards.
class Skill_Appoint_GravityVortex : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void Move() override;
  void DoDamage() override { StrikeAround(targetPoint, DamageRadius()); }

  Pull pull;
  List<LVector2> directs;  // where each of them came in
  LFloat angle;
};

// It freezes one enemy and feeds on him. Bosses, and those immune to the element SkillValue2, are only hit once.
class Skill_Appoint_IcePrison : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;
  void OnRemoved() override;

 private:
  void DoDamage() override;

  Ptr<ActorBase> targetBase;
};

// All under it get its buffs; lightning strikes where one of them stood SkillValue2 milliseconds before.
class Skill_Appoint_ThunderStorm : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override { Settle(); }

 private:
  void DoDamage() override;
  void DoDamage(LVector2 pos) const;
  LFloat BoltRadius() const { return MilliCells(skillData->SkillValue3); }
};

class Skill_Appoint_Explosion : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void ExecuteAttack() override;

 protected:
  void DamageTarget() const { StrikeAround(targetPoint, DamageRadius()); }
};

// A slam, for which the caster stands still a moment.
class Skill_Appoint_HitGround : public Skill_Appoint_Explosion {
 public:
  using Skill_Appoint_Explosion::Skill_Appoint_Explosion;
  void StartMagic() override;
  void ExecuteAttack() override;
};
