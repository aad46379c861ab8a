/*
 * Lets floor plates work fans, barrels and blocks through shared numbers. The worked items enter
 * themselves in lists at set-up; a delayed call in each plate then has Linked pick the matching
 * ones of its room, once, and the plate keeps that result. ActorEnter filters who may press,
 * switches the plate and calls the linked items. The fan plate toggles at each accepted step,
 * while the other two stay down for a set time, undo their work in Disappear and can then be
 * pressed again.
 */
#include "scene/traps/plates.h"

#include "core/contacts/collider2d.h"
#include "map/grid/map_grid.h"
#include "scene/traps/trap_words.h"
#include "skills/objects/trap_skills.h"

using namespace Trap;

void SceneTrapPlate::Switch(bool on) {
  isOn = on;
  ShowChild("Active", !on);
  ShowChild("Down", on);
}

// Asked some time after the set-up, when the whole room stands.
template <class Worked>
List<Ptr<Worked>> SceneTrapPlate::Linked(const List<Ptr<Worked>>& all) const {
  List<Ptr<Worked>> linked;
  // One number in common is enough, and an item is added once however many match: a plate with 1
  // and 4 works an item with 4 and 7.
  for (Ptr<Worked> item : all)
    if (item->mapRoom == mapRoom &&
        std::ranges::any_of(matchIndexs.Entries(), [&](uint32_t number) { return item->itemIndexs.Contains(number); }))
      linked.Add(item);
  return linked;
}

void SceneTrapBlow::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  skillOrders = Numbers(Row().ParamValue1, '_');
  skillIDs = Numbers(Row().ParamValue2, '_');
  itemIndexs = Numbers(Row().ParamValue3, '_');
  changeInterval = Milli(Row().ParamValue4);
  trapBlowLists.Add(this);
  SetCollider(LayerType::Obstacle);
  // currIndex starts at -1, so this shows entry 0. It must follow the lists and the interval,
  // which it reads.
  ChangeType();
}

void SceneTrapBlow::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  // The element stands still while the fan is active, so the one on show stays that of the blades.
  if (!isActive && changeTime < Now()) ChangeType();
}

void SceneTrapBlow::ChangeType() {
  currIndex = (currIndex + 1) % skillOrders.Count();
  ChangeSprite(BlowItemType(skillOrders[currIndex]));
  changeTime = Now() + changeInterval;
}

void SceneTrapBlow::ChangeSprite(BlowItemType currType) {
  ShowEffect("Env_ElemSwitch");
  ShowChild("Fire", currType == BlowItemType::Fire);
  ShowChild("Water", currType == BlowItemType::Water);
  ShowChild("Cold", currType == BlowItemType::Cold);
}

void SceneTrapBlow::BeTrigger(bool releaseSkill) {
  // The fan keeps no count of its plates: with two linked, the one switched off ends the blades
  // even if the other is still on.
  if (releaseSkill == isActive) return;
  isActive = releaseSkill;
  isActive ? ReleaseSkill() : EndSkill();
}

void SceneTrapBlow::ReleaseSkill() {
  constexpr int jitter = 5;  // degrees
  // The same index picks element and skill, so the two row lists must run in the same order.
  Ptr<SkillData> skillData = Make<SkillData>(SkillCFG::items[skillIDs[currIndex]]);
  for (int i = 0, blades = int(skillData->SkillValue1); i < blades; i++) {
    // The draw is multiplied by i, so the spread widens: with Angle 120 the first blade points up,
    // the second lies at 115 to 125 degrees and the third at 230 to 250.
    LFloat angle = i * LRandom::Range(skillData->Angle - jitter, skillData->Angle + jitter);
    LVector2 direct = Turned(LVector2::up, angle);
    Ptr<RotateBlow> blade = Make<RotateBlow>(mapRoom);
    blade->SetData(skillData, direct, this, logicPosition + direct);
    mainEffects.Add(blade);
  }
}

void SceneTrapBlow::EndSkill() {
  // The last element stays on show for a whole interval; with the old time the next frame could
  // change it at once.
  changeTime = Now() + changeInterval;
  for (Ptr<BaseObject> blade : Backwards(mainEffects)) blade->Kill();
  mainEffects.Clear();
}

void SceneTrapBlowControl::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapPlate::SetItemData(room, sceneValueId, pos);
  matchIndexs = Numbers(Row().ParamValue1, '_');
  SetCollider(LayerType::Skill, 0.14_lf);
  DelayDo(1, [this] { blowItems = Linked(SceneTrapBlow::trapBlowLists); });
}

void SceneTrapBlowControl::ActorEnter(ActorBase& actor) {
  if (Flies(actor) || IsDead(actor)) return;
  Switch(!isOn);
  for (Ptr<SceneTrapBlow> fan : blowItems) fan->BeTrigger(isOn);
}

void SceneTrapPoisonBucket::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  damageTypes = Numbers(Row().ParamValue1, '_');
  damageInterval = Milli(Row().ParamValue2);
  damageRange = Milli(Row().ParamValue3);
  itemIndexs = Numbers(Row().ParamValue4, '|');
  List<uint32_t> buff = Numbers(Row().ParamValue5, '|');
  buffId = buff[0];
  buffFigure = buff[1];
  SetCollider(LayerType::Obstacle);
  poisonBucketsLists.Add(this);
}

void SceneTrapPoisonBucket::Open() {
  if (std::exchange(isRelease, true)) return;
  ShowEffect("Env_PoisonBarrelFog", 5);
  PlayAnimation("Attack");
}

void SceneTrapPoisonBucket::Close() {
  if (std::exchange(isRelease, false)) PlayAnimation("Idle");
}

void SceneTrapPoisonBucket::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (!isRelease || !IsDue(damageTime, damageInterval)) return;
  for (Ptr<ActorBase> unit : UnitsWithin(damageRange))
    if (IsOneOf(*unit, damageTypes)) unit->AddBuff(nullptr, buffId, buffFigure);
}

void SceneTrapPoisonBucketController::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapPlate::SetItemData(room, sceneValueId, pos);
  flyCanTrigger = ToUInt(Row().ParamValue1) == 1;
  triggerTypes = Numbers(Row().ParamValue2, '|');
  matchIndexs = Numbers(Row().ParamValue3, '|');
  disappearTime = Milli(Row().ParamValue4);
  SetCollider(LayerType::Skill);
  DelayDo(1, [this] { poisonBucketsLists = Linked(SceneTrapPoisonBucket::poisonBucketsLists); });
}

void SceneTrapPoisonBucketController::ActorEnter(ActorBase& actor) {
  // Steps on a plate that is already down do nothing, so they don't extend its time.
  if (isOn || (Flies(actor) && !flyCanTrigger) || IsDead(actor) || !IsOneOf(actor, triggerTypes)) return;
  Switch(true);
  for (Ptr<SceneTrapPoisonBucket> barrel : poisonBucketsLists) barrel->Open();
  DelayDo(disappearTime, [this] { Disappear(); });
}

void SceneTrapPoisonBucketController::Disappear() {
  // A barrel shared with another plate closes here too, whatever the state of that plate.
  for (Ptr<SceneTrapPoisonBucket> barrel : poisonBucketsLists) barrel->Close();
  Switch(false);
}

void SceneTrapTriggerBlock::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBreakItem::SetItemData(room, sceneValueId, pos);
  itemIndexs = Numbers(Row().ParamValue2, '|');
  SetSolid(false);
  triggerBlocksLists.Add(this);
}

void SceneTrapTriggerBlock::SetSolid(bool isSolid) {
  m_collider2DBase->enable = isSolid;
  // Path data change along with the collider, or paths would still lead through a raised block.
  MapManager::SetPathData(Cell(), !isSolid);
  ShowChild("up", isSolid);
  ShowChild("hidden", !isSolid);
}

void SceneTrapTriggerBlock::Appear() {
  // Plates keep their list after a block is broken, so this call can still reach it; raising it
  // would close its cell again.
  if (isRemove) return;
  SetSolid(true);
  ShowBreakEffect();
}

void SceneTrapTriggerBlock::DisAppear() {
  if (isRemove) return;
  SetSolid(false);
  ShowBreakEffect();
}

void SceneTrapTriggerBlockController::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapPlate::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Skill, 0.08_lf);
  disappearTime = Milli(Row().ParamValue1);
  matchIndexs = Numbers(Row().ParamValue2, '|');
  DelayDo(0.5_lf, [this] { triggerBlockItems = Linked(SceneTrapTriggerBlock::triggerBlocksLists); });
}

void SceneTrapTriggerBlockController::ActorEnter(ActorBase& actor) {
  if (isOn || IsDead(actor) || !IsHero(actor)) return;
  Switch(true);
  for (Ptr<SceneTrapTriggerBlock> block : triggerBlockItems) block->Appear();
  DelayDo(disappearTime, [this] { Disappear(); });
}

void SceneTrapTriggerBlockController::Disappear() {
  for (Ptr<SceneTrapTriggerBlock> block : triggerBlockItems) block->DisAppear();
  Switch(false);
}
