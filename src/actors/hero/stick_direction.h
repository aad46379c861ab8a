#pragma once
#include "engine/geometry.h"

namespace BattleUtil {
// What the move stick points at, turned to one of the directions in which heroes run. Only for the hand that steers.
Vec2 GetDirect(Vec2 direct);
}  // namespace BattleUtil
