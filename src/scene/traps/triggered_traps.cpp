/*
 * Traps that an actor sets off. In the shared base, ActorEnter notes whom the trap can hurt and,
 * if it is armed and the actor's type fits, disarms it, calls Warn and later TriggerEffect, which
 * each kind fills in. Only kinds that call ResetStatus can go off again. The snake and the spore
 * do without that base and switch their collider off once they are set off. Lasting effects, such
 * as lava and spore clouds, pulse from UpdateLogic.
 */
#include "scene/traps/triggered_traps.h"

#include "actors/body/battle_util.h"
#include "core/contacts/collider2d.h"
#include "map/grid/map_grid.h"
#include "scene/traps/quake.h"
#include "scene/traps/trap_words.h"

using namespace Trap;

void SceneTrapTriggerBase::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  // "1_2|1" means that types 1 and 2 are hurt, but only type 1 sets the trap off. Both halves are
  // needed.
  auto types = Split(Row().ParamValue2, '|');
  damageTypes = Numbers(types.at(0), '_');
  triggerTypes = Numbers(types.at(1), '_');
  // The order is fixed: "1|500|3000|20|1|600" lets flyers set it off, does 20 damage of element 1
  // after half a second, has a reset delay of 3 seconds, and hands 600 to SetArea, which decides
  // the shape and the unit.
  List<uint32_t> values = Numbers(Row().ParamValue1, '|');
  flyCanTrigger = values[0] == 1;
  damageDelayTime = Milli(values[1]);
  resetDelayTime = Milli(values[2]);
  damageValue = values[3];
  damageMainElement = values[4];
  SetArea(values[5]);
}

void SceneTrapTriggerBase::ActorEnter(ActorBase& actor) {
  if (IsDead(actor)) return;
  // Comes before the checks on triggering, so that those who step in during the delay, or who
  // can't set the trap off themselves, are still listed for the damage.
  if (IsOneOf(actor, damageTypes) && !damageLists.Contains(&actor)) damageLists.Add(&actor);
  if (!canBeTriggered || (Flies(actor) && !flyCanTrigger) || !IsOneOf(actor, triggerTypes)) return;
  // Disarmed before the delay begins, so a second actor who enters meanwhile doesn't start a
  // second round.
  canBeTriggered = false;
  Warn();
  DelayDo(damageDelayTime, [this] { TriggerEffect(); });
}

void SceneTrapTriggerBase::ActorExit(ActorBase& actor) {
  if (!IsDead(actor)) damageLists.Remove(&actor);
}

List<Ptr<ActorBase>> SceneTrapTriggerBase::GetDamageList() const {
  // Asks the room afresh instead of using damageLists, so it also finds those who never touched
  // the trap.
  List<Ptr<ActorBase>> units = BattleUtil::GetAllUnits(mapRoom, logicPosition);
  units.RemoveAll([&](Ptr<ActorBase> unit) { return IsDead(*unit) || !IsOneOf(*unit, damageTypes); });
  return units;
}

List<Ptr<ActorBase>> SceneTrapTriggerBase::GetDamageListWithRange(LFloat range) const {
  List<Ptr<ActorBase>> units = Backwards(GetDamageList());
  units.RemoveAll([&](Ptr<ActorBase> unit) { return DistanceTo(*unit) > range; });
  return units;
}

List<Ptr<ActorBase>> SceneTrapTriggerBase::TouchersWithin(LFloat range) const {
  List<Ptr<ActorBase>> units = Backwards(damageLists);
  // The distance is taken at the moment of the effect, so somebody who still touches the trap but
  // stands beyond the range is spared.
  units.RemoveAll([&](Ptr<ActorBase> unit) { return unit->isRemove || DistanceTo(*unit) > range; });
  return units;
}

void SceneTrapTriggerBase::Hurt(ActorBase& actor) const {
  actor.ReduceHp(nullptr, damageValue, damageMainElement, "", "");
}

// World units, unlike the base's area in cells: 600 is a side of 0.6 units.
void SceneTrapTriggerLurkerItem::SetArea(uint32_t side) { SetCollider(LayerType::Skill, Milli(side)); }

void SceneTrapTriggerLurkerItem::ActorEnter(ActorBase& actor) {
  SceneTrapTriggerBase::ActorEnter(actor);
  // While the blades are up, every entry hurts at once. Those who enter earlier are listed by the
  // base and hurt when the blades rise.
  if (isUp && !IsDead(actor) && IsOneOf(actor, damageTypes)) Hurt(actor);
}

void SceneTrapTriggerLurkerItem::TriggerEffect() {
  isUp = true;
  ShowEffect("Env_trapSenseSmoke");
  SwapChild("DownStatus", "UpStatus");
  for (Ptr<ActorBase> unit : TouchersWithin(MilliCells(800))) Hurt(*unit);
  DelayDo(resetDelayTime, [this] { ResetStatus(); });
}

void SceneTrapTriggerLurkerItem::ResetStatus() {
  SceneTrapTriggerBase::ResetStatus();
  isUp = false;
  // Whoever still stands here is forgotten, and has to enter again to be listed for the next rise.
  damageLists.Clear();
  ShowEffect("Env_trapSenseSmoke");
  SwapChild("UpStatus", "DownStatus");
}

void SceneTrapTriggerCactusItem::TriggerEffect() {
  ShowEffect("Env_trapCactusSting");
  for (Ptr<ActorBase> unit : GetDamageListWithRange(Reach(Row().ParamValue3))) Hurt(*unit);
  // The animation ends after one second, whatever the reset delay is; only the next call arms the
  // trap again.
  DelayDo(1, [this] { PlayAnimation("Idle"); });
  DelayDo(resetDelayTime, [this] { ResetStatus(); });
}

void SceneTrapTriggerFall::Warn() {
  ShowEffect(effect + "Pre");
  PlayAnimation("Ready");
}

void SceneTrapTriggerFall::ShowFall(float seconds) {
  HideFirstChild();
  ShowEffect(effect, seconds);
}

void SceneTrapTriggerEarthShakeItem::TriggerEffect() {
  ShowFall();
  for (Ptr<ActorBase> unit : TouchersWithin(Reach(Row().ParamValue3))) Hurt(*unit);
  // ResetStatus is never called here, so canBeTriggered stays false and the rock falls only once.
  Make<World7Shake>(mapRoom)->StartShake(mapRoom, logicPosition);
}

void SceneTrapTriggerIcePitonItem::TriggerEffect() {
  ShowFall();
  for (Ptr<ActorBase> unit : TouchersWithin(Reach(Row().ParamValue3)))
    unit->AddBuff(nullptr, ToUInt(Row().ParamValue4), plainBuffFigure);
}

void SceneTrapTriggerLavaItem::SetArea(uint32_t radius) { SetRoundCollider(LayerType::Skill, Milli(radius)); }

void SceneTrapTriggerLavaItem::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapTriggerFall::SetItemData(room, sceneValueId, pos);
  // The lava's list needs a seventh number, behind the six that the base has read.
  damageInterval = Milli(Numbers(Row().ParamValue1, '|')[6]);
}

// It is never armed again: that delay is the length of each stage.
void SceneTrapTriggerLavaItem::TriggerEffect() {
  isLava = true;
  ShowFall(5);
  // With a reset delay of 4000, the first stage lasts 4 seconds, ChangeStatus starts the second,
  // and the lava is gone after 8.
  DelayDo(resetDelayTime, [this] { ChangeStatus(); });
}

void SceneTrapTriggerLavaItem::ChangeStatus() {
  curStage = 1;
  DelayDo(resetDelayTime, [this] { Kill(); });
}

void SceneTrapTriggerLavaItem::UpdateLogic() {
  SceneTrapTriggerBase::UpdateLogic();
  if (!isLava || !IsDue(damageTime, damageInterval)) return;
  List<uint32_t> radii = Numbers(Row().ParamValue3, '|'), buff = Numbers(Row().ParamValue4, '|');
  // curStage is 0 or 1, so the row needs two radii: "800|1500" reaches 0.8 cells at first and 1.5
  // in the second stage.
  for (Ptr<ActorBase> unit : GetDamageListWithRange(MilliCells(radii[curStage]))) {
    Hurt(*unit);
    unit->AddBuff(nullptr, buff[0], buff[1]);
  }
}

void SceneTrapSnake::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Skill);
}

void SceneTrapSnake::ActorEnter(ActorBase& actor) {
  // ActorStay comes here too, so somebody who entered at the rim is bitten as soon as he gets
  // within 0.15 units of the middle.
  if (IsDead(actor) || Flies(actor) || DistanceTo(actor) >= 0.15_lf) return;
  // The switched-off collider also marks the snake as resting: UpdateLogic looks at it, and turns
  // it on again once recoverTime is reached.
  m_collider2DBase->enable = false;
  TriggerTrap(actor);
  recoverTime = Now() + Milli(Row().ParamValue3);
}

void SceneTrapSnake::TriggerTrap(ActorBase& actor) {
  ShowEffect(Row().ParamValue1);
  SwapChild("canTrigger", "AlreadyTrigger");
  actor.AddBuff(nullptr, Row().ParamValue4);
  actor.AddBuff(nullptr, Row().ParamValue5);
}

void SceneTrapSnake::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (m_collider2DBase->enable || Now() < recoverTime) return;
  ShowEffect(Row().ParamValue2);
  m_collider2DBase->enable = true;
  SwapChild("AlreadyTrigger", "canTrigger");
}

void SceneTrapSpore::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  type = SporeType(ToUInt(Row().ParamValue1));
  SetRoundCollider(LayerType::Skill, 0.4_lf);
}

void SceneTrapSpore::ActorEnter(ActorBase& actor) {
  if (IsDead(actor) || !IsHero(actor)) return;
  // Nothing here turns it on again, so one hero is enough and the pod bursts once.
  m_collider2DBase->enable = false;
  PlayAnimation("Ready");
  DelayDo(1.5_lf, [this] { Exploed(); });
}

void SceneTrapSpore::Exploed() {
  HideFirstChild();
  if (type < SporeType::AddHp || type > SporeType::electric) return;
  // What ParamValue5 holds depends on the type: the name of an effect for Fog, the points healed
  // for AddHp, and the milliseconds between pulses for the clouds.
  const std::string& fogOrHeal = Row().ParamValue5;
  if (type == SporeType::Fog) ShowEffect(fogOrHeal);
  ShowEffect(Row().ParamValue2);
  if (type == SporeType::AddHp)
    for (Ptr<ActorBase> unit : UnitsWithin(Reach(Row().ParamValue4))) unit->AddHp(ToUInt(fogOrHeal));
  // Relies on the order of the enum: Poison, Ice and electric pulse, while AddHp and Fog come
  // before them and don't.
  isCloud = type >= SporeType::Poison;
  DelayDo(Milli(Row().ParamValue3), [this] { Kill(); });
}

void SceneTrapSpore::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (!isCloud) return;
  if (LFloat interval = Milli(Row().ParamValue5); !IsDue(effectMomentTime, interval)) return;
  for (Ptr<ActorBase> unit : UnitsWithin(Reach(Row().ParamValue4))) Afflict(*unit);
}

void SceneTrapSpore::Afflict(ActorBase& unit) {
  auto buffAndDamage = Split(Row().ParamValue6, '|');
  if (type == SporeType::Poison) {
    // From "12|30_1" this takes "30_1", and the 30 goes along as a number as well. Only Poison
    // reads the second half, so the other clouds can do without it.
    std::string damage(buffAndDamage.at(1));
    unit.ReduceHp(nullptr, damage, Numbers(damage, '_')[0], unit.logicPosition - logicPosition, 0, "", "");
  }
  unit.AddBuff(nullptr, ToUInt(buffAndDamage[0]), plainBuffFigure);
}

void SceneTrapSpore::Kill() {
  SceneItemBase::Kill();
  MapManager::SetPathData(Cell());
}
