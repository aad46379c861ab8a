/*
 * Puts the things of a room's tiles on their cells, hands them their row of parameters and turns
 * raw contacts into calls about fighters. A subclass calls SetItemData first, then gives itself a
 * square or round collider if it wants the ActorEnter, ActorStay and ActorExit hooks. The helpers
 * for animations and children do nothing while there is no view, so game logic may call them
 * without asking.
 */
#include "scene/scene_item_base.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "core/contacts/collider2d.h"
#include "engine/animation/animator.h"
#include "map/grid/map_grid.h"

void SceneItemBase::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  isStatic = true;
  SetPosition(pos);
  mapRoom = room;
  // A value without a row leaves the pointer unset, and Row() follows it unchecked: a subclass
  // whose tiles may lack a row must test it first.
  if (SceneItemParameterCFG::items.ContainsKey(sceneValueId))
    sceneItemParameterVo = &SceneItemParameterCFG::items[sceneValueId];
}

// A contact whose owner isn't a fighter ends here, as the cast gives none.
void SceneItemBase::ColliderEnter(Ptr<Collider2DBase> other) {
  if (Ptr<ActorBase> actor = As<ActorBase>(other->owner)) ActorEnter(*actor);
}
void SceneItemBase::ColliderStay(Ptr<Collider2DBase> other) {
  if (Ptr<ActorBase> actor = As<ActorBase>(other->owner)) ActorStay(*actor);
}
void SceneItemBase::ColliderExit(Ptr<Collider2DBase> other) {
  if (Ptr<ActorBase> actor = As<ActorBase>(other->owner)) ActorExit(*actor);
}

void SceneItemBase::SetCollider(LayerType colliderLayer, LFloat side) {
  layer = colliderLayer;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  m_collider2DBase->SetSize(side, side, 0, 0);
}

void SceneItemBase::SetRoundCollider(LayerType colliderLayer, LFloat radius) {
  layer = colliderLayer;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
  m_collider2DBase->SetSize(radius, 0, 0);
}

LVector2 SceneItemBase::Cell() const { return MapManager::GetGrid(logicPosition); }

// Half-open on both axes, so that a point on the edge between two neighbours belongs to one of
// them: with a half of 0.1, an offset of -0.1 is inside and 0.1 is outside.
bool SceneItemBase::Covers(LVector2 pos) const {
  constexpr LFloat half = MapManager::textSize / 2;
  LVector2 way = pos - logicPosition;
  return -half <= way.x && way.x < half && -half <= way.y && way.y < half;
}

List<Ptr<ActorBase>> SceneItemBase::UnitsWithin(LFloat distance) const {
  List<Ptr<ActorBase>> units = BattleUtil::GetAllUnits(mapRoom, logicPosition);
  units.RemoveAll([&](Ptr<ActorBase> unit) { return DistanceTo(*unit) > distance; });
  return units;
}

void SceneItemBase::ShowEffect(const std::string& resName, float seconds) {
  BattleFeedback::Effect(logicPosition, resName, seconds);
}

void SceneItemBase::PlayAnimation(const std::string& state) {
  if (auto* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play(state);
}

void SceneItemBase::ShowChild(const std::string& name, bool isShown) {
  if (Node* child = view ? view->Child(name) : nullptr) child->SetActive(isShown);
}

void SceneItemBase::SwapChild(const std::string& hidden, const std::string& shown) {
  ShowChild(hidden, false);
  ShowChild(shown, true);
}

void SceneItemBase::HideFirstChild() {
  if (Node* child = view ? view->Child(0) : nullptr) child->SetActive(false);
}
