// Ground that gives way under one's feet, or takes them along.
#pragma once
#include "core/services/event_system.h"
#include "core/simulation/lifetimes.h"
#include "scene/scene_item_base.h"

// A floor over a hole. Stepped on, it cracks, is gone and forms again, a second each.
class SceneTrapDrop : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  static inline auto& sceneTrapDrop = PerMap<List<Ptr<SceneTrapDrop>>>();
  static bool CanStand(LVector2 pos);

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override { sceneTrapDrop.Remove(this); }

 private:
  enum class DropGroundState { Stand, PreBreak, Broken, ReStand };
  void ActorEnter(ActorBase& actor) override;
  void Become(DropGroundState state);
  void UpdateRender();

  DropGroundState currStatus = DropGroundState::Stand;
  LFloat stateOverTime;
};

// Bears every step, and falls for good after a quake in its room.
class SceneTrapFragileFloor : public SceneTrapDrop {
 public:
  using SceneTrapDrop::SceneTrapDrop;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void OnRemoved() override;

 private:
  void ActorEnter(ActorBase& actor) override {}
  void BeginBreak(const EventData& quake);

  bool canTrigger = true;
};

// Pushes heroes, as far as walls and holes let it.
class SceneTrapMoveSand : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  void EffectActor(ActorBase& hero);
  LVector2 push;  // of a frame
};

// Flowing water that carries heroes, whatever lies ahead.
class SceneTrapRiptide : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  LVector2 flow;  // of a frame
};
