// Positions, directions and Euler angles of the simulation. The product and quotient of a vector and an LFloat keep
// only 32 bits of each component, so they hold up to 2,147 units; products with whole numbers keep all 64.
#pragma once
#include <string>

#include "core/math/lfloat.h"
#include "engine/geometry.h"

// Keeps the low 32 bits of the raw value and reads them as signed. 3000 units, raw 3000000000,
// come out as -1294.967296.
constexpr LFloat Narrow(LFloat value) { return LFloat::Raw(int32_t(value._val)); }

struct LVector2 {
  LFloat x, y;

  constexpr LVector2() = default;
  constexpr LVector2(LFloat x, LFloat y) : x(x), y(y) {}
  // Takes raw values as they are: Raw(1500000, 0) is (1.5, 0), while LVector2(1500000, 0) is one
  // and a half million units long.
  static constexpr LVector2 Raw(int64_t x, int64_t y) { return {LFloat::Raw(x), LFloat::Raw(y)}; }

  constexpr bool operator==(const LVector2&) const = default;
  constexpr LVector2 operator-() const { return {-x, -y}; }
  friend constexpr LVector2 operator+(LVector2 a, LVector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr LVector2 operator-(LVector2 a, LVector2 b) { return {a.x - b.x, a.y - b.y}; }
  // The product is formed first and cut afterwards, so it is the result that must fit, not just
  // the inputs: 2000 * 1.5 is already too large.
  friend constexpr LVector2 operator*(LVector2 a, LFloat f) { return {Narrow(a.x * f), Narrow(a.y * f)}; }
  friend constexpr LVector2 operator*(LFloat f, LVector2 a) { return a * f; }
  // A small divisor can push the quotient out of range too: 3 / 0.001 is 3000.
  friend constexpr LVector2 operator/(LVector2 a, LFloat f) { return {Narrow(a.x / f), Narrow(a.y / f)}; }
  template <WholeNumber N>
  friend constexpr LVector2 operator*(LVector2 a, N n) {
    // Chosen when the factor is itself a whole-number type, so the type of the factor decides the
    // range: 2000 times the int 2 stays 4000, while times LFloat(2) it would be cut.
    return {a.x * n, a.y * n};
  }
  template <WholeNumber N>
  friend constexpr LVector2 operator*(N n, LVector2 a) {
    return a * n;
  }
  template <WholeNumber N>
  friend constexpr LVector2 operator/(LVector2 a, N n) {
    return {a.x / n, a.y / n};
  }
  constexpr LVector2& operator+=(LVector2 b) { return *this = *this + b; }
  constexpr LVector2& operator-=(LVector2 b) { return *this = *this - b; }

  // Carries the scale twice, so it must not be read as an LFloat: (3, 4) gives 25 * 10^12. The sum
  // fits into 64 bits up to a length of about 3,037 units.
  constexpr int64_t RawSqrMagnitude() const { return WrapAdd(WrapMul(x._val, x._val), WrapMul(y._val, y._val)); }
  // One division takes the extra scale away. Lengths below 0.001 come out as 0 here, though
  // Magnitude() still tells them from zero.
  constexpr LFloat SqrMagnitude() const { return LFloat::Raw(RawSqrMagnitude() / LFloat::Precision); }
  // The root of a doubly scaled square has the plain scale again: for (3, 4) it is 5000000, that
  // is 5. The test gives length 0 for a zero vector and also for a sum that came out negative.
  constexpr LFloat Magnitude() const {
    int64_t square = RawSqrMagnitude();
    return LFloat::Raw(square <= 0 ? 0 : FloorSqrt(square));
  }
  // Divides the components as plain LFloats, without the 32-bit cut; (3, 4) becomes (0.6, 0.8). A
  // zero vector is divided by a zero length, so check for it beforehand.
  constexpr LVector2 Normalized() const {
    LFloat length = Magnitude();
    return {x / length, y / length};
  }
  constexpr void Normalize() { *this = Normalized(); }

  static constexpr LFloat Distance(LVector2 a, LVector2 b) { return (a - b).Magnitude(); }
  // Adds the full products before the single division. Two products of 0.0009 * 0.0009 are raw
  // 810000 each and together give 1 raw step; divided one by one, both would vanish.
  static constexpr LFloat Dot(LVector2 a, LVector2 b) {
    return LFloat::Raw(WrapAdd(WrapMul(a.x._val, b.x._val), WrapMul(a.y._val, b.y._val)) / LFloat::Precision);
  }
  // Positive when b lies counter-clockwise from a: right with up gives 1, up with right gives -1.
  static constexpr LFloat Cross(LVector2 a, LVector2 b) {
    return LFloat::Raw(WrapSub(WrapMul(a.x._val, b.y._val), WrapMul(a.y._val, b.x._val)) / LFloat::Precision);
  }
  // Beyond 0 to 1 it goes on along the line.
  static constexpr LVector2 Lerp(LVector2 a, LVector2 b, LFloat f) { return a + (b - a) * f; }
  // Works on each component separately, so the result may equal neither input: (1, 5) and (3, 2)
  // give (1, 2).
  static constexpr LVector2 Min(LVector2 a, LVector2 b) { return {b.x < a.x ? b.x : a.x, b.y < a.y ? b.y : a.y}; }
  static constexpr LVector2 Max(LVector2 a, LVector2 b) { return {b.x < a.x ? a.x : b.x, b.y < a.y ? a.y : b.y}; }
  void Min(LVector2 r) { *this = Min(*this, r); }
  void Max(LVector2 r) { *this = Max(*this, r); }

  // Does not tell to which side the turn goes; the sign of Cross() does.
  static LFloat Angle(LVector2 from, LVector2 to);  // degrees, never negative
  LVector2 Rotate(LFloat degrees) const;            // counter-clockwise
  // The values are the numbers of quarter turns that the static Rotate() expects; ROTATE_CW_360 is
  // 4 and leaves the vector unchanged.
  enum { ROTATE_CW_90 = 1, ROTATE_CW_180, ROTATE_CW_270, ROTATE_CW_360 };
  // Turns the opposite way from the member Rotate(): one quarter turn takes up to right, while
  // Rotate(90) takes it to about left. Swapping exact components, it needs no sine and loses no
  // digits.
  static LVector2 Rotate(LVector2 v, int quarterTurns);  // clockwise

  LFloat& operator[](int i);
  LFloat operator[](int i) const { return const_cast<LVector2&>(*this)[i]; }
  // Uses the low 32 bits of each component, while equality compares all 64, so unequal vectors can
  // share a hash.
  constexpr int GetHashCode() const { return int(uint32_t(x._val) * 49157u + uint32_t(y._val) * 98317u); }
  std::string ToString() const;
  constexpr Vec2 ToVector2() const { return {x.ToFloat(), y.ToFloat()}; }
  constexpr Vec3 ToVector3() const { return {x.ToFloat(), y.ToFloat(), 0}; }

  static const LVector2 zero, one, half, up, down, right, left;
};

struct LVector3 {
  LFloat x, y, z;

  constexpr LVector3() = default;
  constexpr LVector3(LFloat x, LFloat y, LFloat z) : x(x), y(y), z(z) {}
  // Conversion from and to LVector2 is implicit. An LVector3 passed where an LVector2 is wanted,
  // as to LRect::Contains(), silently loses its z.
  constexpr LVector3(LVector2 v) : x(v.x), y(v.y) {}
  constexpr operator LVector2() const { return {x, y}; }
  static constexpr LVector3 Raw(int64_t x, int64_t y, int64_t z) {
    return {LFloat::Raw(x), LFloat::Raw(y), LFloat::Raw(z)};
  }

  constexpr bool operator==(const LVector3&) const = default;
  constexpr LVector3 operator-() const { return {-x, -y, -z}; }
  friend constexpr LVector3 operator+(LVector3 a, LVector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr LVector3 operator-(LVector3 a, LVector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  // Multiplies component by component, (1, 2, 3) by (2, 2, 2) giving (2, 4, 6); for the scalar
  // product use Dot().
  friend constexpr LVector3 operator*(LVector3 a, LVector3 b) {
    return {Narrow(a.x * b.x), Narrow(a.y * b.y), Narrow(a.z * b.z)};
  }
  // LVector3 has no separate form for whole numbers. An int factor is converted to LFloat and the
  // result cut like any other, so 2000 units times 2 do not fit.
  friend constexpr LVector3 operator*(LVector3 a, LFloat f) {
    return {Narrow(a.x * f), Narrow(a.y * f), Narrow(a.z * f)};
  }
  friend constexpr LVector3 operator*(LFloat f, LVector3 a) { return a * f; }
  friend constexpr LVector3 operator/(LVector3 a, LFloat f) {
    return {Narrow(a.x / f), Narrow(a.y / f), Narrow(a.z / f)};
  }
  constexpr LVector3& operator+=(LVector3 b) { return *this = *this + b; }
  constexpr LVector3& operator-=(LVector3 b) { return *this = *this - b; }

  // The result carries the scale twice; Dot() and SqrMagnitude() divide it once, and Magnitude()
  // takes its root.
  static constexpr int64_t RawDot(LVector3 a, LVector3 b) {
    return WrapAdd(WrapAdd(WrapMul(a.x._val, b.x._val), WrapMul(a.y._val, b.y._val)), WrapMul(a.z._val, b.z._val));
  }
  constexpr int64_t RawSqrMagnitude() const { return RawDot(*this, *this); }
  constexpr LFloat SqrMagnitude() const { return LFloat::Raw(RawSqrMagnitude() / LFloat::Precision); }
  constexpr LFloat Magnitude() const {
    int64_t square = RawSqrMagnitude();
    return LFloat::Raw(square <= 0 ? 0 : FloorSqrt(square));
  }
  constexpr LVector3 Normalized() const {
    LFloat length = Magnitude();
    return {x / length, y / length, z / length};
  }
  // Changes the vector and also returns the new value, unlike the form in LVector2, which returns
  // nothing.
  constexpr LVector3 Normalize() { return *this = Normalized(); }
  constexpr LVector3 Abs() const { return {x < 0 ? -x : x, y < 0 ? -y : y, z < 0 ? -z : z}; }

  static constexpr LFloat Dot(LVector3 a, LVector3 b) { return LFloat::Raw(RawDot(a, b) / LFloat::Precision); }
  // Each component is the flat cross product of the other two axes, taken in the order yz, zx, xy.
  // Swapping a pair would flip its sign. Right with up gives forward.
  static constexpr LVector3 Cross(LVector3 a, LVector3 b) {
    return {LVector2::Cross({a.y, a.z}, {b.y, b.z}), LVector2::Cross({a.z, a.x}, {b.z, b.x}),
            LVector2::Cross({a.x, a.y}, {b.x, b.y})};
  }
  // The scaled difference is cut to 32 bits before a is added, so the step must stay within 2,147
  // units, though a itself may lie further out. f is not clamped.
  static constexpr LVector3 Lerp(LVector3 a, LVector3 b, LFloat f) { return a + (b - a) * f; }

  LFloat& operator[](int i);
  LFloat operator[](int i) const { return const_cast<LVector3&>(*this)[i]; }
  constexpr int GetHashCode() const {
    return int(uint32_t(x._val) * 73856093u ^ uint32_t(y._val) * 19349663u ^ uint32_t(z._val) * 83492791u);
  }
  std::string ToString() const;
  constexpr Vec3 ToVector3() const { return {x.ToFloat(), y.ToFloat(), z.ToFloat()}; }

  static const LVector3 zero, one, half, forward, up, right, back, down, left;
};

// A cell or another pair of whole numbers. Sums and products wrap at 32 bits.
struct LVector2Int {
  int x = 0, y = 0;

  constexpr LVector2Int() = default;
  constexpr LVector2Int(int x, int y) : x(x), y(y) {}

  // Orders by x first and then by y, so (1, 9) comes before (2, 0). That makes the type usable as
  // a key in sorted containers.
  constexpr auto operator<=>(const LVector2Int&) const = default;
  friend constexpr LVector2Int operator+(LVector2Int a, LVector2Int b) { return {Wrap(a.x, b.x), Wrap(a.y, b.y)}; }
  friend constexpr LVector2Int operator-(LVector2Int a, LVector2Int b) {
    // Unsigned arithmetic makes an overflow wrap; with plain ints it would be undefined behaviour.
    return {int(uint32_t(a.x) - uint32_t(b.x)), int(uint32_t(a.y) - uint32_t(b.y))};
  }
  friend constexpr LVector2Int operator*(LVector2Int a, LVector2Int b) {
    return {int(uint32_t(a.x) * uint32_t(b.x)), int(uint32_t(a.y) * uint32_t(b.y))};
  }
  friend constexpr LVector2Int operator*(LVector2Int a, int n) { return a * LVector2Int(n, n); }
  constexpr LVector2Int& operator+=(LVector2Int b) { return *this = *this + b; }

  static constexpr int Min(int a, int b) { return b < a ? b : a; }
  static constexpr int Max(int a, int b) { return b < a ? a : b; }
  static constexpr LFloat Sqrt(LFloat a) { return FloorSqrt(a); }
  static constexpr LVector2Int Min(LVector2Int a, LVector2Int b) { return {Min(a.x, b.x), Min(a.y, b.y)}; }
  static constexpr LVector2Int Max(LVector2Int a, LVector2Int b) { return {Max(a.x, b.x), Max(a.y, b.y)}; }
  constexpr void Set(int x, int y) { *this = {x, y}; }
  static constexpr LVector2Int Scale(LVector2Int a, LVector2Int b) { return a * b; }
  constexpr void Scale(LVector2Int scale) { *this = *this * scale; }
  // The upper bound is applied last, so it wins if the bounds are crossed: min 5 and max 3 give 3.
  constexpr void Clamp(LVector2Int min, LVector2Int max) { *this = Min(Max(*this, min), max); }
  // The sum must stay below 2^31. (3, 4) gives 25, but (30000, 40000) would need 2500000000 and
  // wraps to a negative number, which Magnitude() and Distance() then pass on to the root.
  constexpr int SqrMagnitude() const {
    LVector2Int squares = *this * *this;
    return Wrap(squares.x, squares.y);
  }
  constexpr LFloat Magnitude() const { return Sqrt(SqrMagnitude()); }
  static constexpr LFloat Distance(LVector2Int a, LVector2Int b) { return (a - b).Magnitude(); }
  // Different cells can collide: (4, 0) and (0, 1) both give 4.
  constexpr int GetHashCode() const { return int(uint32_t(x) ^ uint32_t(y) << 2); }
  int& operator[](int i);
  int operator[](int i) const { return const_cast<LVector2Int&>(*this)[i]; }
  std::string ToString() const;

  static const LVector2Int zero, one, up, down, left, right;

 private:
  static constexpr int Wrap(int a, int b) { return int(uint32_t(a) + uint32_t(b)); }
};

struct LVector3Int {
  int x = 0, y = 0, z = 0;

  constexpr LVector3Int() = default;
  constexpr LVector3Int(int x, int y, int z) : x(x), y(y), z(z) {}
  // Explicit in both directions, unlike the LFloat vectors, so z cannot be dropped unnoticed.
  explicit constexpr LVector3Int(LVector2Int v) : x(v.x), y(v.y) {}
  explicit constexpr operator LVector2Int() const { return {x, y}; }

  constexpr auto operator<=>(const LVector3Int&) const = default;
  friend constexpr LVector3Int operator+(LVector3Int a, LVector3Int b) {
    return {int(uint32_t(a.x) + uint32_t(b.x)), int(uint32_t(a.y) + uint32_t(b.y)), int(uint32_t(a.z) + uint32_t(b.z))};
  }
  // Adding the product with -1 equals a direct subtraction even at the limits, because sum and
  // product both wrap modulo 2^32.
  friend constexpr LVector3Int operator-(LVector3Int a, LVector3Int b) { return a + b * -1; }
  friend constexpr LVector3Int operator*(LVector3Int a, LVector3Int b) {
    return {int(uint32_t(a.x) * uint32_t(b.x)), int(uint32_t(a.y) * uint32_t(b.y)), int(uint32_t(a.z) * uint32_t(b.z))};
  }
  friend constexpr LVector3Int operator*(LVector3Int a, int n) { return a * LVector3Int(n, n, n); }

  static constexpr int Min(int a, int b) { return LVector2Int::Min(a, b); }
  static constexpr int Max(int a, int b) { return LVector2Int::Max(a, b); }
  static constexpr LFloat Sqrt(LFloat a) { return LVector2Int::Sqrt(a); }
  static constexpr LVector3Int Min(LVector3Int a, LVector3Int b) {
    return {Min(a.x, b.x), Min(a.y, b.y), Min(a.z, b.z)};
  }
  static constexpr LVector3Int Max(LVector3Int a, LVector3Int b) {
    return {Max(a.x, b.x), Max(a.y, b.y), Max(a.z, b.z)};
  }
  constexpr void Set(int x, int y, int z) { *this = {x, y, z}; }
  static constexpr LVector3Int Scale(LVector3Int a, LVector3Int b) { return a * b; }
  constexpr void Scale(LVector3Int scale) { *this = *this * scale; }
  constexpr void Clamp(LVector3Int min, LVector3Int max) { *this = Min(Max(*this, min), max); }
  constexpr int SqrMagnitude() const {
    LVector3Int squares = *this * *this;
    return int(uint32_t(squares.x) + uint32_t(squares.y) + uint32_t(squares.z));
  }
  constexpr LFloat Magnitude() const { return Sqrt(SqrMagnitude()); }
  static constexpr LFloat Distance(LVector3Int a, LVector3Int b) { return (a - b).Magnitude(); }
  constexpr int GetHashCode() const {
    // y >> 28 and z >> 4 shift signed numbers, so negative values bring in ones from the left. (0,
    // 1, 0) gives 16 and (0, 0, 16) gives 1.
    return int(uint32_t(x) ^ uint32_t(y) << 4 ^ uint32_t(y >> 28) ^ uint32_t(z >> 4) ^ uint32_t(z) << 28);
  }
  int& operator[](int i);
  int operator[](int i) const { return const_cast<LVector3Int&>(*this)[i]; }
  std::string ToString() const;
  // Each number as "D3" (at least three digits) or "X8" (hexadecimal). Nothing calls it yet.
  std::string ToString(const std::string& format) const;

  static const LVector3Int zero, one, up, down, left, right;
};

// Keeps the stream operator below to these four types; without the limit the template would
// compete for every type that is printed.
template <class V>
concept FixedPointVector = std::same_as<V, LVector2> || std::same_as<V, LVector3> || std::same_as<V, LVector2Int> ||
    std::same_as<V, LVector3Int>;
template <FixedPointVector V>
std::ostream& operator<<(std::ostream& out, const V& v) {
  return out << v.ToString();
}

inline constexpr LVector2 LVector2::zero{0, 0}, LVector2::one{1, 1}, LVector2::half{LFloat::half, LFloat::half},
    LVector2::up{0, 1}, LVector2::down{0, -1}, LVector2::right{1, 0}, LVector2::left{-1, 0};
// These constants fix the axes: x is right, y is up, z is forward. They stand below the structs
// because a constexpr object needs a complete type.
inline constexpr LVector3 LVector3::zero{0, 0, 0}, LVector3::one{1, 1, 1},
    LVector3::half{LFloat::half, LFloat::half, LFloat::half}, LVector3::forward{0, 0, 1}, LVector3::up{0, 1, 0},
    LVector3::right{1, 0, 0}, LVector3::back{0, 0, -1}, LVector3::down{0, -1, 0}, LVector3::left{-1, 0, 0};
inline constexpr LVector2Int LVector2Int::zero{0, 0}, LVector2Int::one{1, 1}, LVector2Int::up{0, 1},
    LVector2Int::down{0, -1}, LVector2Int::left{-1, 0}, LVector2Int::right{1, 0};
inline constexpr LVector3Int LVector3Int::zero{0, 0, 0}, LVector3Int::one{1, 1, 1}, LVector3Int::up{0, 1, 0},
    LVector3Int::down{0, -1, 0}, LVector3Int::left{-1, 0, 0}, LVector3Int::right{1, 0, 0};
