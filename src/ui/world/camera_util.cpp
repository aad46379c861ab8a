/*
 * Converts points in the plane only: the incoming z is ignored and comes back as 0.
 */
#include "ui/world/camera_util.h"

#include "engine/graphics/world_camera.h"

Vec3 CameraUtil::WorldToScreenPoint(Vec3 pos) {
  Vec2 point = WorldToInterface(pos.XY());
  return {point.x, point.y, 0};
}

Vec3 CameraUtil::ScreenToWorldPoint(Vec3 pos) {
  Vec2 point = InterfaceToWorld(pos.XY());
  return {point.x, point.y, 0};
}
