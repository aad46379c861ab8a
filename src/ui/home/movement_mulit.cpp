/*
 * Walks a node along a path found on the map grid. MoveTo fills the queue of points, Update takes
 * one fixed step per call towards the front point and drops it when reached, and arrive turns true
 * once the queue is empty.
 */
#include "ui/home/movement_mulit.h"

#include "core/services/animation_name.h"
#include "map/grid/map_grid.h"

namespace {
constexpr float reachedWithin = 0.05f, shortestWalk = 0.01f;
constexpr float unitsPerPicture = 0.025f;
}  // namespace

void MovementMulit::MoveTo(Vec2 pos) {
  Vec2 here = node->position.XY();
  if (Length(pos - here) < shortestWalk) return;
  auto way = MapManager::FindPath(MapManager::GetGrid(LFloat(here.x), LFloat(here.y)),
                                  MapManager::GetGrid(LFloat(pos.x), LFloat(pos.y)));
  if (!way) return;
  arrive = false;
  paths.clear();
  for (LVector2 point : *way) paths.push_back(point.ToVector2());
  // The exact target takes the place of the path's last grid point.
  if (!paths.empty()) paths.pop_back();
  paths.push_back(pos);
  animationManager->Play(AnimationName::Run);
}

void MovementMulit::Stop() {
  paths.clear();
  arrive = true;
}

void MovementMulit::Update() {
  if (paths.empty()) return;
  Vec2 way = paths.front() - node->position.XY();
  float distance = Length(way);
  // A step of 0.025 is shorter than 0.05, so it can't overshoot the point.
  if (distance > reachedWithin) {
    if (way.x != 0) node->euler = {0, way.x > 0 ? 0.f : 180.f, 0};
    Vec2 step = way * (unitsPerPicture / distance);
    node->position.x += step.x;
    node->position.y += step.y;
    return;
  }
  paths.erase(paths.begin());
  if (!paths.empty()) return;
  arrive = true;
  animationManager->Play(AnimationName::Idle);
}

void MovementMulit::OnDestroyed() {
  if (playerHeadBar) playerHeadBar->node->Destroy();
}
