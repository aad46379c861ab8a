// Moves the camera after the figure that the player should see. It stands in the start scene, with the camera on a node
// of its own below it, so that a shake adds to the way the camera goes.
#pragma once
#include "core/simulation/base_object.h"
#include "engine/graphics/world_camera.h"
#include "engine/singleton.h"

class CameraManager : public Singleton<CameraManager> {
 public:
  Handle<WorldCamera> mainCamera;
  Handle<SkyBox> skybox;
  bool canCameraMove = true;
  float originSize = 0;
  Node* trans = nullptr;
  Handle<Node> targetTransform;
  Ptr<BaseObject> targetBase;

  void OnCreated() override;
  void LateUpdate() override;

  void SetTarget(Ptr<BaseObject> actorBase);  // jumps to his view as soon as there is one
  void SetTarget(Node* value, bool isForcePos = false);

  void Shake(float duration, float stren, int vibrato, std::function<void()> complete);  // stands still meanwhile
  void World7Shake(float duration, float stren, int vibrato, Ptr<MapRoom> mapRoom);      // only for who is in that room
  void NearCamera(float value);                                                          // 0.5: half as much is seen
  void ShowSkyBox(bool isShow);
  void SetCameraGray(bool bol);
  void SetSetCameraGrayRampOffset(float value);

  FIELDS(mainCamera, skybox)

 private:
  void Place(Vec3 target);
};
