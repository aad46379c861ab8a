// Traps with a beat of their own, whether anybody is near or not.
#pragma once
#include "scene/scene_item_base.h"

// Spikes that are up, flat and down in turn. Whoever touched them while up is stabbed once he is on their cell.
class SceneTrapLurker : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  enum class LurkerTrapStatusType { Up = 1, Flat, Down };
  void ActorEnter(ActorBase& actor) override;
  void ActorExit(ActorBase& actor) override { actorList.Remove(&actor); }
  void ChangeStatus();
  void Become(LurkerTrapStatusType status);
  void Stab(ActorBase& actor);

  LurkerTrapStatusType currStatus = LurkerTrapStatusType::Down;
  LFloat stateOverTime;  // the first state is over at once
  bool isWarning = false;
  List<Ptr<ActorBase>> actorList;  // they touch it, but aren't on it yet
};

// Shocks everybody around it.
class SceneTrapElectric : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  void Effect();
  LFloat period, damageTime;
  bool isReady = false;
};

// Fires a beam to one side.
class SceneTrapReleaseSkill : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  LVector2 dir;

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void Mirror() override;
  void UpdateLogic() override;

 private:
  void RealeaseSkill();
  Ptr<SkillData> skillData;
  LFloat period, releaseTime;
  bool isReady = false;
};

class SceneTrapBubbleMachine : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  LFloat intervalTime, shotTime;
};

// Drifts and bounces until it bursts on somebody, whom it gives a buff or rids of one.
class SceneItemBubble : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void ColliderWall(LVector2 colliderPos) override;
  void ColliderEnter(Ptr<Collider2DBase> other) override;
  using SceneItemBase::ColliderEnter;
  void Kill() override;

 private:
  enum class BubbleType { O2 = 1, poison };
  void ActorEnter(ActorBase& actor) override;

  LVector2 direct;
  LFloat speed;
};
