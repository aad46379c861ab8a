// What the layers of colliders mean to others.
#pragma once
#include "core/contacts/layer_type.h"
#include "engine/zone.h"

struct LayerUtil {
  static constexpr bool IsWall(LayerType layer) { return layer == LayerType::Obstacle; }
  static constexpr bool IsDamageLayer(LayerType layer) { return layer == LayerType::Actor || IsWall(layer); }
  static constexpr ZoneLayer LayerToObstacle() { return ZoneLayer::Obstacle; }  // of views
};
