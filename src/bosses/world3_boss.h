// The Prism Regent goes through a fixed round: an opener, four strikes out of thin air, a rest. Below half his health
// he holds an element in his kernel: then only the kernel can be hurt, and only while he rests.
#pragma once
#include "core/simulation/lifetimes.h"
#include "monsters/actor_boss.h"

enum class World3BossState { None, Stage1, Stage2 };
// clang-format off
enum class World3BossStateSkill {
  None, Skill0, Skill0Next, SkillReady4,
  Skill4_1, Skill4_1_Next, Skill4_2, Skill4_2_Next, Skill4_3, Skill4_3_Next, Skill4_4, Skill4_4_Next
};
// clang-format on

// Skills: the opener, the first three strikes, the last strike. His orbs are the actor after him in the table.
class World3Boss : public SteadfastBoss {
 public:
  using SteadfastBoss::SteadfastBoss;
  int bossElementId = 0;  // 0: none
  int kernelHp = 0;
  World3BossState world3BossState = World3BossState::None;
  World3BossStateSkill world3BossStateSkill = World3BossStateSkill::None;

  void Init() override;
  void LoadAssetsComplete() override;
  void UpdateLogic() override;
  void ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) override;
  void Die() override;

  bool HoldsElement() const { return bossElementId != 0; }

 protected:
  virtual bool HasKernel() const { return true; }
  virtual const char* RestKey() const;

 private:
  void Roar(World3BossState stage);
  void Absorb();
  void ShowGainElement();
  void Step();
  void RestAfterOpener();
  void BossDisappear();
  void BossTurnOver();
  void SetKernelHp(int left);  // his shield bar shows it
  void BossBreak();
  void Capture();

  void UpdateBombClock();
  void PlaneBomb();
  void CreateBomb(int gridX, int gridY);

  void ShowKernel(bool isShown);
  void ShowImmune(bool isShown);
  LFloat Pause() const { return LFloat::Thousandths(actorData->cfgVo->AttackInterval); }

  LFloat delayTime;           // until then he takes no step
  LFloat planeTime;           // of the next orbs
  bool canPlaneBomb = false;  // they are due
  bool hasPlaneBomb = false;  // and on their way
  Handle<Node> bossKernel, elementEffect, bossImmuneEffect;
};

class World3BossCut : public World3Boss {
 public:
  using World3Boss::World3Boss;

 protected:
  bool HasKernel() const override { return false; }
  const char* RestKey() const override;
  bool LeavesGoods() const override { return false; }
};

// An orb. All its life is its one skill, the fuse.
class World3BossBomb : public ActorMonster {
 public:
  using ActorMonster::ActorMonster;
  static inline auto& element = PerMap<int>(1);  // for the eye: what the Regent took last

  void LoadAssetsComplete() override;
  void UpdateLogic() override;
};
