// How long a cast lives, by the way its button is used.
#pragma once
#include "skills/skill_base.h"

// A tap: it runs for its Duration from the press.
class SkillBaseDown : public SkillBase {
 public:
  using SkillBase::SkillBase;
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData) override;
  void UpdateLogic() override;
};

// Held: it ends at the release, or after its Duration.
class SkillBasePress : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  LFloat pressTime = Now();
  void CastOver() override;
};

// It acts at the release, and ends its Duration later.
class SkillBaseUp : public SkillBase {
 public:
  using SkillBase::SkillBase;
  void CastOver() override;
  bool ActsAtRelease() const override { return true; }
  virtual void DelayDestory();

 protected:
  // A monster has no button: once he has acted he lets go as a hero would.
  void ReleaseByAI();
};

// Holding charges it, the release fires. Monsters fire on a global timer, mostly after the skill's end.
class SkillBaseCapacity : public SkillBaseUp {
 public:
  using SkillBaseUp::SkillBaseUp;

  LFloat addPower;  // the charge at the release, 0 to 1
  LFloat pressTime;
  bool capacityFull = false;

  void StartMagic() override;
  void UpdateLogic() override;
  void RecordLastPos() override;
  void UpdateRenderPosition(float interpolation) override;
  void CastOver() override;
  virtual void AIDoFinish();
  virtual void ExecuteAttack() {}

 protected:
  LFloat Charge() const { return LMath::Min(1, (Now() - pressTime) / ChargeTime()); }  // now
  void LoadAssets(const std::string& resName);                                         // the glow of the charge

  Handle<Node> capacityEffect;
  LVector2 capacityEffectPos, capacityEffectLastPos;

 private:
  LFloat ChargeTime() const { return skillData->ChargeTime * caster->actorData->accessoryCapacity; }
  void WindUp();
};
