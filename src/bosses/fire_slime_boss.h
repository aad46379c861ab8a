// The Ladle plays a fixed order of skills, and another once he is angry. At the end of each round he stays still; who
// hurts him too much meanwhile gets his worst.
#pragma once
#include "monsters/actor_boss.h"
#include "monsters/skills/monster_skill.h"

enum class FireSlimeBossStatus { Stage1 = 1, Stage1ToStage2, Stage2, Stay1, Stay2, Stay3 };

class FireSlimeBoss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;
  FireSlimeBossStatus currStatus = FireSlimeBossStatus::Stage1;

  void Init() override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  bool IsRaging() const override { return isAngry; }

 protected:
  void Decide() override;

 private:
  using Order = std::array<int, 15>;  // positions among his skills

  bool IsWounded() const;
  void GetAngry();
  void Play(const Order& order);
  void BeginStay();
  void Bear();
  void BoilOver();
  void Show(FireSlimeBossStatus status, const char* gesture);

  size_t skillIndex = 0;
  bool isAngry = false;
  List<uint32_t> bearHpStatus;  // the damage that each look of a stay bears
  uint32_t maxBearHp = 0, curBearHp = 0;
};

// A leap of SkillValue1 ms onto the target, at most ShotRange along each axis. With the SkillSubType 2 the skill
// SkillValue2 follows the landing.
class Skill_FireSlimeBoss_Jump : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() override;

 private:
  void Fly();
  LVector2 FigureDownPos() const;
  void Land();
};
