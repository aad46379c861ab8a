// What brings monsters, or with luck a chest, into a room.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/items/scene_item_stone.h"

class SceneItemGrass;

// A shot hatches it. Its cells are never turned with the room.
class SceneTrapMonsterBall : public SceneItemBreakItem {
 public:
  using SceneItemBreakItem::SceneItemBreakItem;
  void Break() override;
};

// A coop that the big hen breaks open with her charge.
class SceneTrapChikenHouse : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  static inline auto& houses = PerMap<List<Ptr<SceneTrapChikenHouse>>>();
  bool damaged = false;

  void BreakOut(Ptr<ActorBase> caster, uint32_t id);  // lets out hens of this actor row, who then are the caster's
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override { houses.Remove(this); }
};

// Acts on the cells that its row lists around it.
class SceneTrapNest : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void Mirror() override;
  List<LVector2> ListedCells() const;

 protected:
  List<LVector2> offsetPosList;
};

// Hops through the grass, and springs when a hero walks into it or its grass burns down.
class SceneTrapMoveGrass : public SceneTrapNest {
 public:
  using SceneTrapNest::SceneTrapNest;
  void TriggerTrap();
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override { MoveInto(nullptr); }

 private:
  void ActorEnter(ActorBase& actor) override;
  void Hop(LVector2 side);
  void MoveInto(Ptr<SceneItemGrass> grass);

  Ptr<SceneItemGrass> grassItem;  // none until its first hop
  LFloat interval, pauseTime;
  bool isReady = false;
};

// A floor button that the first hero sets off.
class SceneTrapButton : public SceneTrapNest {
 public:
  using SceneTrapNest::SceneTrapNest;

 protected:
  void SetButton(const std::string& offsets);
  virtual void EnterShow() {}
  virtual void ShowContent() = 0;
  virtual void ExitShow() = 0;

 private:
  void ActorEnter(ActorBase& actor) override;
  void ActorExit(ActorBase& actor) override;
  bool isTrigger = false;
};

// A chest on one of its cells, or a group of monsters on all.
class SceneTrapSwitch : public SceneTrapButton {
 public:
  using SceneTrapButton::SceneTrapButton;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  enum class SwitchTrapType { Gift = 1, Monster };
  void EnterShow() override { SwapChild("Active", "Hide"); }
  void ShowContent() override;
  void ExitShow() override { SwapChild("Down", "Active"); }
};

// The ground trembles on its cells; then each holds a chest or a monster.
class SceneTrapSkill : public SceneTrapButton {
 public:
  using SceneTrapButton::SceneTrapButton;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;

 private:
  void ShowContent() override;
  void ExitShow() override { SwapChild("Active", "Down"); }
  void Spawn();
};
