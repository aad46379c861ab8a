// Mother Thornwick stands in a ring of wardens. Each of them takes something off every hit on her.
#pragma once
#include "monsters/actor_boss.h"

// Skills: three that answer a hit, two groups of three, and last the call for wardens.
class World8Boss : public ActorBoss {
 public:
  using ActorBoss::ActorBoss;
  using ActorBoss::ReduceHp;

  void Init() override;
  bool FindSkill() override;
  void ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  void DamageDie() override;
  bool IsRaging() const override;  // she answers every hit

  void DelayCallBone();  // her last warden is gone

 protected:
  void Decide() override;

 private:
  void CallBone();
  bool IsGroupReady(int first) const;

  Handle<Node> shieldFx;
};
