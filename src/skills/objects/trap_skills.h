// What the traps of a room release. It has no caster, and hurts everybody.
#pragma once
#include "skills/skill_sub_base.h"

class TrapSkill : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void SetData(Ptr<SkillData> skillData, LVector2 direct, Ptr<BaseObject> trap, LVector2 originPos);

 protected:
  void HurtWithoutCaster(Ptr<ActorBase> actor, LVector2 push) const;

  Ptr<BaseObject> trap;
  LVector2 attackDirect;

 private:
  using SkillSubBase::SetData;
};

// One blade of a turning jet, a cone of SkillValue2 thousandths of a degree. Obstacles shield from it. Its trap ends
// it.
class RotateBlow : public TrapSkill {
 public:
  using TrapSkill::TrapSkill;
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void OnRemoved() override;

 private:
  void Start() override;
  LFloat Opening() const { return Milli(skillData->SkillValue2); }
  void DoDamage() const;

  LFloat moveAngle;
  Handle<Node> mainEffect;
  SkillSound sound;
};

// A beam that warns, grows, and ends at the first thing in its way.
class TrapSkillLine : public TrapSkill {
 public:
  using TrapSkill::TrapSkill;
  void UpdateLogic() override;
  virtual void UpdateEffect();
  virtual void DoDamage(Ptr<ActorBase> actor, LVector2) { HurtWithoutCaster(actor, attackDirect.Normalized()); }

 private:
  void Start() override;
  void Fire();

  LFloat currBeamLength;
  Handle<Node> hitEffect, lineRenderer;
  bool isReady = false;
};
