/*
 * Lets charged skills strike around the spot where the caster stands when the attack begins. The
 * explosions strike at once, and Skill_Explosion_Mult adds two timed repeats. The storm is a chain
 * instead: Damage picks somebody's place, warns, and calls itself with one bolt less, until none
 * are left or the caster is dead, and then kills the skill.
 */
#include "skills/direct/charged.h"

#include "core/simulation/action_manager.h"

void Skill_Explosion::StartMagic() {
  SkillBaseCapacity::StartMagic();
  capacityEffectPos = capacityEffectLastPos = logicPosition;
  LoadAssets(skillData->PreEffect);
}

void Skill_Explosion::CastOver() {
  SkillBaseCapacity::CastOver();
  ExecuteAttack();
}

void Skill_Explosion::ExecuteAttack() {
  logicPosition = caster->logicPosition;
  ShowEffect(logicPosition, skillData->MainEffect);
  DoDamage(DamageRadius());
}

void Skill_Explosion_Mult::ExecuteAttack() {
  Skill_Explosion::ExecuteAttack();
  LFloat secondRadius = MilliCells(skillData->SkillValue1), thirdRadius = MilliCells(skillData->SkillValue2);
  // The radii are copied, as the locals are gone when the timers run. The second hit comes one
  // Interval after the first, the third two.
  ActionManager::Instance().DelayDo(skillData->Interval, [=, this] {
    DoDamage(secondRadius);
    ActionManager::Instance().DelayDo(skillData->Interval, [=, this] { DoDamage(thirdRadius); });
  });
}

// A monster's storm begins by his wind-up, also when another cast replaces it.
void Skill_ThunderStorm::CastOver() {
  SkillBaseCapacity::CastOver();
  if (!caster->isAI) ExecuteAttack();
}

void Skill_ThunderStorm::ExecuteAttack() {
  if (isRemove) return;
  targetPoint = caster->logicPosition;
  ShowCastEffect(targetPoint);
  uint32_t bolts = skillData->SkillValue1;
  if (!caster->isAI) return Damage(bolts);
  caster->PlayAnimation(ReadyPose());
  DelayDo(skillData->ReadyTime, [this, bolts] {
    caster->PlayAnimation(AttackPose());
    Damage(bolts);
  });
}

void Skill_ThunderStorm::Damage(uint32_t count) {
  if (count == 0 || caster->actorData->isDead) return Kill();
  LFloat warning = Milli(skillData->SkillValue4);
  Actors under = Struck(targetPoint, ShotRadius());
  under.RemoveAll([](Ptr<ActorBase> actor) { return actor->IsAtPeace(); });
  // With nobody to mark, the bolt is lost: the count goes down all the same.
  if (!under.IsEmpty()) {
    // The place is fixed now, so whoever is marked can walk out of it during the warning.
    LVector2 pos = AnyOf(under)->logicPosition;
    ShowWarning(skillData->MainEffect, pos, warning);
    DelayDo(warning, [this, pos] { DoDamage(pos); });
  }
  // With an Interval of 0.3 and a warning of 0.8 the marks come 0.3 apart, but the wait after the
  // last one is 0.8, or Kill would come before its strike.
  LFloat pause = count > 1 ? skillData->Interval : LMath::Max(skillData->Interval, warning);
  DelayDo(pause, [this, count] { Damage(count - 1); });  // not before the last mark is struck
}

void Skill_ThunderStorm::DoDamage(LVector2 pos) const {
  ShowEffect(pos, skillData->SubEffect);
  HealShare(caster, skillData->AddHp);
  for (Ptr<ActorBase> victim : Backwards(Struck(pos, DamageRadius()))) Strike(victim, LVector2::zero, addPower);
}
