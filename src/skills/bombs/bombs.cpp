/*
 * Sets off things that lie at a spot, by timer or by being killed. A Bomb's Start lights the fuse,
 * whose end calls Kill, and Kill deals the damage through DamageTarget; subclasses change the
 * fuse, the look or the damage but keep that path. Bomb_Cross also acts in Kill, sending out
 * waves, whereas BombJumpSplit acts from its timer and then kills itself.
 */
#include "skills/bombs/bombs.h"

#include "actors/hero/actor_player.h"
#include "map/grid/map_grid.h"
#include "skills/bombs/thrown.h"
#include "skills/objects/waves.h"
#include "skills/projectiles/cast_base.h"

void Bomb::Start() {
  LoadAssets(skillData->MainEffect);
  FillWithin(view, Fuse());
  KillAfter(Fuse());
}

void Bomb::Kill() {
  SkillSubBase::Kill();
  DamageTarget();
  ShowSubEffect(logicPosition);
}

void Bomb::DamageTarget() {
  constexpr uint32_t twoFacedSkill = 105207;  // one buff for heroes, another for the rest
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    Hurt(victim, Towards(logicPosition, victim->logicPosition));
    uint32_t forHeroes = skillData->SkillValue2, forTheRest = skillData->SkillValue1;
    if (skillData->Id == twoFacedSkill)
      victim->AddBuff(caster, As<ActorPlayer>(victim) ? forHeroes : forTheRest, plainBuffFigure);
  }
}

void BombTheBuff::DamageTarget() {
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    victim->AddBuff(caster, skillData->SkillValue1, plainBuffFigure);
    Hurt(victim, Towards(logicPosition, victim->logicPosition));
  }
}

void BombSplit::Start() {
  ShowEffect(logicPosition, skillData->MissEffect);  // the MainEffect is its projectiles'
  KillAfter(Fuse());
}

void BombSplit::DamageTarget() {
  uint32_t balls = skillData->SkillValue2;
  for (LVector2 side : Ring(balls)) Release<Cast_Base>(logicPosition + side * 0.1_lf, side);
  HurtAround(logicPosition, DamageRadius());
}

void BombJumpSplit::Start() {
  ShowEffect(logicPosition, skillData->HitEffect);
  DelayDo(skillData->Duration, [this] {
    // The attack is not part of Kill, so a kill by itself sets nothing off, unlike with a Bomb.
    Damage();
    Kill();
  });
}

void BombJumpSplit::Damage() {
  uint32_t bombs = skillData->SkillValue1;
  LFloat scatter = Milli(skillData->SkillValue2), ownRadius = MilliCells(skillData->SkillValue3);  // the first in cells
  for (uint32_t i = 0; i < bombs; i++) {
    LVector2 pos = logicPosition + RandomOffset(scatter) * MapManager::textSize;
    // The random part spreads the landings over up to 0.4 seconds.
    LFloat flyTime = skillData->FlyTime + LRandom::Range(LFloat::zero, 0.4_lf);
    // Thrown from pos to pos, so its flight covers no ground; a monster's starts from the caster
    // instead, see JumpBomb::Start.
    Release<JumpBomb>(pos, Towards(logicPosition, pos))->Shoot(pos, flyTime);
  }
  ShowReach(skillData->BombEffect, logicPosition, ownRadius);
  HurtAround(logicPosition, ownRadius);
}

void Bomb_Cross::Start() {
  LoadAssets(skillData->MainEffect);
  KillAfter(Milli(skillData->SkillValue1));
}

void Bomb_Cross::Kill() {
  SkillSubBase::Kill();
  uint32_t rays = skillData->SkillValue2, rings = skillData->SkillValue3;
  // Rings count from 1, so the innermost waves start one cell out; 4 rays and 3 rings make 12
  // waves.
  for (uint32_t ring = 1; ring <= rings; ring++)
    for (LVector2 ray : EvenRing(rays)) Wave::Raise(*this, logicPosition + ray.Normalized() * Cells(int(ring)), ray);
}

void Burst::Start() {
  LVector2 goal = originPos + RandomOffset(ShotRadius());
  auto drift = [this, goal](LFloat t) { logicPosition = LVector2::Lerp(originPos, goal, t); };
  // The drift takes as long as the Fuse, so the orb is at its goal when the fuse runs out; killed
  // sooner, it bursts on the way.
  ContinueDo(skillData->Duration, drift, nullptr);
  Bomb::Start();
}
