// One cast of one skill, from the press to its end. The base aims, slows the caster down, sounds, and hands the caster
// back; what happens is the subclass's, and so is the end.
#pragma once
#include "core/services/animation_name.h"
#include "skills/skill_agent.h"

class SkillBase : public SkillAgent {
 public:
  using SkillAgent::SkillAgent;

  Ptr<ActorBase> target;
  LFloat destroyTime;  // at first the row's Duration
  bool isReady = false;
  bool isLoadAssetsComplete = false;
  LFloat lerpValue;       // the share of the old aim that a frame keeps
  LVector2 attackDirect;  // the aim; not normalised, its length may carry a distance
  LVector2 endDirect;     // the aim that is asked for
  LVector2 actorDirect;   // where the caster turns at the start

  virtual void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData);
  virtual void StartMagic() {}
  virtual void PlayAudio();
  virtual void UpdateAttackDirect() { attackDirect = endDirect + (attackDirect - endDirect) * lerpValue; }
  virtual void UpdateDirect(LVector2 direct) { endDirect = direct; }
  // The button is let go, or a new cast replaces this one, which lives on.
  virtual void CastOver();
  virtual void AutoLockTarget();
  virtual bool ActsAtRelease() const { return false; }  // a hero winds up until then
  // It carries, holds or changes him, so his death, a fall or a gate ends it.
  virtual bool IsUponCaster() const { return caster->actorData->isForbid.IsHeldBy(this); }

  void UpdateLogic() override;
  void RecordLastPos() override;
  void Kill() override;
  void OnRemoved() override;

 protected:
  void FindNearEnemy();  // within ShotRange; with nobody there the old target stays
  void FaceTowards(LVector2 direct) const;
  LVector2 Aim() const { return attackDirect.Normalized(); }
  LVector2 Muzzle(LFloat ahead = Milli(100)) const { return caster->attackPos() + Aim() * ahead; }

  // The caster can neither move nor act until FreeCaster. Any end of the skill lifts whatever hold it has on him.
  void HoldCaster();
  void FreeCaster();
  // A monster's two gestures: the first now, the second after ReadyTime. He acts EventTime after that.
  void Announce(const std::string& readyState, const std::string& attackState, std::function<void()> act);
  // The two that his row chooses.
  std::string ReadyPose() const { return AttackPose() + "_Ready"; }
  std::string AttackPose() const {
    const SkillLookVo* look = skillData->look;
    return look && !look->Pose.empty() ? look->Pose : AnimationName::Skill_Attack1;
  }
  void LogWrongSubType() const;
  // The skill is no longer his current one, and he may decide anew.
  void HandBack();

  virtual LFloat AimedRadius() const { return DamageRadius(); }  // that its mark shows
  void LoadAimEffect();
  void LoadPreEffect(LVector2 pos);
  void LoadCastEffect(LVector2 pos, LFloat destoryTime);  // 0: until the release
  void LoadMainEffect(LVector2 pos) { LoadView(skillData->MainEffect, pos); }
  void ShowCastEffect(LVector2 pos) const { ShowAlong(skillData->CastEffect, pos, attackDirect); }
  void PlaceAimEffect(float interpolation) const;

  SkillSound audioPlayer;
  LVector2 aimEffectPos, aimEffectLastPos, preEffectPos, preEffectLastPos;
  LVector3 aimEffectAngle, aimEffectLastAngle;
  Handle<Node> aimEffect, preEffect, castEffect, mainEffect;

 private:
  void SlowCasterDown() const;
  void WarnLocalPlayer() const;
};
