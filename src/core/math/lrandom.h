// Every random decision of the battle comes from LRandom: all phones set the same seed and draw in the same order.
// What only one phone shows (effects, menus' sparkles) must not draw here.
#pragma once
#include <algorithm>

#include "core/math/lvector.h"

struct Random {
  uint64_t randSeed;

  constexpr explicit Random(uint32_t seed) : randSeed(seed) {}

  constexpr uint32_t Next() {
    randSeed = randSeed * 1103515245 + 36153;
    return uint32_t(randSeed >> 16);
  }
  constexpr uint32_t Next(uint32_t max) { return Modulo(Next(), max); }
  constexpr int Next(int max) { return Modulo(Next(), max); }
  constexpr LFloat Value() { return LFloat::Raw(Next() % LFloat::Precision); }  // 0 to 0.999999
  constexpr LVector2 NextVector2() {
    LFloat x = Value(), y = Value();
    return {x, y};
  }
  constexpr LVector3 NextVector3() {
    LFloat x = Value(), y = Value(), z = Value();
    return {x, y, z};
  }

  // From the smaller bound to just below the greater. Equal bounds draw nothing.
  constexpr int Range(int min, int max) {
    if (min == max) return min;
    auto [low, high] = std::minmax(min, max);
    int width = int(uint32_t(high) - uint32_t(low));
    return int(uint32_t(low) + uint32_t(Modulo(Next(), width)));
  }
  constexpr uint32_t Range(uint32_t min, uint32_t max) {
    if (min == max) return min;
    auto [low, high] = std::minmax(min, max);
    return low + Next() % (high - low);
  }
  constexpr LFloat Range(LFloat min, LFloat max) {
    if (min == max) return min;
    auto [low, high] = std::minmax(min, max);
    return low + LFloat::Raw(Modulo(Next(), uint32_t(high._val) - uint32_t(low._val)));
  }

 private:
  static constexpr uint32_t Modulo(uint32_t drawn, uint32_t width) { return width == 0 ? drawn : drawn % width; }
  static constexpr int Modulo(uint32_t drawn, int width) {
    return int(width == 0 ? int64_t(drawn) : int64_t(drawn) % width);
  }
};

struct LRandom {
  static inline Random _i{3274};

  static void SetSeed(uint32_t seed) { _i = Random(seed); }
  static uint32_t Next() { return _i.Next(); }
  static uint32_t Next(uint32_t max) { return _i.Next(max); }
  static int Next(int max) { return _i.Next(max); }
  static LFloat Value() { return _i.Value(); }
  static LVector2 NextVector2() { return _i.NextVector2(); }
  static LVector3 NextVector3() { return _i.NextVector3(); }
  static int Range(int min, int max) { return _i.Range(min, max); }
  static uint32_t Range(uint32_t min, uint32_t max) { return _i.Range(min, max); }
  static LFloat Range(LFloat min, LFloat max) { return _i.Range(min, max); }
};
