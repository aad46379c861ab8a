/*
 * Gives burnable floors and plants their own answers to fire, water, shots and touching actors.
 * Each SetItemData lets the base set up the item first and then adds a collider, a thorn or the
 * first fire. Later events move a small status on, and delayed callbacks or the next UpdateLogic
 * carry the change through. Effects, buffs and several of the times come from the item's row.
 */
#include "scene/traps/element_traps.h"

#include "scene/traps/trap_words.h"

using namespace Trap;

void SceneTrapFireGround::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  Fire();
}

void SceneTrapFireGround::Fire() {
  if (!std::exchange(isFire, true)) PlayAnimation("FireReady");
}

// In a burning patch it would be alight again at once.
void SceneTrapFireGround::FireFromNeighbour() {
  if (Now() >= wetUntil) Fire();
}

// With a ParamValue2 of 3000, water at time 10 on a burning patch keeps neighbours from lighting
// it until 13, when the delayed Fire does so itself.
void SceneTrapFireGround::DeFire() {
  LFloat wetTime = Milli(Row().ParamValue2);
  if (isFire) {
    PlayAnimation("DeFireReady");
    wetUntil = Now() + wetTime;
  }
  SceneItemBurn::DeFire();
  DelayDo(wetTime, [this] { Fire(); });
}

void SceneTrapDamageCacti::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
  const std::string& damage = Row().ParamValue2;
  LFloat interval = Milli(Row().ParamValue4);
  thorn = Make<SceneItemThorn>(mapRoom);
  thorn->SetData(pos, 0.15_lf, damage, interval);
}

void SceneTrapDamageCacti::Fire() {
  if (!std::exchange(canfire, false)) return;
  ShowEffect(Row().ParamValue3, 3);
  BurnOn();
}

// The first step comes at once and the second a second later, which ends the chain. Wilt then has
// the plant killed after one more second.
void SceneTrapDamageCacti::BurnOn() {
  if (!Wilt()) DelayDo(1, [this] { BurnOn(); });
}

// An unlit plant takes one step per shot. Once lit, it is destroyed by the next shot at once.
void SceneTrapDamageCacti::Break() {
  if (canfire) Wilt();
  else Kill();
}

bool SceneTrapDamageCacti::Wilt() {
  curType++;
  ShowChild("undamage", false);
  ShowChild("LittleDamage", curType == 2);
  ShowChild("FullDamage", curType >= 3);  // as long as it pricks, it is seen
  // A further shot can raise curType to 4 during this second. The exact comparison keeps that from
  // starting a second timer.
  if (curType == 3) DelayDo(1, [this] { Kill(); });
  return curType >= 3;
}

void SceneTrapDamageCacti::Kill() {
  SceneItemBurn::Kill();
  ShowEffect(Row().ParamValue1);
  thorn->Kill();
}

void SceneTrapDinas::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}

void SceneTrapDinas::Become(DinasStatus status, const std::string& state) {
  currStatus = status;
  PlayAnimation(state);
}

void SceneTrapDinas::DeFire() {
  if (currStatus == DinasStatus::Dry) Become(DinasStatus::Moist, "Moist");
}

// During the second of ChangeToDry the bush ignores fire, water and shots, since each of them asks
// for another status.
void SceneTrapDinas::Fire() {
  if (currStatus != DinasStatus::Moist) return;
  Become(DinasStatus::ChangeToDry, "ChangeToDry");
  DelayDo(1, [this] { Become(DinasStatus::Dry, "Idle"); });
}

void SceneTrapDinas::Break() {
  if (currStatus != DinasStatus::Dry) return;
  ShowEffect(Row().ParamValue1);
  Kill();
}

void SceneTrapPoisonGrass::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Skill);
}

void SceneTrapPoisonGrass::DeFire() {
  if (currStatus == PoisonGrassStatus::Idle) currStatus = PoisonGrassStatus::BePosion;
}

void SceneTrapPoisonGrass::UpdateLogic() {
  SceneItemBurn::UpdateLogic();
  // BePoisonIsOK is not set again, so the four seconds are started just once.
  if (currStatus != PoisonGrassStatus::BePosion || !std::exchange(BePoisonIsOK, false)) return;
  PlayAnimation("BePoison");
  DelayDo(4, [this] { ChangeToNoPoison(); });
}

void SceneTrapPoisonGrass::ChangeToNoPoison() {
  currStatus = PoisonGrassStatus::NoPosion;
  PlayAnimation("NoPoison");
}

void SceneTrapPoisonGrass::ActorEnter(ActorBase& actor) {
  if (currStatus != PoisonGrassStatus::BePosion || Flies(actor) || DistanceTo(actor) >= 0.12_lf) return;
  actor.AddBuff(nullptr, Row().ParamValue1);
  actor.AddBuff(nullptr, Row().ParamValue2);
}

void SceneTrapSediment::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Skill, 0.15_lf);
}

void SceneTrapSediment::UpdateLogic() {
  SceneItemBurn::UpdateLogic();
  // More water while it is moist does not prolong the time. ChangeToDry clears both flags, so that
  // the next water starts a new round.
  if (!isMoist || std::exchange(isChanging, true)) return;
  PlayAnimation("Moist");
  DelayDo(Milli(Row().ParamValue1), [this] { ChangeToDry(); });
}

void SceneTrapSediment::ChangeToDry() {
  isMoist = isChanging = false;
  PlayAnimation("Idle");
}

void SceneTrapSediment::ActorEnter(ActorBase& actor) {
  if (DistanceTo(actor) < 0.15_lf) ActorStay(actor);
}

void SceneTrapSediment::ActorStay(ActorBase& actor) {
  if (isMoist && !Flies(actor)) actor.AddBuff(nullptr, Row().ParamValue2);
}
