/*
 * Hooks a buff into two ways of being hit. The little sprite and its heirs catch the ReduceHp that
 * carries elements and let the virtual ElementEffect choose the answer, while the tree mage
 * catches the one that carries skill data. In both, the answer comes first and the base class then
 * deals the damage.
 */
#include "monsters/kinds/sprites.h"

#include "core/math/lrandom.h"
#include "data/tables/cells.h"

void MonsterLittleSprite::ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                                   const std::string& buffs, const std::string& buffFigures, bool isMainSkill) {
  // isDead is read before this hit is dealt, so a killing blow still draws the effect, while a hit
  // that sums to 0 draws none.
  if (damages.Sum() != 0 && !actorData->isDead) ElementEffect(caster, mainElement);
  MonsterMoveAway::ReduceHp(caster, damages, mainElement, direct, buffs, buffFigures, isMainSkill);
}

bool MonsterLittleSprite::IsWeakness(uint32_t element) const {
  return element == ToUInt(actorData->cfgVo->WeaknessAttribute);
}

void MonsterLittleSprite::ElementEffect(Ptr<ActorBase> caster, uint32_t mainElement) {
  if (IsWeakness(mainElement)) AddBuff(caster, ToUInt(actorData->cfgVo->ParameterValue), plainBuffFigure);
}

void MonsterOldSprite::ElementEffect(Ptr<ActorBase> caster, uint32_t mainElement) {
  // The qualified name matters: a plain call would come back here without end.
  IsWeakness(mainElement) ? MonsterLittleSprite::ElementEffect(caster, mainElement) : Cast(0);
}

void MonsterTreeWarrior::Init() {
  attackTime = Now();
  skillInterval = LRandom::Range(0, 6);
}

void MonsterTreeWarrior::Decide() {
  MonsterLittleSprite::Decide();
  if (IsBusy() || RunsScared()) return;
  // MoveTo reads targetObject unchecked, so a target must be found first.
  if (!FindTarget() || !FindSkill()) return Idle();
  IsDue(attackTime, skillInterval) ? Attack() : MoveTo();
}

// It glides: wherever the first decision sends it, it keeps its standing pose.
void MonsterTreeMage::Decide() {
  MonsterCommon::Decide();
  if (IsBusy()) return;
  constexpr Tactics::Step stand = &ActorMonster::Daze;
  HasBuffType(BuffType::Scare) ? Daze() : Hunt({stand, stand, stand, stand});
}

void MonsterTreeMage::ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct, LFloat addPower) {
  if (skillData->AttackType == AttackType::Close || skillData->AttackType == AttackType::FromAfar)
    AddBuff(caster, actorData->cfgVo->ParameterValue);
  MonsterCommon::ReduceHp(caster, skillData, direct, addPower);
}
