// Tick and Tock. One who is struck down gets up again after a while; they die only when both lie down together.
#pragma once
#include "monsters/actor_boss.h"

// One twin's row is of the type Boss, the other's of the type Boss2.
class World6Boss : public SteadfastBoss {
 public:
  using SteadfastBoss::SteadfastBoss;
  Ptr<World6Boss> relationBoss;
  bool weak = false;  // lying down

  void Init() override;
  std::string BannerName() const override;
  bool FindSkill() override { return FindLastReadySkill(0); }
  void KillActor(Ptr<ActorBase> caster) override;
  void ReallyDie(Ptr<ActorBase> caster) { SteadfastBoss::KillActor(caster); }
  bool IsRaging() const override { return relationBoss && relationBoss->weak; }

 protected:
  void Decide() override;

 private:
  void FindAnotherBoss();
  void LieDown();
  void Relife();
};
