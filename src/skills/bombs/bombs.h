// Things that lie until their fuse has burnt down. Nothing touches them, and they take no charge along.
#pragma once
#include "skills/skill_sub_base.h"

// Whatever kills it sets it off.
class Bomb : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void Kill() override;

 protected:
  void Start() override;
  virtual LFloat Fuse() const { return skillData->Duration; }
  virtual void DamageTarget();
};

// Its victims get the buff SkillValue1 first.
class BombTheBuff : public Bomb {
 public:
  using Bomb::Bomb;

 private:
  void DamageTarget() override;
};

// Its fuse is SkillValue1 milliseconds.
class LizardBoom : public Bomb {
 public:
  using Bomb::Bomb;

 private:
  LFloat Fuse() const override { return Milli(skillData->SkillValue1); }
};

// It also sends out a ring of SkillValue2 projectiles.
class BombSplit : public Bomb {
 public:
  using Bomb::Bomb;

 private:
  void Start() override;
  void DamageTarget() override;
};

// It throws SkillValue1 bombs up to SkillValue2 thousandths of a cell around; SkillValue3 is its own radius.
class BombJumpSplit : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;

 private:
  void Start() override;
  void Damage();
};

// After SkillValue1 milliseconds: SkillValue2 rays of SkillValue3 waves each, all at once.
class Bomb_Cross : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void Kill() override;

 private:
  void Start() override;
};

// An orb that drifts to a point near by, and bursts there.
class Burst : public Bomb {
 public:
  using Bomb::Bomb;

 private:
  void Start() override;
  void DamageTarget() override { StrikeAround(logicPosition, DamageRadius()); }
};
