// Amounts of damage and healing are whole numbers, their factors fixed-point. What would fall below 0 is 0.
#pragma once
#include <algorithm>

#include "core/simulation/draws.h"
#include "core/simulation/measures.h"

inline uint32_t Scaled(uint32_t amount, LFloat factor) {
  return uint32_t(std::clamp<int64_t>((amount * factor).ToLong(), 0, UINT32_MAX));
}
inline uint32_t Raised(uint32_t amount, int64_t by) {
  return uint32_t(std::clamp<int64_t>(amount + by, 0, UINT32_MAX));
}
