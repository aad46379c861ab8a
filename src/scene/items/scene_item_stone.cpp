/*
 * Sets up solid things and the thorns of a plant, giving each its collider and its answer to being
 * broken or touched.
 */
#include "scene/items/scene_item_stone.h"

#include "core/contacts/collider2d.h"
#include "map/grid/map_grid.h"
#include "scene/traps/trap_words.h"

void SceneItemStone::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}

void SceneItemBreakItem::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Obstacle);
}

void SceneItemBreakItem::Kill() {
  SceneItemBase::Kill();
  ShowBreakEffect();
  // Opens the cell for walkers, now that the obstacle is gone.
  MapManager::SetPathData(Cell());
}

void SceneItemThorn::SetData(LVector2 pos, LFloat size, const std::string& damageValue_, LFloat damageInterval_) {
  SetPosition(pos);
  SetCollider(LayerType::Skill, size);
  constexpr LFloat bodyHeight = 0.06_lf;  // of a body's circle over its feet: so it pricks alike from all sides
  // Adjusts the collider that SetCollider has just set up, so the two can't change places.
  m_collider2DBase->SetSize(size, size, 0, bodyHeight);
  damageValue = damageValue_;
  damageInterval = damageInterval_;
}

void SceneItemThorn::ActorEnter(ActorBase& actor) {
  // damageTime belongs to the thorn and not to the actor: with an interval of 1, a prick at 5
  // spares another who enters at 5.4.
  if (IsDue(damageTime, damageInterval)) actor.ReduceHp(nullptr, damageValue, 0, LVector2::zero, 0, "", "");
}
