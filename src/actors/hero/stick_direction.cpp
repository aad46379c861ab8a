#include "actors/hero/stick_direction.h"

#include "actors/body/battle_util.h"

namespace {
// Degrees within a quarter turn: up to which angle the stick snaps to which direction.
struct Snap {
  float below, to;
};
constexpr Snap snaps[] = {{11.25f, 0}, {33.5f, 22.5f}, {56, 50}, {78.5f, 72.5f}, {90, 90}};
}  // namespace

Vec2 BattleUtil::GetDirect(Vec2 direct) {
  if (direct.x == 0 || direct.y == 0) return direct;
  constexpr float degree = 3.14159265f / 180;
  float angle = std::atan2(direct.y, direct.x) / degree;
  float quarter = std::floor(angle / 90) * 90, within = angle - quarter;
  const Snap* snap = snaps;
  while (within >= snap->below && snap->to < 90) snap++;
  float turn = (quarter + snap->to) * degree, length = Length(direct);
  return {std::cos(turn) * length, std::sin(turn) * length};
}
