// Monsters that are not always the same: they hide, hatch, rage or get up again.
#pragma once
#include "monsters/kinds/hunters.h"

// A turret. Nothing hurts it while it waits in the ground.
class MonsterBattery : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  void Init() override;
  void Decide() override;
  void SetImmune(bool bol) { actorData->isImmune.Set(bol, this); }

 private:
  void SetRise(bool bol);
  bool isRise = false;
};

// Unseen and unhurt until it strikes.
class MonsterShadowDemon : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void Decide() override;
  void Attack() override;

 private:
  void Hide();
  void SeekWay();
  LFloat hideTime, wayTime;
};

// An egg for ParameterValue ms.
class MonsterLittleStud : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void Init() override;
  void Decide() override;

 private:
  bool isEgg = false;
};

// Gets up once more, with the buffs of ParameterValue.
class MonsterBigYeti : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  void Decide() override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;

 private:
  void Collapse();
  void Relife();
  int reviveCount = 1;
  bool isReviving = false;
};

// Every quarter of its health that it loses sends it into a rage: it takes skill 1, which ends the rage, for skill 0.
class MonsterMadYeti : public MonsterCommon {
 public:
  using MonsterCommon::MonsterCommon;
  bool FindSkill() override { return SelectSkill(actorData->isAnger ? 1 : 0); }
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;

 private:
  uint32_t cumulationDamage = 0;
};
