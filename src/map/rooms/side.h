// The sides of a room, as its doors, gates and traps name them.
#pragma once
#include "core/math/lvector.h"

enum class Side { None, Up, Down, Left, Right };
constexpr Side allSides[] = {Side::Up, Side::Down, Side::Left, Side::Right};

constexpr bool IsUpOrDown(Side side) { return side == Side::Up || side == Side::Down; }
constexpr LVector2 Outwards(Side side) {
  return side == Side::Up      ? LVector2::up
         : side == Side::Down  ? LVector2::down
         : side == Side::Left  ? LVector2::left
         : side == Side::Right ? LVector2::right
                               : LVector2::zero;
}
