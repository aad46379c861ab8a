/*
 * Runs the attacks that a room's traps release. SetData binds one to its trap and passes no
 * caster, so damage goes out through HurtWithoutCaster with the bare numbers of the skill. The
 * turning jet recomputes its direction and position in each logic frame and hurts whoever passes
 * its tests when a pulse is due. The beam first shows a warning, and its logic frames do nothing
 * more until the delayed Fire has created the views that they draw.
 */
#include "skills/objects/trap_skills.h"

#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/contacts/ephysics2d.h"

void TrapSkill::SetData(Ptr<SkillData> skillData_, LVector2 direct_, Ptr<BaseObject> trap_, LVector2 originPos_) {
  trap = trap_;
  // The trap stands in for the missing caster as the source of the room, and the fields are filled
  // before the base is set up because both Start methods work from them.
  mapRoom = trap->mapRoom;
  attackDirect = direct_;
  SkillSubBase::SetData(nullptr, skillData_, originPos_, direct_, 0);
}

void TrapSkill::HurtWithoutCaster(Ptr<ActorBase> actor, LVector2 push) const {
  // The first argument is the attacker, here nobody.
  actor->ReduceHp(nullptr, skillData->BaseDamage, skillData->MianElement, push, 0, skillData->Buff,
                  skillData->BuffFigure);
}

void RotateBlow::Start() {
  lastEulerAngles = logicEulerAngles = AnglesAlong(direct);
  mainEffect = CreateEffect(skillData->MainEffect, trap->logicPosition + direct.Normalized() * 0.04_lf);
  TurnView(mainEffect, lastEulerAngles, logicEulerAngles, 1);
  TurnParticles(mainEffect, direct);
  sound.Start(trap->logicPosition, skillData->MusicStart, skillData->MusicLoop);
}

void RotateBlow::UpdateLogic() {
  UpdateAction();
  // Turned afresh from the fixed start direction by the whole angle so far, so rounding does not
  // pile up in the vector. A BulletSpeed of 3 adds 6 to the angle in each logic frame.
  attackDirect = Turned(direct, moveAngle);
  moveAngle += skillData->BulletSpeed * 2;
  TouchGroundInSight(logicPosition, attackDirect, Opening());
  logicEulerAngles = AnglesAlong(attackDirect);
  // The jet starts 0.15 in front of the trap, and follows the trap if that moves.
  logicPosition = trap->logicPosition + attackDirect.Normalized() * 0.15_lf;
  if (IsPulseDue()) DoDamage();
}

void RotateBlow::DoDamage() const {
  for (Ptr<ActorBase> actor : Backwards(BattleUtil::GetAllUnits(mapRoom, logicPosition))) {
    LVector2 way = actor->logicPosition - trap->logicPosition;
    // Distance and cone are measured from the trap, the line of sight starts at the mouth of the
    // jet. Whoever fails one test is left out of this pulse.
    if (way.Magnitude() > ShotRadius() || !IsInCone(attackDirect, way, Opening()) || !IsInSight(logicPosition, way))
      continue;
    ShowEffect(actor->logicPosition, skillData->HitEffect);
    HurtWithoutCaster(actor, way.Normalized());
  }
}

void RotateBlow::UpdateRenderPosition(float interpolation) {
  PlaceView(mainEffect, lastPosition, logicPosition, interpolation);
  TurnView(mainEffect, lastEulerAngles, logicEulerAngles, interpolation);
  TurnParticles(mainEffect, attackDirect);
}

void RotateBlow::OnRemoved() {
  TrapSkill::OnRemoved();
  sound.Stop();
  // The handle is emptied as the effect is handed over to fade, so this object no longer holds it.
  FadeOut(std::exchange(mainEffect, nullptr), 2);
}

void TrapSkillLine::Start() {
  ShowEffect(originPos, skillData->PreEffect, skillData->ReadyTime);
  DelayDo(skillData->ReadyTime, [this] { Fire(); });
  // Counted from the start, so the warning is part of it: a Duration of 5 with a ReadyTime of 1
  // leaves 4 for the beam.
  KillAfter(skillData->Duration);
}

void TrapSkillLine::Fire() {
  isReady = true;
  BattleFeedback::SoundInSight(logicPosition, skillData->MusicStart);
  KeepEffect(skillData->CastEffect, trap->logicPosition);
  lineRenderer = KeepEffect(skillData->MainEffect, logicPosition);
  hitEffect = KeepEffect(skillData->HitEffect, logicPosition);
}

void TrapSkillLine::UpdateLogic() {
  UpdateAction();
  if (isReady) UpdateEffect();
}

void TrapSkillLine::UpdateEffect() {
  // Grows by 0.2 in each frame up to the full range: with a ShotRadius of 1.5, a length of 1.4
  // becomes 1.5 and not 1.6.
  currBeamLength = LMath::Min(ShotRadius(), currBeamLength + 0.2_lf);
  EHit2D hit = EPhysics2D::RaycastLine(logicPosition, attackDirect, currBeamLength, nullptr, EPhysics2D::beamRadius);
  // The pulse is asked for only when the beam ends at an actor; the drawing below goes on in every
  // frame.
  if (Ptr<ActorBase> actor = As<ActorBase>(hit.hitObj); actor && IsPulseDue())
    DoDamage(actor, Towards(logicPosition, hit.hitPos));
  DrawBeam(lineRenderer, logicPosition, hit.hitPos, trap->logicPosition);
  PlaceView(hitEffect, hit.hitPos);
}
