/*
 * Follows a figure or a node at a fixed depth, a part of the way each picture. SetTarget stores
 * one of the two and clears the other; for a figure, LateUpdate waits for the view, jumps to it
 * and follows it from then on. Shakes move the camera's own node below trans, and Shake also holds
 * the following until it ends.
 */
#include "core/services/camera_manager.h"

#include "actors/body/actor_data.h"
#include "data/player/client_data.h"
#include "engine/animation/tween.h"

COMPONENT(CameraManager);

namespace {
constexpr float kept = 0.8f;  // of the way to the goal, each picture
constexpr float cameraDepth = -100;
}  // namespace

void CameraManager::OnCreated() {
  trans = node;
  if (!mainCamera) {  // made on first use, in a scene that has none
    mainCamera = Node::Create("mainCamera", node)->Add<WorldCamera>();
    skybox = mainCamera->node->Add<SkyBox>();
  }
  originSize = mainCamera->size;
}

void CameraManager::SetTarget(Ptr<BaseObject> actorBase) {
  targetBase = actorBase;
  targetTransform = nullptr;
}

void CameraManager::SetTarget(Node* value, bool isForcePos) {
  targetBase = nullptr;
  targetTransform = value;
  if (isForcePos && value) Place(value->WorldPosition());
}

void CameraManager::Place(Vec3 target) { trans->SetWorldPosition({target.x, target.y, cameraDepth}); }

void CameraManager::LateUpdate() {
  if (!targetTransform) {
    if (!targetBase || !targetBase->view) return;
    targetTransform = targetBase->view;
    Place(targetTransform->WorldPosition());
    return;
  }
  if (!canCameraMove) return;
  Vec3 goal = targetTransform->WorldPosition(), at = trans->WorldPosition();
  // From 0 to a goal of 10 this gives 2, then 3.6: a fifth of the distance left each time.
  Place(goal + (at - goal) * kept);
}

void CameraManager::Shake(float duration, float stren, int vibrato, std::function<void()> complete) {
  canCameraMove = false;
  Tween::ShakePosition(mainCamera->node, duration, stren, vibrato).OnComplete([this, complete] {
    canCameraMove = true;
    if (complete) complete();
  });
}

void CameraManager::World7Shake(float duration, float stren, int vibrato, Ptr<MapRoom> mapRoom) {
  // Without a room the shake is for everyone.
  if (!mapRoom || ClientData::IsIn(mapRoom)) Tween::ShakePosition(mainCamera->node, duration, stren, vibrato);
}

// Taken from originSize, so calls do not add up: 0.5 and then 1 gives the first size again.
void CameraManager::NearCamera(float value) { mainCamera->size = originSize * value; }
void CameraManager::ShowSkyBox(bool isShow) { skybox->isEnabled = isShow; }
void CameraManager::SetCameraGray(bool bol) { mainCamera->grey = bol; }
void CameraManager::SetSetCameraGrayRampOffset(float value) { mainCamera->greyOffset = value; }
