/*
 * Runs one buff's life by calling the functions of the rule that belongs to its type. Add starts
 * it, UpdateLogic goes frame by frame, and Remove ends it once the actor has dropped it from his
 * lists. The state function runs at the start and again in GoOnWith, as a new body knows nothing
 * of the old one's state, while the start function runs once.
 */
#include "actors/buffs/buff_data.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/buffs/buff_rules.h"
#include "core/simulation/game_logic.h"
#include "data/tables/cells.h"

BuffData::BuffData(const BuffVo& row, Ptr<ActorBase> target, Ptr<ActorBase> caster)
    : buffVo(&row), target(target), caster(caster), rule(BuffRuleOf(row.Type)) {}

void BuffData::Add() {
  ExcuteBuff();
  ShowDisplay();
}

void BuffData::Remove() {
  RemoveDisplay();
  DisBuff();
}

void BuffData::ExcuteBuff() {
  // Summed once at the start; what the caster puts on or takes off later doesn't change it.
  if (caster)
    for (Ptr<const AccessoryVo> worn : caster->actorData->accessorys)
      if (worn->Type == AccessroyType::AddBuffDamage && ToUInt(worn->Parameter1) == buffVo->Type)
        accessoryAddDamage += LFloat::Thousandths(ToUInt(worn->Parameter2));
  if (rule.start) rule.start(*this);
  if (rule.state) rule.state(*this);
}

void BuffData::GoOnWith(Ptr<ActorBase> body) {
  // Must come before target changes, or a buff he gave himself would keep the old body as its
  // caster.
  if (caster == target) caster = body;
  target = body;
  if (rule.state) rule.state(*this);
  ShowDisplay();
}

void BuffData::DisBuff() {
  if (rule.end) rule.end(*this);
}

void BuffData::UpdateLogic() {
  if (!target) return;
  // The tick comes before the time is taken off, so the last frame still acts. If the tick deletes
  // the buff itself, the DeleteBuff below finds nothing to do.
  if (rule.tick) rule.tick(*this);
  lifeTime -= GameLogic::gameLogicFrameLen;
  if (lifeTime < 0) target->DeleteBuff(buffVo->Id);
}
