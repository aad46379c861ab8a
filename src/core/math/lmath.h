// Mathematics of the simulation. Angles are radians unless a name says otherwise. Sines and their relatives are read
// from tables without interpolation, so an angle just short of a step reads the entry before it.
#pragma once
#include <span>

#include "core/math/lmath_tables.h"
#include "core/math/lrect.h"
#include "core/math/lvector.h"

// Holds no state; all members are static. Angles reach the sine tables through _GetIdx, and
// arguments of Asin and Acos reach theirs through ArcIndex, so these two keep every look-up within
// its table.
struct LMath {
  // Each is rounded on its own, so they are not exact multiples: twice LPIHalf is one less than
  // LPI, and LPI2 is one less than twice LPI. Comparisons of angles must allow for that.
  static constexpr int64_t LPIQuad = 785'398, LPIHalf = 1'570'796, LPI = 3'141'593, LPI2 = 6'283'185,
                           LRad2Deg = 57'295'780, LDeg2Rad = 17'453;
  static constexpr LFloat PIQuad = LFloat::Raw(LPIQuad), PIHalf = LFloat::Raw(LPIHalf), PI = LFloat::Raw(LPI),
                          PI2 = LFloat::Raw(LPI2), Rad2Deg = LFloat::Raw(LRad2Deg), Deg2Rad = LFloat::Raw(LDeg2Rad);

  static constexpr LFloat Pi() { return PI; }

  struct SineCosine {
    LFloat sine, cosine;
  };
  static LFloat Sin(LFloat radians) { return LFloat::Raw(LUTSin::table[_GetIdx(radians)]); }
  static LFloat Cos(LFloat radians) { return LFloat::Raw(LUTCos::table[_GetIdx(radians)]); }
  // Finds the index once for both, so the pair belongs to the same step.
  static SineCosine SinCos(LFloat radians) {
    int i = _GetIdx(radians);
    return {LFloat::Raw(LUTSin::table[i]), LFloat::Raw(LUTCos::table[i])};
  }
  static LFloat Tan(LFloat radians);
  // Arguments outside -1 to 1 count as the nearer end, so a dot product that rounding left a
  // little above 1 still gives an angle.
  static LFloat Asin(LFloat val) { return LFloat::Raw(LUTAsin::table[ArcIndex(val)]); }
  static LFloat Acos(LFloat val) { return LFloat::Raw(LUTAcos::table[ArcIndex(val)]); }
  static LFloat Atan2(LFloat y, LFloat x) { return LFloat::Raw(_Atan2(y._val, x._val)); }
  // Plain whole numbers pick this form. Since only the ratio counts, they need not be scaled to
  // millionths first.
  static LFloat Atan2(int64_t y, int64_t x) { return LFloat::Raw(_Atan2(y, x)); }  // of millionths
  // Between unit vectors.
  static LFloat AngleInt(LVector3 a, LVector3 b) { return Acos(LVector3::Dot(a, b)); }

  // Gives 0 to 7199. The angle becomes millionths of a full turn, then a step, and both divisions
  // round down. PIHalf gives 249,999 and so step 1799, not 1800; PI gives 500,000 and step 3600.
  static constexpr int _GetIdx(LFloat radians) {
    int64_t angle = radians._val % LPI2;
    // The remainder of a negative angle is negative and would index before the table.
    if (angle < 0) angle += LPI2;
    int64_t turn = angle * LFloat::Precision / LPI2;
    return int(turn * LUTCos::COUNT / LFloat::Precision);
  }
  static int64_t _Atan2(int64_t y, int64_t x);
  static int64_t _LutATan(LFloat ydx);

  // Rounded down to a millionth: 2 gives 1.414213, a negative number 0. The raw value is
  // multiplied by a million in 64 unsigned bits, so the argument must stay below about 18.4
  // million units.
  static constexpr LFloat Sqrt(LFloat a) { return FloorSqrt(a); }
  // The root of a plain whole number, so 8 gives 2. A raw value passed here is not rescaled.
  static constexpr int64_t Sqrt(int64_t a) { return a <= 0 ? 0 : FloorSqrt(uint64_t(a)); }
  static constexpr int Sqrt(int a) { return int(Sqrt(int64_t(a))); }
  static constexpr uint32_t Sqrt32(uint32_t a) { return FloorSqrt(uint64_t(a)); }
  static constexpr uint32_t Sqrt64(uint64_t a) { return FloorSqrt(a); }
  static constexpr LFloat Sqr(LFloat a) { return a * a; }
  // Rounds up: 5 gives 8, 8 stays 8, and 0 gives 1, unlike CeilPowerOfTwo. The result must fit in
  // N.
  template <std::unsigned_integral N>
  static constexpr N RoundPowOfTwo(N x) {
    return std::bit_ceil(x);
  }
  // The subtraction is unsigned because the least int minus 1 would overflow; that number passes
  // the test as well.
  static constexpr bool IsPowerOfTwo(int x) { return (x & int(uint32_t(x) - 1)) == 0; }  // true for 0 as well
  // Meant for x up to 2^30, the largest power of two an int can hold.
  static constexpr int CeilPowerOfTwo(int x) { return x <= 0 ? 0 : int(std::bit_ceil(uint32_t(x))); }

  static LFloat Round(LFloat val);  // halves go toward zero
  // Goes down for negative numbers too: -0.5 gives -1, where ToInt gives 0.
  static constexpr int FloorToInt(LFloat a) { return a.Floor(); }
  static constexpr LFloat ToLFloat(float a) { return LFloat(a); }
  static constexpr LFloat ToLFloat(WholeNumber auto a) { return a; }

  template <class T>
  static constexpr T Abs(T a) {
    // Negating in unsigned arithmetic avoids signed overflow. The least number of a 64-bit type
    // comes back unchanged and still negative, which is why _Atan2 raises it first.
    if constexpr (std::integral<T>) return a < 0 ? T(0 - std::make_unsigned_t<T>(a)) : a;
    else return a < 0 ? -a : a;
  }
  static constexpr int Sign(LFloat val) { return (val > 0) - (val < 0); }
  // False if either is 0. The sign is read from the product of the raw values, which must fit in
  // 64 bits: two values of 3,000 units still do.
  static constexpr bool SameSign(LFloat a, LFloat b) { return WrapMul(a._val, b._val) > 0; }

  static constexpr LFloat Min(LFloat a, LFloat b) { return b < a ? b : a; }
  static constexpr LFloat Max(LFloat a, LFloat b) { return b < a ? a : b; }
  static constexpr LFloat Clamp(LFloat value, LFloat min, LFloat max) {
    return value < min ? min : value > max ? max : value;
  }
  // Keeps whole numbers whole. Both arguments must have one type; a mixed pair finds no N and
  // turns into LFloats, so callers name the type, as in Max<int64_t>.
  template <WholeNumber N>
  static constexpr N Min(N a, N b) {
    return b < a ? b : a;
  }
  template <WholeNumber N>
  static constexpr N Max(N a, N b) {
    return b < a ? a : b;
  }
  template <WholeNumber N>
  static constexpr N Clamp(N value, N min, N max) {
    return value < min ? min : value > max ? max : value;
  }
  // Of nothing: 0.
  static int Min(std::span<const int> values);
  static int Max(std::span<const int> values);
  static LFloat Min(std::span<const LFloat> values);
  static LFloat Max(std::span<const LFloat> values);
  static constexpr LFloat Clamp01(LFloat a) { return Clamp(a, 0, 1); }

  // The way from a to b keeps 32 bits: up to 2,147 units. Beyond 0 to 1 it goes on along the line.
  static constexpr LFloat Lerp(LFloat a, LFloat b, LFloat f) { return a + Narrow((b - a) * f); }
  static constexpr LVector2 Lerp(LVector2 a, LVector2 b, LFloat f) { return LVector2::Lerp(a, b, f); }
  static constexpr LVector3 Lerp(LVector3 a, LVector3 b, LFloat f) { return LVector3::Lerp(a, b, f); }
  // For a = 2, b = 6 and value = 3 this is 1 / 4 = 0.25. It also works with b below a, and equal
  // ends give 0 because a division by zero does.
  static constexpr LFloat InverseLerp(LFloat a, LFloat b, LFloat value) { return Clamp01((value - a) / (b - a)); }
  static LVector3 MoveTowards(LVector3 from, LVector3 to, LFloat dt);

  static constexpr LFloat Dot(LVector2 u, LVector2 v) { return LVector2::Dot(u, v); }
  static constexpr LFloat Dot2D(LVector2 u, LVector2 v) { return LVector2::Dot(u, v); }
  static constexpr LFloat Dot(LVector3 a, LVector3 b) { return LVector3::Dot(a, b); }
  static constexpr LVector3 Cross(LVector3 a, LVector3 b) { return LVector3::Cross(a, b); }
  static constexpr LFloat Cross2D(LVector2 u, LVector2 v) { return LVector2::Cross(u, v); }
  static LVector3 Transform(LVector3 point, LVector3 axis_x, LVector3 axis_y, LVector3 axis_z, LVector3 trans);
  // Only scale.x counts, for all three axes.
  static LVector3 Transform(LVector3 point, LVector3 axis_x, LVector3 axis_y, LVector3 axis_z, LVector3 trans,
                            LVector3 scale);
  static LVector3 Transform(LVector3 point, LVector3 forward, LVector3 trans);
  static LVector3 Transform(LVector3 point, LVector3 forward, LVector3 trans, LVector3 scale);

 private:
  // Serves the arcsine table as well, which has the same layout. The cut goes toward zero, hence
  // toward the middle entry: 0.5 gives 2000 + 1000 = 3000, and -0.0007 gives 2000 - 1 = 1999.
  static constexpr int ArcIndex(LFloat val) {
    int offset = int(WrapMul(val._val, LUTAcos::HALF_COUNT) / LFloat::Precision);
    return Clamp<int64_t>(int64_t(LUTAcos::HALF_COUNT) + offset, 0, LUTAcos::COUNT);
  }
};

// From what the player touches or sees into the simulation.
constexpr LVector2 ToLVector2(Vec2 v) { return {LFloat(v.x), LFloat(v.y)}; }
constexpr LVector3 ToLVector3(Vec3 v) { return {LFloat(v.x), LFloat(v.y), LFloat(v.z)}; }
// Drops the height v.y; z becomes the second coordinate. ToVector3XZ goes the other way.
constexpr LVector2 ToLVector2XZ(Vec3 v) { return {LFloat(v.x), LFloat(v.z)}; }

constexpr Vec3 ToVector3XZ(LVector2 v, LFloat y = 0) { return {v.x.ToFloat(), y.ToFloat(), v.y.ToFloat()}; }
constexpr LVector2 ToLVector2(Vec2Int v) { return {v.x, v.y}; }
constexpr LVector3 ToLVector3(Vec3Int v) { return {v.x, v.y, v.z}; }
constexpr LVector2Int ToLVector2Int(Vec2Int v) { return {v.x, v.y}; }
constexpr LVector3Int ToLVector3Int(Vec3Int v) { return {v.x, v.y, v.z}; }
constexpr Vec2Int ToVector2Int(LVector2Int v) { return {v.x, v.y}; }
constexpr Vec3Int ToVector3Int(LVector3Int v) { return {v.x, v.y, v.z}; }

constexpr LVector3 ToFixVector3(LVector2 v) { return v; }
constexpr LVector2 ToFixVector2(LVector3 v) { return v; }
// Lays the vector on the ground: its y becomes z, and the height is 0.
constexpr LVector3 ToInt3(LVector2 v) { return {v.x, 0, v.y}; }
constexpr LVector2 ToLVector2(LVector2Int v) { return {v.x, v.y}; }
constexpr LVector3 ToLVector3(LVector3Int v) { return {v.x, v.y, v.z}; }
constexpr LVector2Int ToLVector2Int(LVector2 v) { return {v.x.ToInt(), v.y.ToInt()}; }  // toward zero
constexpr LVector3Int ToLVector3Int(LVector3 v) { return {v.x.ToInt(), v.y.ToInt(), v.z.ToInt()}; }
// Differs from ToLVector2Int below zero: -0.5 goes to -1 here and to 0 there.
constexpr LVector2Int Floor(LVector2 v) { return {v.x.Floor(), v.y.Floor()}; }
constexpr LVector3Int Floor(LVector3 v) { return {v.x.Floor(), v.y.Floor(), v.z.Floor()}; }

// A quarter turn clockwise, (0, 1) to (1, 0). Swapping and negating keeps the length exactly.
constexpr LVector2 RightVec(LVector2 v) { return {v.y, -v.x}; }
constexpr LVector2 LeftVec(LVector2 v) { return {-v.y, v.x}; }
constexpr LVector2 BackVec(LVector2 v) { return -v; }
LFloat ToDeg(LVector2 heading);  // clockwise from straight up, about -90 to 270
