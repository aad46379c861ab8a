// Things that stand further down are drawn above those behind them.
#include "engine/graphics/sprite_renderer.h"
#include "engine/time.h"
#include "engine/zone.h"

namespace {
// Down the screen, 1000 steps a world unit.
int OrderAt(const Node& node, int offset) { return int(float(offset) - 1000 * node.WorldPosition().y); }

class UpdateOrderStatic : public Component {
 public:
  int offset = 0;
  Maybe<Node> root;
  Handle<Drawable> spriteRender;

  void OnFirstFrame() override {
    spriteRender = node->Get<Drawable>();
    if (!root)
      for (root = node; root->Parent() && root->Parent()->Parent();) root = root->Parent();
    Sort();
  }
  void Sort() {
    if (spriteRender && root) spriteRender->order = OrderAt(*root, offset);
  }
  FIELDS(offset, root)
};

class UpdateOrderDynamic : public UpdateOrderStatic {
 public:
  void Update() override { Sort(); }
};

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

COMPONENT(UpdateOrderStatic);
COMPONENT(UpdateOrderDynamic);
COMPONENT(ObstacleTransparente);
COMPONENT(MatchSprite);
}  // namespace
