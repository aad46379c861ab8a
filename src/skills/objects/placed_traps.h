// What is put down to wait for somebody, for Duration at most.
#pragma once
#include "skills/skill_sub_base.h"

// It catches the first victim with the skill's buffs.
class HuntingTrap : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 protected:
  void Start() override;
};

// The first victim hatches SkillValue2 of the actor SkillValue1.
class SpiderTrap : public HuntingTrap {
 public:
  using HuntingTrap::HuntingTrap;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
};

// They sprout for SkillValue2 milliseconds, and then sting whoever steps in.
class ThornsSeeds : public HuntingTrap {
 public:
  using HuntingTrap::HuntingTrap;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
};

// It cleanses friends.
class PureMachine : public HuntingTrap {
 public:
  using HuntingTrap::HuntingTrap;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
};

// It gives the skill's buffs to anybody.
class WaterMachine : public HuntingTrap {
 public:
  using HuntingTrap::HuntingTrap;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
};

// A plant that swallows SkillValue3 monsters, and digests each for SkillValue2 milliseconds.
class Snapper : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;

 private:
  void Start() override;
  void FindPrey();
  void ExecuteAttack();
  void Spit();
  void Rest();
  void Play(const std::string& state) const;

  bool isAttack = false;
  uint32_t maxKillCount = 0;
  LFloat findTime;
  Ptr<ActorBase> targetActorBase;
};
