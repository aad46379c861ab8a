// Things that travel round a loop of cells and pause at each.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/scene_item_base.h"

class SceneTrapMover : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void Mirror() override;

 protected:
  // As the rows write them: cells from its own, half the step of a frame in 1/1000 unit, ms.
  void SetWay(const std::string& offsets, const std::string& speed, const std::string& pause);
  bool IsWaiting() const;
  bool IsArriving() const;  // the next step ends the leg
  LVector2 Step() const { return 2 * (direct * speed); }
  void Advance();
  void SmokeAtStartAndStop();

  List<LVector2> offsetPosList, posList;
  int currIndex = 0;  // of the place that it makes for
  LVector2 direct;

 private:
  void UpdateDirect();

  LFloat speed, pauseTime, nextTime;
  bool isMoving = false, showEffect = false;
};

// A platform that carries heroes, also over holes.
class SceneTrapMoveGround : public SceneTrapMover {
 public:
  using SceneTrapMover::SceneTrapMover;
  static inline auto& sceneTrapMoveGround = PerMap<List<Ptr<SceneTrapMoveGround>>>();
  static bool CanStand(LVector2 pos);

  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void OnRemoved() override { sceneTrapMoveGround.Remove(this); }

 private:
  LVector2 RidersStep() const;
};

// A spiked ball. It strikes one fighter a second.
class SceneTrapMoveSnag : public SceneTrapMover {
 public:
  using SceneTrapMover::SceneTrapMover;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;

 private:
  void ActorEnter(ActorBase& actor) override;
  void ActorStay(ActorBase& actor) override { ActorEnter(actor); }
  LFloat effectTime;
};

// Throws back whoever touches it. With only one place to be, it is also in the way.
class SceneTrapBouncyBall : public SceneTrapMover {
 public:
  using SceneTrapMover::SceneTrapMover;
  void SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) override;
  void UpdateLogic() override;
  void Bounce(ActorBase& actor);
};

// The unseen skin of such a ball.
class SceneItemBouncy : public SceneItemBase {
 public:
  using SceneItemBase::SceneItemBase;
  void SetData(Ptr<SceneTrapBouncyBall> ball);
  void UpdateLogic() override;

 private:
  void ActorEnter(ActorBase& actor) override;

  Ptr<SceneTrapBouncyBall> casterBall;
  bool isRecovering = false;
};
