#include "ui/world/draw_order.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/time.h"
#include "engine/zone.h"

COMPONENT(UpdateOrderStatic);
COMPONENT(UpdateOrderDynamic);

namespace {
// Makes what stands in front of it see-through.
class ObstacleTransparente : public Component {
 public:
  Handle<SpriteRenderer> lastRenderer;
  double checkTime = 0;

  void Update() override {
    constexpr double secondsBetweenChecks = 0.2;
    if (Time::now < checkTime) return;
    checkTime = Time::now + secondsBetweenChecks;
    Zone* obstacle = Zone::At(node->WorldPosition().XY(), ZoneLayer::ObstacleTransparente);
    auto* renderer = obstacle ? obstacle->node->GetInChildren<SpriteRenderer>() : nullptr;
    if (obstacle && !renderer) return;
    if (lastRenderer && lastRenderer != renderer) lastRenderer->color = {1, 1, 1, 1};
    if (renderer) renderer->color = {1, 1, 1, 0.5f};
    lastRenderer = renderer;
  }
};

// Puts a sprite's lower left corner on the world's origin.
class MatchSprite : public Component {
 public:
  bool autoMatch = true;
  Handle<SpriteRenderer> render;

  void OnCreated() override {
    Rect bounds = render->Bounds();
    if (autoMatch) render->node->SetWorldPosition({bounds.width / 2, bounds.height / 2, 0});
  }
  FIELDS(autoMatch, render)
};

COMPONENT(ObstacleTransparente);
COMPONENT(MatchSprite);
}  // namespace
