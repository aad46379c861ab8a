/*
 * Calls up pets, or opens sources of bullets. Pets come at the attack, after StartMagic has made
 * room for them. The bullet skills only set isReady and show their effects at the attack; DoDamage
 * then releases the bullets, one from each source at a call.
 */
#include "skills/aimed/summons_at_point.h"

#include "map/grid/map_grid.h"
#include "skills/projectiles/homing.h"

namespace {
LVector2 AnyDirection() { return Turned(LVector2::one, LRandom::Range(0, 360)); }
}  // namespace

void Skill_Appoint_Call::StartMagic() {
  Skill_Appoint_Base::StartMagic();
  uint32_t mostPets = skillData->SkillValue2;
  // Room is made when the cast starts, not at the attack. With a limit of 3 and a PetCount of 2, a
  // caster with 3 pets gives up two, and one with 2 pets gives up none.
  if (uint32_t(caster->pets.Count()) < mostPets) return;
  for (uint32_t i = 0; i < PetCount() && !caster->pets.IsEmpty(); i++) caster->pets[0]->Kill();
}

void Skill_Appoint_Call::ExecuteAttack() {
  ShowEffect(targetPoint, skillData->MainEffect);
  for (uint32_t i = 0; i < PetCount(); i++) {
    LVector2 place = MapManager::FindPosByRange(targetPoint, Cells(1), caster->logicPosition);
    Summon(skillData->SkillValue1, place, Milli(skillData->SkillValue4));
  }
}

void Skill_Appoint_CastBullet::ExecuteAttack() {
  isReady = true;
  ShowEffect(targetPoint, skillData->BombEffect, skillData->Duration);
}

void Skill_Appoint_CastBullet::DoDamage() { Release<Cast_Follow_Normal>(targetPoint, AnyDirection()); }

void Skill_Appoint_CastBulletSerious::ExecuteAttack() {
  isReady = true;
  uint32_t sources = skillData->SkillValue1;
  LFloat range = MilliCells(skillData->SkillValue2);
  for (uint32_t i = 0; i < sources; i++) pos.Add(RandomPoint(caster->logicPosition, range));
  if (caster->isAI) caster->PlayAnimation(AnimationName::Skill_Attack1);
  for (LVector2 source : pos) ShowEffect(source, skillData->BombEffect, skillData->Duration);
  // AIFinish is empty here, so this timer is what ends the skill for a monster too.
  DelayDo(skillData->Duration, [this] { Kill(); });
}

void Skill_Appoint_CastBulletSerious::DoDamage() {
  constexpr uint32_t straight = 17;
  LVector2 direct = AnyDirection();
  for (LVector2 source : pos)
    if (skillData->SkillSubType == straight) Release<Cast_Base>(source, direct);
    else Release<Cast_Follow_Normal>(source, direct);
}
