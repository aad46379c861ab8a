/*
 * Turns the places of target and hero into screen points after the camera has moved, and hides the
 * marker while the target is in view. Otherwise the marker goes where the line from hero to target
 * meets a frame set in from the screen's edges. Zero is the middle of the screen.
 */
#include "ui/world/head_guide.h"

#include "actors/hero/actor_player.h"
#include "data/player/client_data.h"
#include "engine/screen.h"
#include "ui/world/camera_util.h"

COMPONENT(HeadGuide);
COMPONENT(HeadTreasureIcon);

void HeadGuide::LateUpdate() {
  if (!target || !ClientData::actorPlayer || !ClientData::actorPlayer->view) return;
  PointAt(CameraUtil::WorldToScreenPoint(target->WorldPosition() - Vec3{0.01f, 0, 0}).XY(),
          CameraUtil::WorldToScreenPoint(ClientData::actorPlayer->view->WorldPosition()).XY());
}

void HeadGuide::PointAt(Vec2 place, Vec2 hero) {
  constexpr float stillSeen = 30, inset = 50, belowPlate = 116;  // the task hangs at the upper edge
  Vec2 half = Screen::Size() * 0.5f, way = place - hero;
  if (std::abs(place.x) <= half.x + stillSeen && place.y >= -half.y - stillSeen && place.y <= half.y - stillSeen)
    return guide->SetActive(false);
  // Straight above or below there is no side to meet, and the division would be by zero; the
  // marker stays as it was.
  if (way.x == 0) return;
  // Both are shares of the way, and the smaller is met first: with half.x 400, hero.x 0 and way.x
  // 700, toSide is 350 / 700 = 0.5.
  float toSide = (std::copysign(half.x - inset, way.x) - hero.x) / way.x;
  float edge = way.y > 0 ? half.y - belowPlate : inset - half.y;
  float toEdge = way.y == 0 ? toSide : (edge - hero.y) / way.y;
  Vec2 at = hero + way * std::min(toSide, toEdge);
  guide->SetActive(true);
  guide->position = {at.x, at.y, 0};
  // Zero degrees is up, and a way to the right gives -90.
  arrow->euler.z = std::atan2(-way.x, way.y) * 57.29578f;
}
