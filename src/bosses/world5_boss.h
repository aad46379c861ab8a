// Ringmaster Quill bows until somebody speaks to him. Deep wounds give him a second wind.
#pragma once
#include "core/simulation/usable.h"
#include "monsters/actor_boss.h"

class World5Boss : public SteadfastBoss, public Usable {
 public:
  using SteadfastBoss::SteadfastBoss;
  enum class BossStatus { Npc, Boss_Stage1, Boss_Stage2 };
  BossStatus currStatus = BossStatus::Npc;

  void Init() override;
  void LoadAssetsComplete() override;
  void UpdateLogic() override;
  void Use(ActorBase& hero) override;
  bool ShrugsBlowsOff() const override { return currStatus == BossStatus::Npc; }
  bool FindSkill() override { return FindLastReadySkill(0); }
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  void DamageDie() override;
  void Die() override;
  void OnRemoved() override;
  bool IsRaging() const override { return currStatus == BossStatus::Boss_Stage2; }

 protected:
  void Decide() override;

 private:
  void OnTalkBoss();
  void OpenTheShow();

  Handle<Node> talkMark;  // over his hat, until somebody speaks to him
};
