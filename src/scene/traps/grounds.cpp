/*
 * Floors that give way under heroes, and sand and water that move them. A drop floor runs a timed
 * cycle: a step starts it, UpdateLogic carries it on, and Become changes state, timer, collider
 * and look together. The fragile floor reuses that registration, so CanStand finds both kinds in
 * one list, but a quake event ends it instead of a step. Sand and current work out a step from
 * their row at set-up and apply it in UpdateLogic to the heroes they cover.
 */
#include "scene/traps/grounds.h"

#include "actors/body/accessory_type.h"
#include "core/contacts/collider2d.h"
#include "core/services/event_type.h"
#include "map/grid/map_grid.h"
#include "scene/traps/trap_words.h"

using namespace Trap;

bool SceneTrapDrop::CanStand(LVector2 pos) {
  // The first floor found over the point decides, and a point without one gives false. PreBreak
  // and ReStand still bear.
  for (Ptr<SceneTrapDrop> floor : sceneTrapDrop)
    if (floor->Covers(pos)) return floor->currStatus != DropGroundState::Broken;
  return false;
}

void SceneTrapDrop::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Terrain);
  UpdateRender();
  sceneTrapDrop.Add(this);
}

void SceneTrapDrop::ActorEnter(ActorBase&) {
  if (currStatus == DropGroundState::Stand) Become(DropGroundState::PreBreak);
}

void SceneTrapDrop::UpdateLogic() {
  using enum DropGroundState;
  SceneItemBase::UpdateLogic();
  if (currStatus == Stand || stateOverTime >= Now()) return;
  // Stand is left through ActorEnter, the other states by time: stepped on at 10, the floor is
  // gone just after 11, forms again after 12 and is whole after 13.
  Become(currStatus == PreBreak ? Broken : currStatus == Broken ? ReStand : Stand);
}

void SceneTrapDrop::Become(DropGroundState state) {
  currStatus = state;
  stateOverTime = Now() + 1;
  m_collider2DBase->enable = state == DropGroundState::Stand || state == DropGroundState::PreBreak;
  UpdateRender();
}

void SceneTrapDrop::UpdateRender() {
  using enum DropGroundState;
  if (currStatus == PreBreak) ShowEffect(Row().ParamValue1);
  if (currStatus == ReStand) ShowEffect(Row().ParamValue2);
  ShowChild("Stand", currStatus == Stand);
  ShowChild("Breake", currStatus == PreBreak || currStatus == ReStand);
}

void SceneTrapFragileFloor::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapDrop::SetItemData(room, sceneValueId, pos);
  EventSystem::AddEvent(EventType::World7Shake, {this, &SceneTrapFragileFloor::BeginBreak});
}

void SceneTrapFragileFloor::BeginBreak(const EventData& quake) {
  // The room is compared first, so a quake elsewhere doesn't use up canTrigger.
  if (quake.data.Get<Ptr<MapRoom>>() != mapRoom || !std::exchange(canTrigger, false)) return;
  PlayAnimation("Broken");
  DelayDo(Milli(Row().ParamValue1), [this] { Kill(); });
}

void SceneTrapFragileFloor::OnRemoved() {
  SceneTrapDrop::OnRemoved();
  EventSystem::RemoveEvent(EventType::World7Shake, {this, &SceneTrapFragileFloor::BeginBreak});
}

void SceneTrapMoveSand::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  push = Direction(Row().ParamValue1) * Milli(Row().ParamValue2);
}

void SceneTrapMoveSand::UpdateLogic() {
  ForEachHero([&](ActorBase& hero) {
    if (Covers(hero.logicPosition)) EffectActor(hero);
  });
}

void SceneTrapMoveSand::EffectActor(ActorBase& hero) {
  Ptr<const AccessoryVo> worn;
  if (!IsHero(hero) || !hero.actorData->GetAccessoryByGroup(AccessoryGroup::SandShoes, worn)) hero.UpdatePosition(push);
}

void SceneTrapRiptide::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  MapManager::mapWater.Add(MapManager::Key(Cell()));
  flow = 2 * (Direction(Row().ParamValue1) * Milli(Row().ParamValue2));
  constexpr const char* states[] = {"Up", "Down", "Left", "Right"};
  // Text 1 picks Up and 4 picks Right; 0 wraps to a huge unsigned number and so plays nothing.
  if (uint32_t side = ToUInt(Row().ParamValue1) - 1; side < std::size(states)) PlayAnimation(states[side]);
}

void SceneTrapRiptide::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  ForEachHero([&](ActorBase& hero) {
    if (Covers(hero.logicPosition)) hero.logicPosition += flow;
  });
}
