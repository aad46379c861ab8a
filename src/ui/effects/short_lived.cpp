// Components by which things end themselves, or outlive a scene.
#include "ui/effects/short_lived.h"

#include "core/services/event_system.h"
#include "engine/animation/tween.h"
#include "engine/graphics/particle_system.h"
#include "engine/zone.h"

void DelayDestroy::OnCreated() {
  Tween::Run(this, delayTime, [](float) {}).OnComplete([this] { node->Destroy(); });
}

namespace {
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

// Ends at a wall.
class DestroyWall : public Component {
 public:
  void OnShown() override {
    if (auto* zone = node->Get<Zone>())
      zone->onEnter = [this](Zone& other) {
        if (other.zone == ZoneLayer::Wall) node->Destroy();
      };
  }
};

// Leaves its tail behind when it ends: the tail flies along by itself, and fades for a while.
class TailDestroy : public Component {
 public:
  Handle<Node> tail;
  float delayTime = 0;

  void OnCreated() override { tail->SetParent(nullptr); }
  void OnFirstFrame() override { Follow(); }
  void Update() override { Follow(); }
  void OnDestroyed() override {
    if (!tail) return;
    for (ParticleSystem* particles : tail->GetAll<ParticleSystem>()) particles->loop = false;
    tail->DestroyAfter(delayTime);
  }
  FIELDS(tail, delayTime)

 private:
  void Follow() {
    if (tail) tail->SetWorldPosition(node->WorldPosition());
  }
};

// Takes the place of those of its name under the same parent: many of them would add up.
class OnlyOne : public Component {
 public:
  void OnShown() override {
    for (OnlyOne* other : node->Parent()->GetAll<OnlyOne>())
      if (other != this && other->node->name == node->name) other->node->Destroy();
  }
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
COMPONENT(DestroyWall);
COMPONENT(TailDestroy);
COMPONENT(OnlyOne);
COMPONENT(DontDestroy);
COMPONENT(Empty4Raycast);
}  // namespace
