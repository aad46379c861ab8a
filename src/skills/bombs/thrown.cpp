/*
 * Flies an object along an arc and lets it act when it comes down. Throw starts the flight from
 * originPos and passes the virtual Land as what to do at its end. The base Land blasts and kills;
 * subclasses hatch a fighter, spread waves, hop on or lie ticking first, and each of them comes to
 * Kill sooner or later.
 */
#include "skills/bombs/thrown.h"

#include "skills/objects/waves.h"

void ThrownBomb::Start() {
  shadow = KeepEffect(skillData->MissEffect, logicPosition);
  LoadAssets(skillData->MainEffect);
}

void ThrownBomb::Throw(LVector2 pos, Arc arc, LFloat flyTime) {
  targetPos = pos;
  FlyArc(originPos, targetPos, arc, flyTime, [this] { Land(); });
}

void ThrownBomb::UpdateRenderPosition(float interpolation) {
  SkillSubBase::UpdateRenderPosition(interpolation);
  PlaceShadow(shadow, targetPos);
}

void ThrownBomb::Blast() {
  HurtAround(logicPosition, DamageRadius());
  ShowSubEffect(logicPosition);
}

void ThrownBomb::Land() {
  Blast();
  Kill();
}

void JumpBomb::Start() {
  ThrownBomb::Start();
  // Throw reads originPos, so this has to run before Shoot. With lastPosition set too, the first
  // frame is not drawn somewhere between the release point and the caster.
  if (caster->isAI) lastPosition = originPos = caster->logicPosition;
}

void JumpBombMonster::Land() {
  uint32_t hatchling = skillType == 1 ? skillData->SkillValue1 : skillData->SkillValue2;
  LFloat lifetime = Milli(skillData->SkillValue4);
  Summon(hatchling, logicPosition, lifetime);
  ShowSubEffect(logicPosition);
  Kill();
}

void JumpCrossBomb::Land() {
  uint32_t moreRings = skillData->SkillValue3;
  Wave::Spread(moreRings, [this](uint32_t ring) { ShootWave(ring); });
  ThrownBomb::Land();
}

void JumpCrossBomb::ShootWave(uint32_t ring) const {
  uint32_t rays = skillData->SkillValue2;
  for (LVector2 side : EvenRing(rays))
    Wave::Raise(*this, logicPosition + side * 0.1_lf + side.Normalized() * Cells(int(ring)), side);
}

void JumpMultBomb::Shoot(LVector2 originPos_, LVector2 targetPos_, int max, int count) {
  hops = max;
  hopsLeft = count;
  originPos = originPos_;
  direct = targetPos_ - originPos_;
  // Height and flight time shrink with the hops left: with max 3 the hops get 3/3, 2/3 and 1/3.
  // The conversion comes before the division, as whole numbers would give 0 for the later hops.
  // max must not be 0.
  LFloat share = LFloat(count) / max;
  Arc hop = lobArc;
  hop.firstHeight *= share;
  hop.secondHeight *= share;
  Throw(targetPos_, hop, skillData->FlyTime * share);
}

void JumpMultBomb::Land() {
  Blast();
  if (--hopsLeft < 1) return Kill();
  Shoot(logicPosition, logicPosition + NextHop(direct, hopsLeft, hops), hops, hopsLeft);
}

void JumpTimerBomb::Land() {
  DestroyView(shadow);
  LoadAssets(skillData->HitEffect);
  LFloat fuse = Milli(skillData->SkillValue2);
  FillWithin(view, fuse);
  // Names the base class, because a plain Land() would light the fuse again.
  DelayDo(fuse, [this] { ThrownBomb::Land(); });
}
