// Binds nodes to one of the two cameras.
#include "core/services/camera_manager.h"

namespace {
// Stays in the middle of what the world's camera shows.
class FollowCamera : public Component {
 public:
  void LateUpdate() override {
    if (WorldCamera* camera = CameraManager::Instance()->mainCamera)
      node->SetWorldPosition(camera->node->WorldPosition());
  }
};

// Draws its node with the interface, wherever it stands.
class CanvasCamera : public Component {
 public:
  void OnCreated() override { node->space = Space::Interface; }
};

COMPONENT(FollowCamera);
COMPONENT(CanvasCamera);
}  // namespace
