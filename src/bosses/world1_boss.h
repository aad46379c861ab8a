// Old Grubmaw: he comes up with a blast, attacks once and dives. Who breaks his shield has him dazed for a while.
#pragma once
#include "monsters/actor_boss.h"
#include "monsters/skills/monster_skill.h"

enum class World1BossState { None, Birth, ReadyAttack, Attack1, Attack2 };  // None: his timers lead

// Skills: the usual one, one for when he is below half his health, the blast.
class World1Boss : public SteadfastBoss {
 public:
  using SteadfastBoss::SteadfastBoss;
  World1BossState bossState = World1BossState::None;

  void Init() override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  void Die() override;
  bool IsRaging() const override { return IsWounded() && !actorData->isImmune; }

 protected:
  void Decide() override;
  virtual bool IsWounded() const { return actorData->currHp < actorData->maxHp / 2; }
  virtual Ptr<SkillData> BlastRow() const { return actorData->skills[2]; }

 private:
  void Surface();
  void ChooseAttack();
  void Dive(const char* gesture);
  void MoveOn();
  void HpDizzy();
  void RandomPos();
  void DoDamage();
  void UpdateSpriteDir();
  void ShowMud(bool isShown);

  Handle<Node> mudRoll;
};

// Skills: the usual one, the blast.
class World1BossCut : public World1Boss {
 public:
  using World1Boss::World1Boss;

 protected:
  bool IsWounded() const override { return false; }
  Ptr<SkillData> BlastRow() const override { return actorData->skills[1]; }
};

// Four rushes from one of the room's monster cells to another, each with mud behind it and a blast at its end. A
// shield wall ends them.
class Skill_W1Boss_Bump : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void StartBump();
  void LayMud() const;
  void RunOver();
  void HitWall();
  void DiveAndBlast(Step next);

  int bumpCount = 3;       // still to follow this one
  bool runDamage = false;  // this one has ended
  bool runOver = false;    // a wall has ended them all
};
