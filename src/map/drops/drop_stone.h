// A rock that a quake shakes from above. It warns where it will land, strikes whoever stands there, and otherwise lies
// in the way for a while.
#pragma once
#include "scene/items/scene_item_stone.h"

class DropStone : public SceneItemStone {
 public:
  using SceneItemStone::SceneItemStone;
  static inline List<LVector2> dropStones;  // cells that one is falling or lying on

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override;

 private:
  void ShowFall();
  void Land();

  LVector2 grid;
  bool blocksWay = false;  // on a cell that was free before
};
