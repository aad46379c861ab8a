#include "scene/items/scene_item_stone.h"

#include "map/level/map_manager.h"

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
  MapManager::SetPathData(MapManager::GetGrid(logicPosition));
}
