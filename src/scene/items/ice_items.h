// Frozen things that tiles place.
#pragma once
#include "scene/items/scene_item_burn.h"

// Melts at the first flame.
class SceneItemStoneIce : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override { Kill(); }
  void Break() override { Kill(); }
  void Kill() override;
};

// Chills whoever walks over it.
class SceneItemGrassIce : public SceneItemGrass {
 public:
  using SceneItemGrass::SceneItemGrass;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  void ActorEnter(ActorBase& actor) override { Chill(actor, 0.12_lf); }
  void ActorStay(ActorBase& actor) override { Chill(actor, 0.1_lf); }
  void Chill(ActorBase& actor, LFloat reach);
};

// Bursts two seconds after it was struck. Fire thaws it, water makes it as it was.
class SceneItemBombIce : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override;
  void Break() override;
  void DeFire() override;
  void FireOver() override;
  void UpdateLogic() override;

 private:
  bool canChange = true;     // neither lit nor struck
  bool isCountDown = false;  // since breakTime
  LFloat breakTime;
};
