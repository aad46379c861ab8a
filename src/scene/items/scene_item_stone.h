// Solid things that neither burn nor freeze.
#pragma once
#include "scene/scene_item_base.h"

class SceneItemStone : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
};

// A projectile shatters it.
class SceneItemBreakItem : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Break() override { Kill(); }
  void Kill() override;

 protected:
  void ShowBreakEffect() { ShowEffect(sceneItemParameterVo->ParamValue1); }
};
