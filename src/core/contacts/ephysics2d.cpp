/*
 * Walks a point along a line and asks at each step what it is in. Both raycasts keep the point in
 * hit.hitPos, which HasCollider and IsObstacleCell read; these fill in the normal and the object
 * only on a hit. The start is tested before the first step.
 */
#include "core/contacts/ephysics2d.h"
#include "actors/body/actor_base.h"
#include "map/grid/map_grid.h"

namespace {
LVector2 RayStep(LVector2 direct) { return direct.Normalized() * MapManager::textSize * 0.2_lf; }

// A fallen friend's ghost still wanders about.
bool IsDead(Ptr<BaseObject> object) {
  Ptr<ActorBase> actor = As<ActorBase>(object);
  return actor && actor->actorData && actor->actorData->isDead;
}

bool Touches(const Collider2DBase& collider, LVector2 pos, LFloat radius) {
  if (collider.colliderType == ColliderType::Circle)
    return LVector2::Distance(pos, collider.Pos) < collider.raduis + radius;
  LFloat halfWidth = collider.width / 2, halfHeight = collider.height / 2;
  // Left and bottom edges belong to the rectangle, right and top ones don't. The radius counts for
  // circles only.
  return collider.Pos.x - halfWidth <= pos.x && pos.x < collider.Pos.x + halfWidth &&
         collider.Pos.y - halfHeight <= pos.y && pos.y < collider.Pos.y + halfHeight;
}

bool IsObstacleCell(LVector2 direct, EHit2D& hit) {
  if (!MapManager::mapObstacles.Contains(MapManager::Key(MapManager::GetGrid(hit.hitPos)))) return false;
  hit.normal = MapManager::GetNormal(direct, hit.hitPos);
  return true;
}
}  // namespace

EHit2D EPhysics2D::RaycastLine(LVector2 originPos, LVector2 direct, LFloat length, Ptr<BaseObject> excluded,
                               LFloat radius) {
  EHit2D hit{.hitPos = originPos};
  if (direct.Magnitude() == 0) return hit;
  LVector2 step = RayStep(direct);
  do {
    if (HasCollider(LayerType::Actor, direct, hit, excluded, radius) ||
        HasCollider(LayerType::Obstacle, direct, hit, excluded) || IsObstacleCell(direct, hit))
      return hit;
    // With steps of 0.04 and a length of 0.1, the points at 0, 0.04 and 0.08 are tested, and a
    // miss ends at 0.12.
    hit.hitPos += step;
  } while (LVector2::Distance(hit.hitPos, originPos) < length);
  return hit;
}

bool EPhysics2D::RaycastObstacle(LVector2 originPos, LVector2 direct, LFloat length, bool needMove, EHit2D& eHit2D) {
  eHit2D = {.hitPos = originPos};
  if (direct.Magnitude() == 0) return false;
  LVector2 step = RayStep(direct);
  while (!HasCollider(LayerType::Obstacle, direct, eHit2D, nullptr) && !IsObstacleCell(direct, eHit2D)) {
    eHit2D.hitPos += step;
    if (LVector2::Distance(eHit2D.hitPos, originPos) >= length) return false;
  }
  // When the start itself is blocked, this lands one step behind it.
  if (needMove) eHit2D.hitPos -= step;
  return true;
}

bool EPhysics2D::HasCollider(LayerType layerType, LVector2 direct, EHit2D& eHit2D, Ptr<BaseObject> excluded,
                             LFloat radius) {
  // The first match in the order of registration wins, not the nearest. Without an excluded owner
  // nobody is left out.
  for (Ptr<Collider2DBase> collider : Collider2DManager::Of(layerType)) {
    if (!collider->enable || (excluded && collider->owner == excluded)) continue;
    if (!Touches(*collider, eHit2D.hitPos, radius) || IsDead(collider->owner)) continue;
    eHit2D.hitObj = collider->owner;
    if (collider->colliderType == ColliderType::Rect)
      eHit2D.normal = MapManager::GetNormal(direct, collider->owner->logicPosition);
    return true;
  }
  return false;
}
