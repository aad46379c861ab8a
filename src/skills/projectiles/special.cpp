/*
 * Implements projectiles that are thrown in an arc and straight ones with an extra effect. The
 * lobbed ones switch their collider off in Start, then Throw picks the landing point and Land acts
 * there. The straight ones keep the flight of the base and hook into its end or its damage: one
 * drags a captive, one releases monsters, one takes energy.
 */
#include "skills/projectiles/special.h"

#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "skills/objects/areas.h"

void Cast_Lobbed::Start() {
  Cast_Base::Start();
  // Without a collider nothing can stop it on the way, so the arc's end is what calls Land.
  m_collider2DBase->enable = false;
  Throw();
}

void Cast_Lobbed::Lob(LVector2 from, LVector2 to) {
  FlyArc(from, to, lobArc, skillData->FlyTime, [this] { Land(); });
}

void Cast_Lobbed::Land() {
  // Nobody was struck directly, so nobody is left out.
  RangeDamage(nullptr);
  Kill();
}

void Cast_Jump_Random_Bomb::SetData2(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 originPos_,
                                     LVector2 direct_, LFloat addPower_, bool showPreEffect) {
  SetData(caster_, skillData_, originPos_, direct_, addPower_);
  // After SetData, which leads through Start to Throw, where the landing point is drawn. The mark
  // is filled over the same FlyTime as the flight.
  if (showPreEffect) FillWithin(KeepEffect(skillData->PreEffect, targetPos), skillData->FlyTime);
}

void Cast_Jump_Random_Bomb::Throw() {
  LFloat scatter = Milli(skillData->SkillValue2);  // in cells
  // The direction is deliberately not normalized: with a length of 0.5 and a ShotRadius of 2 the
  // middle lies 1 away. A SkillValue2 of 500 then scatters by up to half a cell, which textSize
  // turns into map units.
  targetPos = originPos + direct * ShotRadius() + RandomOffset(scatter) * MapManager::textSize;
  shadow = KeepEffect(skillData->MissEffect, originPos);
  Lob(originPos, targetPos);
}

void Cast_Jump_Random_Bomb::UpdateRenderPosition(float interpolation) {
  Cast_Lobbed::UpdateRenderPosition(interpolation);
  PlaceShadow(shadow, targetPos);
}

void Cast_Jump_Random_Pond::Land() {
  // The landing itself hurts nobody; the power goes on to the pond.
  Kill();
  Release<PondArea>(logicPosition, LVector2::zero, addPower);
}

void Cast_HammorBall::SetData2(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 originPos_, LVector2 direct_,
                               LFloat addPower_, Ptr<ActorBase> target) {
  followTarget = target;
  // The ball signs as the holder; OnRemoved lets go with the same pointer.
  followTarget->SetCarried(true, this);
  SetData(caster_, skillData_, originPos_, direct_, addPower_);
  const Collider2DBase& body = *caster->m_collider2DBase;
  AddCircle(body.raduis);  // the small one stays beside it
  m_collider2DBase->SetSize(body.raduis, body.offsetX, body.offsetY);
  // Replaces the speed that Start took from BulletSpeed, so it has to come after SetData. A
  // SkillValue2 of 4000 gives 0.14.
  speed = Milli(skillData->SkillValue2) * 0.035_lf;
}

void Cast_HammorBall::UpdateLogic() {
  Cast_Base::UpdateLogic();
  if (!isRemove) followTarget->SetPosition(logicPosition);  // at its end it has set him down
}

void Cast_HammorBall::ColliderWall(LVector2) {
  followTarget->SetPosition(logicPosition);  // out of the wall, where the ball has been put back to
  Slam(followTarget);
  Kill();
}

void Cast_HammorBall::Shoot(Ptr<Collider2DBase> touched) {
  // The captive travels inside the ball and touches it all the time, so he must not stop it.
  if (touched->owner == followTarget || !IsStoppedBy(touched)) return;
  if (Ptr<ActorBase> victim = Struck(touched))
    for (Ptr<ActorBase> slammed : {victim, followTarget}) {
      ShowEffect(slammed->logicPosition, skillData->HitEffect);
      Slam(slammed);
    }
  BreakSceneItem(touched);
  TouchGround(logicPosition);
  Kill();
}

// The captive is freed here and not in the hits, so that a ball which merely runs out of time lets
// him go too.
void Cast_HammorBall::OnRemoved() {
  Cast_Base::OnRemoved();
  if (!followTarget) return;
  followTarget->SetCarried(false, this);
  followTarget->DeleteBuff(skillData->SkillValue1);
}

void Cast_LizardCage::Kill() {
  Cast_Base::Kill();
  for (uint32_t i = 0, lizards = skillData->SkillValue3; i < lizards; i++) CreatLizard();
}

void Cast_LizardCage::CreatLizard() const {
  // Drawn anew for each monster from a list parted by bars, so kinds can mix and repeat.
  uint32_t actorId = ToUInt(AnyOf(List(Split(ParameterText(Tuning::CagedLizards), '|'))));
  // Where the cage ends on ground that cannot be walked on, nothing comes out.
  if (MapManager::CanPath(logicPosition)) Summon(actorId, logicPosition, skillData->Duration);
}

void Cast_Normal_ReduceMp::TargetDamage(Ptr<ActorBase> struck) {
  Cast_Base::TargetDamage(struck);
  DrainEnergy(*struck);
}

// Does the work of the base by hand, because each victim has to lose energy as well. The one
// struck directly is skipped, as TargetDamage has drained him.
void Cast_Normal_ReduceMp::RangeDamage(Ptr<ActorBase> excludeActor) {
  ShowSubEffect(logicPosition);
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    if (victim == excludeActor) continue;
    Hurt(victim, Towards(logicPosition, victim->logicPosition), addPower);
    DrainEnergy(*victim);
  }
}

void Cast_Normal_ReduceMp::DrainEnergy(ActorBase& victim) const {
  uint32_t share = skillData->SkillValue2;  // thousandths
  // A share of the maximum, not of what is left: 150 of a maximum of 200 takes 30. Multiplying
  // first matters, since 150 / 1000 in whole numbers would be 0.
  victim.actorData->ReduceMp(victim.actorData->maxMp * share / 1000);
  victim.UpdateMp();
}
