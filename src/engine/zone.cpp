/*
 * Keeps a list of the zones now shown and compares them by circle and box. A zone with an onEnter
 * compares itself with the others at each LateUpdate and tells which were not inside the time
 * before.
 */
#include "engine/zone.h"

#include "engine/words.h"

COMPONENT(Zone);

namespace {
std::vector<Zone*> activeZones;
}

bool ParseField(const std::string& text, ZoneLayer& value) {
  return ParseName(text, value, {"Default", "Wall", "Obstacle", "ObstacleTransparente", "NavPath", "BehindFigure"});
}

void Zone::OnShown() { activeZones.push_back(this); }

void Zone::OnHidden() {
  std::erase(activeZones, this);
  // Zones still here when this one is shown again count as new.
  inside.clear();
}

bool Zone::Contains(Vec2 point) const {
  Vec2 way = point - Place();
  return radius > 0 ? Length(way) <= radius : std::abs(way.x) <= size.x / 2 && std::abs(way.y) <= size.y / 2;
}

bool Zone::Touches(const Zone& other) const {
  if (radius > 0 && other.radius > 0) return Length(Place() - other.Place()) <= radius + other.radius;
  if (radius > 0) return other.Touches(*this);
  Vec2 way = other.Place() - Place();
  // How far the other's middle lies outside this box along each axis, negative within. At 0.5 and
  // 0.5 a circle of radius 1 touches the corner, being 0.71 away.
  Vec2 gap{std::abs(way.x) - size.x / 2, std::abs(way.y) - size.y / 2};
  if (other.radius <= 0) return gap.x <= other.size.x / 2 && gap.y <= other.size.y / 2;
  return Length({std::max(gap.x, 0.f), std::max(gap.y, 0.f)}) <= other.radius;
}

Zone* Zone::At(Vec2 point, ZoneLayer layer) {
  for (Zone* zone : activeZones)
    if (zone->zone == layer && zone->Contains(point)) return zone;
  return nullptr;
}

void Zone::LateUpdate() {
  if (!onEnter) return;
  std::vector<Handle<Zone>> now;
  for (Zone* other : activeZones)
    if (other != this && Touches(*other)) now.push_back(other);
  // Stored before the callbacks run. They may hide or destroy zones, so the loop goes over its own
  // handles and asks again before each call.
  std::vector<Handle<Zone>> before = std::exchange(inside, now);
  for (const Handle<Zone>& other : now) {
    bool isNew = std::none_of(before.begin(), before.end(), [&](const Handle<Zone>& b) { return b == other.Get(); });
    if (isNew && other && !IsDestroyed()) onEnter(*other);
  }
}
