#include "ui/world/draw_order.h"

#include "actors/body/actor_base.h"
#include "core/simulation/game_data.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/time.h"
#include "engine/zone.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_resource_item.h"
#include "map/rooms/map_room.h"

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

// Roughly: a boss is about as wide as he is tall.
bool StandsBehindBoss(const ActorData& hero, Vec2 place) {
  if (!hero.mapRoom) return false;
  for (const auto& [camp, units] : hero.mapRoom->allUnits)
    for (Ptr<ActorBase> unit : units) {
      Node* head = unit->actorData->HasBossBar() && unit->view ? unit->view->FindDeep("HeadPos") : nullptr;
      if (!head) continue;
      Vec2 feet = unit->view->WorldPosition().XY(), away = place - feet;
      float height = head->WorldPosition().y - feet.y;
      if (away.y > 0 && away.y < height && std::abs(away.x) < 0.7f * height) return true;
    }
  return false;
}

// The top of a wall hides the cell behind it. Who stands there shows faintly through it, and so does a hero through
// a boss.
class SeenThroughWalls : public Drawable {
 public:
  void OnCreated() override {
    figure = node->Get<SpriteRenderer>();
    layer = SortingLayer::SceneUp, order = 1;
  }
  void Draw(Batcher& batcher, const Affine& world, float alpha) override {
    Vec2 cell = world.Apply({}) * (1 / MapManager::textSize.ToFloat());
    Ptr<MapResourceItem> inFront = MapManager::mapGird.Get(int(cell.x), int(cell.y) - 1);
    if (inFront && inFront->itemType == MapEditorItemType::Wall) figure->Draw(batcher, world, alpha * 0.4f);
    else if (IsHeroBehindBoss(world.Apply({}))) figure->Draw(batcher, world, alpha * 0.55f);
  }

 private:
  bool IsHeroBehindBoss(Vec2 place) const {
    for (Ptr<ActorData> hero : GameData::actorDatas)
      if (hero->actorBase && hero->actorBase->view == node->Parent()) return StandsBehindBoss(*hero, place);
    return false;
  }

  Handle<SpriteRenderer> figure;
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
}  // namespace
