// Areas of the world that notice each other: a hero's figure walks into a door's zone. Nothing pushes, and no rule of
// the simulation asks them.
#pragma once
#include "engine/prefab.h"

enum class ZoneLayer : uint8_t { Default, Wall, Obstacle, ObstacleTransparente, NavPath, BehindFigure };
bool ParseField(const std::string& text, ZoneLayer& value);

class Zone : public Component {
 public:
  float radius = 0;   // a circle; 0: a box
  Vec2 size, center;  // in world units, around the node
  ZoneLayer zone = ZoneLayer::Default;

  // Told once for every zone that comes in.
  std::function<void(Zone& other)> onEnter;

  bool Contains(Vec2 point) const;
  bool Touches(const Zone& other) const;
  // The first active zone of a layer at a point; none when there is none.
  static Zone* At(Vec2 point, ZoneLayer layer);

  void OnShown() override;
  void OnHidden() override;
  void LateUpdate() override;

  FIELDS(radius, size, center, zone)

 private:
  Vec2 Place() const { return node->WorldPosition().XY() + center; }
  std::vector<Handle<Zone>> inside;
};
