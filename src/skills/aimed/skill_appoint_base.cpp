/*
 * Runs a skill that acts at a point, by two separate paths. A hero's StartMagic shows the marker,
 * UpdateLogic moves it with the aim, and CastOver fixes targetPoint and attacks. A monster waits
 * for ReadyTime, picks a random point and attacks half a second later, so CastOver stops early for
 * him.
 */
#include "skills/aimed/skill_appoint_base.h"

#include "map/grid/map_grid.h"

void Skill_Appoint_Base::StartMagic() {
  if (caster->isAI) {
    caster->PlayAnimation(AnimationName::Skill_Attack1_Ready);
    return DelayDo(skillData->ReadyTime, [this] { AIAttack(); });
  }
  LoadAimEffect();
  // Both positions start equal, or the first interpolated frame would blend from a stale position.
  aimEffectPos = aimEffectLastPos = AimedPoint(skillData->ShotRange);
  LoadPreEffect(caster->logicPosition);
}

void Skill_Appoint_Base::UpdateLogic() {
  SkillBaseUp::UpdateLogic();
  preEffectPos = caster->logicPosition;
  aimEffectPos = AimedPoint(skillData->ShotRange);
}

void Skill_Appoint_Base::UpdateRenderPosition(float interpolation) {
  SkillBaseUp::UpdateRenderPosition(interpolation);
  PlaceView(preEffect, preEffectLastPos, preEffectPos, interpolation);
  PlaceView(aimEffect, aimEffectLastPos, aimEffectPos, interpolation);
}

void Skill_Appoint_Base::CastOver() {
  SkillBaseUp::CastOver();
  if (caster->isAI) return;
  DestroyView(preEffect);
  targetPoint = AimedPoint(skillData->ShotRange);
  ExecuteAttack();
}

void Skill_Appoint_Base::AIAttack() {
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  targetPoint = RandomPoint(caster->logicPosition, ShotRadius());
  DelayDo(0.5_lf, [this] {
    ExecuteAttack();
    AIFinish();
  });
}

LVector2 Skill_Appoint_Base::RandomPoint(LVector2 around, LFloat range) const {
  return MapManager::FindPosByRange(around, range, around);
}
