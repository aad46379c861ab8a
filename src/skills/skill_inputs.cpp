/*
 * Decides when a cast is killed. A tap compares the clock with destroyTime, a held cast also dies
 * in CastOver, and one that acts at the release sets a timer there. The charging kind turns the
 * time since pressTime into addPower; an AI caster has no button, so its gestures and its end run
 * on timers.
 */
#include "skills/skill_inputs.h"

#include "core/simulation/action_manager.h"

void SkillBaseDown::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_) {
  SkillBase::SetData(caster_, skillData_);
  // From here on a moment and no longer a span: pressed at 10 with a Duration of 3, it is killed
  // in the first step after 13.
  destroyTime = Now() + skillData->Duration;
}

void SkillBaseDown::UpdateLogic() {
  SkillBase::UpdateLogic();
  if (destroyTime < Now()) Kill();
}

void SkillBasePress::CastOver() {
  SkillBase::CastOver();
  Kill();
}

void SkillBaseUp::CastOver() {
  SkillBase::CastOver();
  DelayDestory();
}

void SkillBaseUp::DelayDestory() {
  DelayDo(destroyTime, [this] { Kill(); });
}

void SkillBaseUp::ReleaseByAI() {
  if (isRemove) return;
  HandBack();
  // Named by its class, so that no subclass's override of CastOver runs here.
  SkillBaseUp::CastOver();
}

void SkillBaseCapacity::StartMagic() {
  pressTime = Now();
  if (caster->isAI) {
    if (caster->actorData->isDead) return Kill();
    WindUp();
  } else {
    capacityEffectPos = capacityEffectLastPos = logicPosition;
    LoadAssets("HeroCharge");
  }
  LoadAimEffect();
}

void SkillBaseCapacity::WindUp() {
  caster->PlayAnimation(ReadyPose());
  DelayDo(skillData->ReadyTime, [this] {
    caster->PlayAnimation(AttackPose());
    // On the global timer, since AIDoFinish below may kill the skill before EventTime is over.
    ActionManager::Instance().DelayDo(skillData->EventTime, [this] { ExecuteAttack(); });
    AIDoFinish();
  });
}

void SkillBaseCapacity::AIDoFinish() {
  constexpr uint32_t lingeringType = 27, lingeringActor = 1010;  // they hold their pose for a while
  const ActorVo& row = *caster->actorData->cfgVo;
  if (row.MonsterType != lingeringType && row.Id != lingeringActor) return Kill();
  DelayDo(row.MonsterType == lingeringType ? 2 : skillData->Duration, [this] {
    Kill();
    caster->PlayAnimation(AnimationName::Idle);
  });
}

void SkillBaseCapacity::UpdateLogic() {
  SkillBaseUp::UpdateLogic();
  capacityEffectPos = caster->logicPosition;
  if (caster->isAI || capacityFull || Now() - pressTime < ChargeTime()) return;
  capacityFull = true;
  LoadAssets("HeroFullCHarge");
}

void SkillBaseCapacity::CastOver() {
  SkillBaseUp::CastOver();
  // The skill lives on after the release; this keeps UpdateLogic from loading the full glow then.
  capacityFull = true;
  DestroyView(capacityEffect);
  // Let go after 0.5 seconds of a ChargeTime of 2, it is 0.25.
  addPower = Charge();
}

void SkillBaseCapacity::LoadAssets(const std::string& resName) {
  DestroyView(capacityEffect);
  capacityEffect = KeepEffect(resName, capacityEffectPos);
}

void SkillBaseCapacity::RecordLastPos() {
  SkillBaseUp::RecordLastPos();
  capacityEffectLastPos = capacityEffectPos;
}

void SkillBaseCapacity::UpdateRenderPosition(float interpolation) {
  SkillBaseUp::UpdateRenderPosition(interpolation);
  PlaceAimEffect(interpolation);
  PlaceView(capacityEffect, capacityEffectLastPos, capacityEffectPos, interpolation);
}
