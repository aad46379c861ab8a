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
  void ShowBreakEffect() { ShowEffect(Row().ParamValue1); }
};

// The unseen prickles of a plant. They hurt whoever begins to touch them, and then nobody for a while.
class SceneItemThorn : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetData(LVector2 pos, LFloat size, const std::string& damageValue, LFloat damageInterval);

 private:
  void ActorEnter(ActorBase& actor) override;

  std::string damageValue;
  LFloat damageInterval, damageTime;
};
