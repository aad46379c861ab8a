#include "ui/world/draw_order.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/random.h"
#include "engine/time.h"
#include "engine/zone.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_resource_item.h"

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

// The top of a wall hides the cell behind it, and a boss more than that. Who stands there shows faintly through them.
class SeenThroughWalls : public Drawable {
 public:
  void OnCreated() override {
    figure = node->Get<SpriteRenderer>();
    layer = SortingLayer::SceneUp;
  }
  void Update() override {
    Vec2 feet = node->WorldPosition().XY();
    bool isBehindFigure = Zone::At(feet, ZoneLayer::BehindFigure);
    isHidden = isBehindFigure || IsBehindWall(feet);
    order = isBehindFigure ? 2 : 1;  // above what shows of that figure, when a wall hides it as well
  }
  void Draw(Batcher& batcher, const Affine& world, float alpha) override {
    if (isHidden) figure->Draw(batcher, world, alpha * 0.5f);
  }

 private:
  static bool IsBehindWall(Vec2 feet) {
    Vec2 cell = feet * (1 / MapManager::textSize.ToFloat());
    Ptr<MapResourceItem> inFront = MapManager::mapGird.Get(int(cell.x), int(cell.y) - 1);
    return inFront && inFront->itemType == MapEditorItemType::Wall;
  }

  Handle<SpriteRenderer> figure;
  bool isHidden = false;
};

// Stands a little beside its place, and perhaps mirrored, so that a meadow is no carpet.
class Strewn : public Component {
 public:
  void OnCreated() override {
    constexpr float aside = 0.025f, larger = 0.08f;  // world units; part of its size
    node->position = node->position + Vec3{RandomFloat(-aside, aside), RandomFloat(-aside, aside), 0};
    float size = RandomFloat(1 - larger, 1 + larger);
    node->scale = {RandomInt(0, 2) ? size : -size, size, 1};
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
COMPONENT(SeenThroughWalls);
COMPONENT(MatchSprite);
COMPONENT(Strewn);
}  // namespace
