// Overseer Cinder keeps his distance, and is somewhere else every few seconds.
#pragma once
#include "monsters/actor_boss.h"

// Skills: one for whoever comes near, one that he adds when he is deeply wounded, and those that he always draws from.
class World7Boss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;

  bool hasEatScrificeBall = false;
  List<Ptr<BaseObject>> w7BossStones;  // his rocks that fall or lie

  void Init() override { Enter("7"); }
  bool FindSkill() override;
  void DamageDie() override;
  bool IsRaging() const override;

 protected:
  void Decide() override;

 private:
  void Teleport();
  bool NearEnemey();
  void AttackOrRetreat();

  LFloat transTime;
};
