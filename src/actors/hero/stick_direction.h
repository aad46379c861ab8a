#pragma once
#include "engine/geometry.h"

class ActorBase;

namespace BattleUtil {
// What the move stick points at, turned to one of the directions in which heroes run. Only for the hand that steers.
Vec2 GetDirect(Vec2 direct);
// The same, or up to 60 degrees beside it where it only grazes a hole or catches on the corner of a wall. Who runs
// straight into a hole falls.
Vec2 PastEdges(const ActorBase& hero, Vec2 direct);
}  // namespace BattleUtil
