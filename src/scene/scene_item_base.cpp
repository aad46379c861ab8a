#include "scene/scene_item_base.h"

#include "map/map_room.h"

namespace {
template <class T>
Ptr<SceneItemBase> MakeSceneItem(Ptr<MapRoom> room) {
  return Make<T>(room);
}

// Which class runs the object of a tile code.
const std::map<MapEditorItemType, Ptr<SceneItemBase> (*)(Ptr<MapRoom>)> sceneItemClasses = {
    {MapEditorItemType::SceneItemDeco, MakeSceneItem<SceneItemBase>},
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
