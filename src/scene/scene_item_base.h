// What the tiles of a room place: crates, grass, traps, altars. Its view stands still on its cell.
#pragma once
#include "core/simulation/base_object.h"
#include "data/tables/world_tables.h"
#include "map/rooms/map_resource_item.h"

class SceneItemBase : public BaseObject {
 public:
  using BaseObject::BaseObject;
  const SceneItemParameterVo* sceneItemParameterVo = nullptr;  // none when the tile's value has no row

  // Whoever overrides it calls it first.
  virtual void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos);
  virtual void Break() {}   // a projectile struck it
  virtual void Mirror() {}  // turns its directions with the room

 protected:
  void SetCollider(LayerType layer);  // of one cell
  void ShowEffect(const std::string& resName);
  void PlayAnimation(const std::string& state);
};

// The object of a tile, made for the room; a code without a class of its own just stands there.
Ptr<SceneItemBase> CreateSceneItem(MapEditorItemType code, Ptr<MapRoom> room);
