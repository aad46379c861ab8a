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
    if (skillData->Id == twoFacedSkill)
      victim->AddBuff(caster, As<ActorPlayer>(victim) ? skillData->SkillValue2 : skillData->SkillValue1, 100);
  }
}

void BombTheBuff::DamageTarget() {
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    victim->AddBuff(caster, std::to_string(skillData->SkillValue1), "");
    Hurt(victim, Towards(logicPosition, victim->logicPosition));
  }
}

void BombSplit::Start() {
  ShowEffect(logicPosition, skillData->MissEffect);  // the MainEffect is its projectiles'
  KillAfter(Fuse());
}

void BombSplit::DamageTarget() {
  for (LVector2 side : Ring(skillData->SkillValue2)) Release<Cast_Base>(logicPosition + side * 0.1_lf, side);
  HurtAround(logicPosition, DamageRadius());
}

void BombJumpSplit::Start() {
  ShowEffect(logicPosition, skillData->HitEffect);
  DelayDo(skillData->Duration, [this] {
    Damage();
    Kill();
  });
}

void BombJumpSplit::Damage() {
  for (uint32_t i = 0; i < skillData->SkillValue1; i++) {
    LVector2 pos = logicPosition + RandomOffset(Milli(skillData->SkillValue2)) * MapManager::textSize;
    LFloat flyTime = skillData->FlyTime + LRandom::Range(LFloat::zero, 0.4_lf);
    Release<JumpBomb>(pos, Towards(logicPosition, pos))->Shoot(pos, flyTime);
  }
  ShowReach(skillData->BombEffect, logicPosition, MilliCells(skillData->SkillValue3));
  HurtAround(logicPosition, MilliCells(skillData->SkillValue3));
}

void Bomb_Cross::Start() {
  LoadAssets(skillData->MainEffect);
  KillAfter(Milli(skillData->SkillValue1));
}

void Bomb_Cross::Kill() {
  SkillSubBase::Kill();
  for (uint32_t ring = 1; ring <= skillData->SkillValue3; ring++)
    for (LVector2 ray : EvenRing(skillData->SkillValue2))
      Wave::Raise(*this, logicPosition + ray.Normalized() * Cells(int(ring)), ray);
}

void Burst::Start() {
  LVector2 goal = originPos + RandomOffset(ShotRadius());
  auto drift = [this, goal](LFloat t) { logicPosition = LVector2::Lerp(originPos, goal, t); };
  ContinueDo(skillData->Duration, drift, nullptr);
  Bomb::Start();
}
