// Components by which things end themselves, or outlive a scene.
#include "core/event_system.h"
#include "engine/prefab.h"

namespace {
class DelayDestroy : public Component {
 public:
  float delayTime = 0;
  void OnCreated() override { node->DestroyAfter(delayTime); }
  FIELDS(delayTime)
};

// Goes when something happens.
class DestroyEffect : public Component {
 public:
  std::string eventType;
  void OnShown() override { EventSystem::AddEvent(eventType, {this, &DestroyEffect::End}); }
  void OnHidden() override { EventSystem::RemoveEvent(eventType, {this, &DestroyEffect::End}); }
  FIELDS(eventType)

 private:
  void End() { node->Destroy(); }
};

class DontDestroy : public Component {
 public:
  void OnCreated() override { SceneTree::KeepAcrossScenes(node); }
};

// Takes hits and shows nothing.
class Empty4Raycast : public Component {
 public:
  void OnCreated() override { node->takesHits = true; }
};

COMPONENT(DelayDestroy);
COMPONENT(DestroyEffect);
COMPONENT(DontDestroy);
COMPONENT(Empty4Raycast);
}  // namespace
