/*
 * A figure that walks to where one clicks: a component on its view turns each click into a world
 * point for GoTo, which stores a path that UpdateLogic follows point by point.
 */
#include "scene/walker.h"

#include "core/camera_manager.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/input.h"
#include "map/map_manager.h"

namespace {
constexpr LFloat step = 0.035_lf;  // world units a logic frame

class ClickToWalk : public Component {
 public:
  Ptr<Walker> walker;
  void Update() override {
    if (!Input::PointerDown()) return;
    Vec2 place = InterfaceToWorld(Input::PointerPosition());
    walker->GoTo({LFloat(place.x), LFloat(place.y)});
  }
};
}  // namespace

void Walker::SetData(LVector2 pos) {
  SetPosition(pos);
  auto* figure = Node::Create("Walker")->Add<SpriteRenderer>();
  figure->sprite = FindSprite("HeadIcon/Head_1001");
  figure->node->SetSize({0.3f, 0.3f});
  figure->node->pivot = {0.5f, 0.2f};
  view = figure->node;
  CameraManager::Instance()->SetTarget(this);
  figure->node->Add<ClickToWalk>()->walker = this;
}

void Walker::GoTo(LVector2 pos) {
  auto found = MapManager::FindPath(MapManager::GetGrid(logicPosition), MapManager::GetGrid(pos));
  // If no path is found, the walker keeps to its old way.
  if (found) way = *found;
}

void Walker::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (way.IsEmpty()) return;
  LVector2 left = way[0] - logicPosition;
  // A rest no longer than one step is taken by landing exactly on the point, so the walker never
  // overshoots it.
  if (left.Magnitude() > step) logicPosition += left.Normalized() * step;
  else logicPosition = way[0], way.RemoveAt(0);
}
