/*
 * Drives a boss who picks freely among his skills until he rages, and then waits for his last one
 * alone. That skill heals him, adds a buff and ends itself, and strikes those around in pulses
 * until then.
 */
#include "bosses/world9_boss.h"

void World9Boss::Decide() {
  if (startAI) Hunt();
}

bool World9Boss::FindSkill() {
  if (actorData->currSkillData) return true;
  Ptr<SkillData> heal = actorData->skills.Last();
  if (IsRaging()) {
    // While it cools down nothing is chosen, and the false below tells that he has no skill.
    if (heal->cdTime < Now()) actorData->currSkillData = heal;
    return bool(actorData->currSkillData);
  }
  List<Ptr<SkillData>> pool = ReadySkills();
  pool.Remove(heal);
  return ChooseAnyOf(pool);
}

void World9Boss::DamageDie() {
  ActorBoss::DamageDie();
  DeathBlast();
}

void Skill_W9Boss_AddHp::StartMagic() {
  LoadMainEffect(logicPosition);
  Announce(AnimationName::Skill_Attack3_Ready, AnimationName::Skill_Attack3, [this] { AIAttack(); });
}

void Skill_W9Boss_AddHp::AIAttack() {
  HealShare(caster, skillData->SkillValue1);
  Ptr<World9Boss> king = As<World9Boss>(caster);
  const uint32_t buffs[] = {skillData->SkillValue2, skillData->SkillValue3, skillData->SkillValue4};
  // The index stops at 2, the last of the three buffs; a caster of another class gets the first.
  caster->AddBuff(caster, buffs[king ? std::min(king->addHpCount, 2u) : 0], plainBuffFigure);
  Kill();
}

void Skill_W9Boss_AddHp::UpdateLogic() {
  UpdateAction();
  if (isRemove || !IsPulseDue()) return;
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius())))
    Strike(victim, Towards(caster->logicPosition, victim->logicPosition));
}
