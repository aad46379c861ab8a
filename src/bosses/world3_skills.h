// The skills of the Prism Regent and his orbs.
#pragma once
#include "monsters/skills/monster_skill.h"

// He whirls from wall to wall. At every turn the element that he holds sends out shots of its own.
class Skill_W3Boss_Wind : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;

 private:
  void ExecuteAttack();
  void TracePath();
  void PlanSpeed();
  void CastElement() const;

  List<LVector2> pathList;  // the turning points ahead, the next one first
  LFloat speed;             // half of the way of a logic frame
  bool readyAttack = false;
};

// He appears beside the nearest enemy, and strikes a cone a second later.
class Skill_W3Boss_Attack1 : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override { Ambush(AnimationName::Attack1Ready, AnimationName::Attack1); }

 protected:
  void Ambush(const char* readyState, const char* attackState);
  virtual void ShowBlow() const { ShowAlong(skillData->MainEffect, caster->logicPosition, attackDirect); }

 private:
  void ExecuteAttack();
};

class Skill_W3Boss_Attack2 : public Skill_W3Boss_Attack1 {
 public:
  using Skill_W3Boss_Attack1::Skill_W3Boss_Attack1;
  void StartMagic() override { Ambush(AnimationName::Attack2Ready, AnimationName::Attack2); }

 protected:
  void ShowBlow() const override { ShowEffect(caster->logicPosition, skillData->MainEffect); }
};

// An orb's fuse. However it ends, the orb bursts: that heals a master who holds an element, and hurts one who doesn't.
class Skill_W3Boss_Bomb : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void Kill() override;

 private:
  void DoDamage();
};

// A fan of shots, always an odd number.
class Skill_W3Boss_Cast : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
};
