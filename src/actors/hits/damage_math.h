// Amounts of damage and healing are whole numbers, their factors fixed-point. What would fall below 0 is 0.
#pragma once
#include <algorithm>

#include "core/math/lrandom.h"
#include "map/level/map_manager.h"

inline uint32_t Scaled(uint32_t amount, LFloat factor) {
  return uint32_t(std::clamp<int64_t>((amount * factor).ToLong(), 0, UINT32_MAX));
}
inline uint32_t Raised(uint32_t amount, int64_t by) {
  return uint32_t(std::clamp<int64_t>(amount + by, 0, UINT32_MAX));
}
inline LFloat Thousandths(uint32_t number) { return LFloat::Thousandths(number); }

// A range, as tables write it: in thousandths of a cell.
inline LFloat MilliCells(uint32_t thousandths) { return Thousandths(thousandths) * MapManager::textSize; }

// Below a chance of 10,000 it happens.
inline int DrawChance() { return LRandom::Range(0, 10000); }
