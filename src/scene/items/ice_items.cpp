/*
 * Gives frozen things their own answers to fire and blows, in place of the burning that they
 * inherit. The stone melts at once, the grass hands a buff to walkers, and the bomb goes through a
 * small set of states. In the bomb, canChange admits one change at a time, and isCountDown with
 * breakTime leads from Break to FireOver.
 */
#include "scene/items/ice_items.h"

#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/contacts/collider2d.h"
#include "data/tables/cells.h"

void SceneItemStoneIce::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}
void SceneItemStoneIce::Kill() {
  ShowEffect(Row().ParamValue1);
  SceneItemBurn::Kill();
}

void SceneItemGrassIce::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemGrass::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Skill);
}
void SceneItemGrassIce::Chill(ActorBase& actor, LFloat reach) {
  // Flyers pass unharmed. The reach is 0.12 on entering but 0.1 while staying.
  if (actor.actorData->cfgVo->Fly != 1 && DistanceTo(actor) < reach)
    actor.AddBuff(nullptr, ToUInt(Row().ParamValue2), plainBuffFigure);
}

void SceneItemBombIce::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBurn::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}

void SceneItemBombIce::Fire() {
  // Whichever comes first, flame or blow, shuts out the other until DeFire.
  if (!std::exchange(canChange, false)) return;
  PlayAnimation("Thaw");
  // Thawing ends in Kill and not in FireOver, so there is no blast.
  DelayDo(1, [this] { Kill(); });
}

void SceneItemBombIce::Break() {
  if (!std::exchange(canChange, false)) return;
  PlayAnimation("Burn");
  isCountDown = true;
  breakTime = Now();
}

void SceneItemBombIce::DeFire() {
  StopAllAction();
  PlayAnimation("Idle");
  canChange = true;
  isCountDown = false;
}

void SceneItemBombIce::UpdateLogic() {
  // Passes over the burning of SceneItemBurn: this Fire doesn't set isFire. Struck at 10, the bomb
  // bursts in the first update from 12 on.
  BaseObject::UpdateLogic();
  if (!isCountDown || Now() - breakTime < 2) return;
  isCountDown = false;
  FireOver();
}

void SceneItemBombIce::FireOver() {
  const SceneItemParameterVo& row = Row();
  const std::string &damage = row.ParamValue2, &buffs = row.ParamValue4;
  LFloat radius = MilliCells(ToUInt(row.ParamValue3));
  // The text begins with the element, up to the first underscore: "2_30" gives 2.
  uint32_t element = ToUInt(Split(damage, '_')[0]);
  List<Ptr<ActorBase>> units = BattleUtil::GetAllUnits(mapRoom, logicPosition);
  for (int i = units.Count() - 1; i >= 0; i--) {
    Ptr<ActorBase> unit = units[size_t(i)];
    // One who stands at exactly the radius is spared.
    if (LVector2::Distance(unit->logicPosition, logicPosition) >= radius) continue;
    unit->AddBuff(nullptr, buffs);
    unit->ReduceHp(nullptr, damage, element, unit->logicPosition - logicPosition, 0, "", "");
  }
  ShowEffect(row.ParamValue1);
  Kill();
}
