// Between places in the world and the places on the interface that cover them.
#pragma once
#include "engine/geometry.h"

struct CameraUtil {
  static Vec3 WorldToScreenPoint(Vec3 pos);
  static Vec3 ScreenToWorldPoint(Vec3 pos);
};
