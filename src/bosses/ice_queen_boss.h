// Icewick keeps her distance behind her helpers, while ice falls all the time.
#pragma once
#include "monsters/actor_boss.h"
#include "monsters/skills/monster_skill.h"

// Skills: her call, the falling ice's row, one that she never uses, and her attacks.
class IceQueenBoss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;

  void Init() override { Enter("IceQueen"); }
  void UpdateLogic() override;
  bool FindSkill() override { return FindLastReadySkill(3); }
  void DamageDie() override;

 private:
  void Fight();

  LFloat dropIceTime;
};

// A bomb under the target's feet; she pours until it bursts.
class Skill_IceQueen_DelayBomb : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
};

// It strikes every enemy of the room who is not in cover. While she gets ready, her cold light falls on each, or ends
// at what hides him. The skill SkillValue1 follows.
class Skill_IceQueen_Ice : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateRenderPosition(float interpolation) override;

 private:
  void Attack();

  std::vector<Handle<Node>> looks;
};
