// No content uses this yet.
// A cast of the second skill system. It stays with its caster from the press to the end of his gesture: it aims, waits
// for a tap, a hold or a charge, and releases the skill.
#pragma once
#include "core/simulation/base_object.h"
#include "skills/second/skill_util_new.h"

class SkillCastBase : public BaseObject {
 public:
  static constexpr int readying = 1, attacking = 2;

  SkillCastBase() : BaseObject(nullptr) {}

  Ptr<ActorBase> caster;
  Ptr<SkillData> skillData;
  LFloat moveSpeed;  // of the gesture
  int status = 0;
  LFloat destroyTime;  // 0: not known yet
  LFloat attackTime;   // when the charge began, then when a held skill attacks next
  bool forceOver = false;
  Ptr<ActorBase> target;  // locked at the start
  LVector2 direct;        // to a target: all the way
  Handle<Node> aimEffect;
  LVector2 aimEffectPos, aimEffectLastPos;
  LVector3 aimEffectAngle, aimEffectLastAngle;
  Handle<Node> chargeEffect;

  void UpdateLogic() override;
  void RecordLastPos() override;
  void UpdateRenderPosition(float interpolation) override;
  void Kill() override;
  void OnRemoved() override;

  virtual void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData);
  virtual void Attack();
  virtual void ReleaseSkill();
  virtual void SetDirect(LVector2 dir);  // the player aims by hand
  virtual void UpdateAimEffect();

  void ForceOver();        // the player lets go
  void UpdateAnimation();  // after the caster began or ceased to move

 protected:
  void ReleaseAt(LVector2 point);
  // Once for each delay of the skill, while the cast lasts.
  void ReleaseLater(std::function<LVector2()> point);

 private:
  void StartAttack();
  void AutoLockTarget();
  void LoadAimEffect();
  void PlayAnimation(const std::string& name, int speed);
  void DestroyGameOject();
};
