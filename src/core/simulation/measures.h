// Time and length as rules measure them: seconds of the battle, and world units.
#pragma once
#include <concepts>

#include "core/simulation/game_data.h"

inline LFloat Now() { return GameData::gameLogicRunTime; }

// Whether `next` has passed. If so, it is set an interval ahead.
inline bool IsDue(LFloat& next, LFloat interval) {
  if (next >= Now()) return false;
  next = Now() + interval;
  return true;
}

// What a row gives in thousandths: milliseconds, shares, thousandths of a cell.
constexpr LFloat Milli(uint32_t thousandths) { return LFloat::Thousandths(thousandths); }

constexpr LFloat cellSide = 0.2_lf;  // world units
constexpr LFloat Cells(LFloat cells) { return cells * cellSide; }
// A range as tables write it, in thousandths of a cell. Cells refuses such a number.
constexpr LFloat MilliCells(uint32_t thousandths) { return Cells(Milli(thousandths)); }
template <std::unsigned_integral Column>
LFloat Cells(Column) = delete;
