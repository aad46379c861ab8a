// Floors and plants that fire and water reach like all that burns, each with an answer of its own.
#pragma once
#include "scene/items/scene_item_burn.h"
#include "scene/items/scene_item_stone.h"

// Burns until water comes, and again some time later.
class SceneTrapFireGround : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override;
  void FireFromNeighbour() override;
  void DeFire() override;
  void FireOver() override {}

 private:
  LFloat wetUntil;  // logic time
  void ShowDeFireEffect() override { ShowEffect(Row().ParamValue1); }
};

// Pricks. It wilts in two steps: one for each shot, or one a second once it was lit.
class SceneTrapDamageCacti : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override;
  void Break() override;
  void Kill() override;

 private:
  bool Wilt();  // true when nothing is left of it
  void BurnOn();

  Ptr<SceneItemThorn> thorn;
  bool canfire = true;
  int curType = 1;  // 1 whole, 2 damaged, 3 wilted
};

// A bush that a shot destroys, unless water has hardened it. Fire dries it again.
class SceneTrapDinas : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Fire() override;
  void DeFire() override;
  void Break() override;

 private:
  enum class DinasStatus { Dry, Moist, ChangeToDry };
  void Become(DinasStatus status, const std::string& state);
  DinasStatus currStatus = DinasStatus::Dry;
};

// Water makes it poisonous, once and for four seconds.
class SceneTrapPoisonGrass : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void Fire() override {}
  void DeFire() override;

 private:
  enum class PoisonGrassStatus { Idle, BePosion, NoPosion };
  void ActorEnter(ActorBase& actor) override;
  void ActorStay(ActorBase& actor) override { ActorEnter(actor); }
  void ChangeToNoPoison();

  PoisonGrassStatus currStatus = PoisonGrassStatus::Idle;
  bool BePoisonIsOK = true;  // its seconds don't run yet
};

// Dry mud. Water makes it sticky for a while, again and again.
class SceneTrapSediment : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void Fire() override {}
  void DeFire() override { isMoist = true; }

 private:
  void ActorEnter(ActorBase& actor) override;
  void ActorStay(ActorBase& actor) override;
  void ChangeToDry();

  bool isMoist = false;
  bool isChanging = false;  // it has begun to dry
};
