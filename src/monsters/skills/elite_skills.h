// The tricks of elites and mini-bosses.
#pragma once
#include "monsters/skills/monster_skill.h"

// Sword or gun: marks the ground under an enemy. Who stays there for SkillValue2 ms is slashed; who leaves draws the
// skill SkillValue1.
class Skill_Appoint_Change : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderExit(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 private:
  void SwordAttack();
  void SwordDamage();
  void GunAttack(Ptr<ActorBase> unit);

  std::unordered_map<Ptr<ActorBase>, Handle<Node>> playersDangerFx;
  bool hasSlash = false;
};

// From ReadyTime to Duration the caster stands still, and nothing hurts him.
class Skill_Immune : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void OnRemoved() override;
};

// A scattered volley of SkillValue1 shots. However it ends, the caster turns up elsewhere in his room.
class Cast_Line_ShadowFire : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void Kill() override;

 private:
  void Attack();
  void ExecuteAttack(uint32_t bulletNum);
};

// The caster stuns a friend and glides into him. If the row's buff takes, he waits there, off the field.
class Skill_Spirit_Possession : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void AutoLockTarget() override;
  void OnRemoved() override;

 private:
  void Attack();
  void Enter();
};

// Opens an abyss under somebody within ShotRange.
class Skill_Appoint_Abyss : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
};

// However it ends, the caster's chickens go on in their second stage.
class Skill_Cucco_Command : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void Kill() override;
};

// Fetches the farthest victim to the caster and strikes him. Without one the caster blinks aside.
class Skill_Trans : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void Reappear(Ptr<ActorBase> actor);
};
