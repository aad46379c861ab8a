// What the tutorial puts into its room, and what reports the player's progress with the event UpdateGuideStep.
#pragma once
#include "scene/items/scene_item_burn.h"

enum class GuideStepEnum {
  None,
  KillOverWall,
  PickUpEarthWall,
  FireWall,
  FireWallTrigger,
  PassFire,
  DoorTrigger,
  DoorLock,
  OpenDoor,
  GuideEnd
};

// A stretch of floor that notices the hero, and may keep some cells shut for as long as it lives.
class GuideTrigger : public BaseObject {
 public:
  using BaseObject::BaseObject;
  using BaseObject::ColliderEnter;

  void SetData(GuideStepEnum guideStepEnum, LVector2 pos, LFloat sizeX, LFloat sizeY, List<LVector2> posList);
  void SetPath(bool isWalkable);
  void Kill() override;
  void ColliderEnter(Ptr<Collider2DBase> other) override;

 private:
  double time = 0;  // engine seconds until which the hero is not noticed again
  GuideStepEnum guideStepEnum = GuideStepEnum::None;
  List<LVector2> posList;
};

// The hearth that opens the gate when it is lit.
class GuideFire : public SceneItemBurn {
 public:
  using SceneItemBurn::SceneItemBurn;

  void SetData(LVector2 gridPos, const std::string& resName, Ptr<MapRoom> mapRoom);
  void Fire() override;

 protected:
  void LoadFireEffect() override { ShowFire("Camp_fire", 0.2f); }
};
