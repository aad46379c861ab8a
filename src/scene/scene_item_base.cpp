#include "scene/scene_item_base.h"

#include "actors/body/battle_feedback.h"
#include "core/contacts/collider2d.h"
#include "engine/animator.h"
#include "map/drops/drop_stone.h"
#include "map/level/map_manager.h"
#include "scene/items/ice_items.h"

namespace {
template <class T>
Ptr<SceneItemBase> MakeSceneItem(Ptr<MapRoom> room) {
  return Make<T>(room);
}

// Which class runs the object of a tile code.
const std::map<MapEditorItemType, Ptr<SceneItemBase> (*)(Ptr<MapRoom>)> sceneItemClasses = {
    {MapEditorItemType::SceneItemStone, MakeSceneItem<SceneItemStone>},
    {MapEditorItemType::SceneItemWooden, MakeSceneItem<SceneItemWooden>},
    {MapEditorItemType::SceneItemGrass, MakeSceneItem<SceneItemGrass>},
    {MapEditorItemType::SceneItemBomb, MakeSceneItem<SceneItemBomb>},
    {MapEditorItemType::SceneItemDeco, MakeSceneItem<SceneItemBase>},
    {MapEditorItemType::SceneItemStoneIce, MakeSceneItem<SceneItemStoneIce>},
    {MapEditorItemType::SceneItemGrassIce, MakeSceneItem<SceneItemGrassIce>},
    {MapEditorItemType::SceneItemBreakItem, MakeSceneItem<SceneItemBreakItem>},
    {MapEditorItemType::SceneItemBombIce, MakeSceneItem<SceneItemBombIce>},
    {MapEditorItemType::SceneItemDropStone, MakeSceneItem<DropStone>},
    {MapEditorItemType::SceneItemDropExplosiveStone, MakeSceneItem<SceneItemStone>},
    {MapEditorItemType::SceneFuncFood, MakeSceneItem<SceneItemBase>},
};
}  // namespace

Ptr<SceneItemBase> CreateSceneItem(MapEditorItemType code, Ptr<MapRoom> room) {
  auto found = sceneItemClasses.find(code);
  return (found == sceneItemClasses.end() ? MakeSceneItem<SceneItemBase> : found->second)(room);
}

void SceneItemBase::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  isStatic = true;
  SetPosition(pos);
  mapRoom = room;
  if (SceneItemParameterCFG::items.ContainsKey(sceneValueId))
    sceneItemParameterVo = &SceneItemParameterCFG::items[sceneValueId];
}

void SceneItemBase::SetCollider(LayerType colliderLayer) {
  layer = colliderLayer;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  m_collider2DBase->SetSize(MapManager::textSize, MapManager::textSize, 0, 0);
}

void SceneItemBase::ShowEffect(const std::string& resName) { BattleFeedback::Effect(logicPosition, resName, 2); }

void SceneItemBase::PlayAnimation(const std::string& state) {
  if (auto* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play(state);
}
