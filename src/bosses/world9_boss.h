// King Tallow. When too much of him has melted he does nothing but cast himself anew.
#pragma once
#include "monsters/actor_boss.h"
#include "monsters/skills/monster_skill.h"

// His last skill is the only one below ParameterValue thousandths of his health, and never used above.
class World9Boss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;
  uint32_t addHpCount = 0;  // which of three buffs his healing brings; so far always the first

  void Init() override { Enter("CorpseKing"); }
  bool FindSkill() override;
  void DamageDie() override;
  bool IsRaging() const override { return !CurrHp(Milli(OwnParameter()), 1); }

 protected:
  void Decide() override;
};

// He heals SkillValue1 thousandths of his health. Until then the hot wax hurts all around.
class Skill_W9Boss_AddHp : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;

 private:
  void AIAttack();
};
