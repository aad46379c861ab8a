// The number of the simulation: a 64-bit count of millionths. Whatever every phone must compute alike is an LFloat.
// Nothing here uses floating point except the conversions from and to it. Overflow wraps, a division by zero gives 0,
// every division rounds toward zero.
#pragma once
#include <bit>
#include <compare>
#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <string>

constexpr int64_t WrapAdd(int64_t a, int64_t b) { return int64_t(uint64_t(a) + uint64_t(b)); }
constexpr int64_t WrapSub(int64_t a, int64_t b) { return int64_t(uint64_t(a) - uint64_t(b)); }
constexpr int64_t WrapMul(int64_t a, int64_t b) { return int64_t(uint64_t(a) * uint64_t(b)); }
constexpr int64_t WrapDiv(int64_t a, int64_t b) { return b == 0 ? 0 : b == -1 ? WrapSub(0, a) : a / b; }

// The exact floor of the square root: four rounds of division on ever more bits, then at most one step down.
constexpr uint32_t FloorSqrt(uint64_t n) {
  if (n == 0) return 0;
  int shift = std::countl_zero(n) / 2;
  uint64_t top = n << 2 * shift;
  uint32_t rough = 1 + uint32_t(top >> 62);
  rough = (rough << 1) + uint32_t(top >> 59) / rough;
  rough = (rough << 3) + uint32_t(top >> 53) / rough;
  rough = (rough << 7) + uint32_t(top >> 41) / rough;
  uint64_t root = ((uint64_t(rough) << 15) + (top >> 17) / rough) >> shift;
  return uint32_t(root > UINT32_MAX || root * root > n ? root - 1 : root);
}

template <class N>
concept WholeNumber = std::integral<N> && !std::same_as<N, bool>;

struct LFloat {
  static constexpr int64_t Precision = 1'000'000, HalfPrecision = 500'000, RateOfOldPrecision = 1'000;
  static constexpr float PrecisionFactor = 0.000001f;

  int64_t _val = 0;  // millionths

  constexpr LFloat() = default;
  template <WholeNumber N>
  constexpr LFloat(N whole) : _val(WrapMul(int64_t(whole), Precision)) {}
  explicit constexpr LFloat(float value) : _val(Truncate(value * 1'000'000.0f)) {}
  explicit constexpr LFloat(double value) : _val(Truncate(value * 1'000'000.0)) {}

  static constexpr LFloat Raw(int64_t millionths) {
    LFloat result;
    result._val = millionths;
    return result;
  }
  static constexpr LFloat Thousandths(int64_t thousandths) { return Raw(WrapMul(thousandths, RateOfOldPrecision)); }

  constexpr int ToInt() const { return int(_val / Precision); }
  constexpr int64_t ToLong() const { return _val / Precision; }
  constexpr float ToFloat() const { return float(_val) * PrecisionFactor; }
  constexpr double ToDouble() const { return ToFloat(); }
  explicit constexpr operator int16_t() const { return int16_t(ToLong()); }
  explicit constexpr operator int() const { return ToInt(); }
  explicit constexpr operator int64_t() const { return ToLong(); }
  explicit constexpr operator float() const { return ToFloat(); }
  explicit constexpr operator double() const { return double(_val) * double(PrecisionFactor); }

  constexpr int Floor() const { return int(ToLong() - (_val % Precision < 0)); }
  constexpr int Ceil() const { return int(ToLong() + (_val % Precision > 0)); }
  static constexpr int Ceiling(LFloat value) { return value.Ceil(); }
  constexpr int CompareTo(LFloat other) const { return (_val > other._val) - (_val < other._val); }
  constexpr int GetHashCode() const { return int(_val); }
  std::string ToString() const;

  constexpr auto operator<=>(const LFloat&) const = default;
  constexpr LFloat operator-() const { return Raw(WrapSub(0, _val)); }
  friend constexpr LFloat operator+(LFloat a, LFloat b) { return Raw(WrapAdd(a._val, b._val)); }
  friend constexpr LFloat operator-(LFloat a, LFloat b) { return Raw(WrapSub(a._val, b._val)); }
  friend constexpr LFloat operator*(LFloat a, LFloat b) { return Raw(WrapMul(a._val, b._val) / Precision); }
  friend constexpr LFloat operator/(LFloat a, LFloat b) { return Raw(WrapDiv(WrapMul(a._val, Precision), b._val)); }

  // A whole factor or divisor works on the raw value directly, so that it wraps later than a fixed-point one.
  template <WholeNumber N>
  friend constexpr LFloat operator*(LFloat a, N n) {
    return Raw(WrapMul(a._val, int64_t(n)));
  }
  template <WholeNumber N>
  friend constexpr LFloat operator*(N n, LFloat a) {
    return a * n;
  }
  template <WholeNumber N>
  friend constexpr LFloat operator/(LFloat a, N n) {
    return Raw(WrapDiv(a._val, int64_t(n)));
  }
  template <WholeNumber N>
  friend constexpr LFloat operator/(N n, LFloat a) {
    return Raw(WrapDiv(WrapMul(int64_t(n), Precision * Precision), a._val));
  }

  constexpr LFloat& operator+=(LFloat b) { return *this = *this + b; }
  constexpr LFloat& operator-=(LFloat b) { return *this = *this - b; }
  constexpr LFloat& operator*=(LFloat b) { return *this = *this * b; }
  constexpr LFloat& operator/=(LFloat b) { return *this = *this / b; }
  template <WholeNumber N>
  constexpr LFloat& operator*=(N n) {
    return *this = *this * n;
  }
  template <WholeNumber N>
  constexpr LFloat& operator/=(N n) {
    return *this = *this / n;
  }

  // FLT_MAX and FLT_MIN are macros of the C library, so the limits have only these names.
  static const LFloat zero, one, negOne, half, EPSILON, INTERVAL_EPSI_LON, MaxValue, MinValue;

 private:
  // What no 64-bit number can hold becomes the nearest one, and "not a number" 0.
  template <class F>
  static constexpr int64_t Truncate(F millionths) {
    constexpr F limit = F(9223372036854775808.0);
    if (millionths != millionths) return 0;
    return millionths >= limit ? INT64_MAX : millionths < -limit ? INT64_MIN : int64_t(millionths);
  }
};

inline constexpr LFloat LFloat::zero = LFloat::Raw(0);
inline constexpr LFloat LFloat::one = LFloat::Raw(Precision);
inline constexpr LFloat LFloat::negOne = LFloat::Raw(-Precision);
inline constexpr LFloat LFloat::half = LFloat::Raw(HalfPrecision);
inline constexpr LFloat LFloat::EPSILON = LFloat::Raw(1);
inline constexpr LFloat LFloat::INTERVAL_EPSI_LON = EPSILON;
inline constexpr LFloat LFloat::MaxValue = LFloat::Raw(INT64_MAX);
inline constexpr LFloat LFloat::MinValue = LFloat::Raw(INT64_MIN);

std::ostream& operator<<(std::ostream& out, LFloat value);

constexpr LFloat FloorSqrt(LFloat a) {
  return LFloat::Raw(a._val <= 0 ? 0 : FloorSqrt(uint64_t(a._val) * LFloat::Precision));
}

// 0.033_lf is exactly 33 thousandths; more than six decimals don't compile.
consteval LFloat operator""_lf(const char* digits) {
  int64_t value = 0, unit = 0;
  for (; *digits; digits++) {
    if (*digits == '\'') continue;
    if (*digits == '.' && unit == 0) {
      unit = LFloat::Precision;
      continue;
    }
    if (*digits < '0' || *digits > '9' || unit == 1) throw "write a decimal number with at most six decimals";
    value = value * 10 + (*digits - '0');
    unit /= 10;
  }
  return LFloat::Raw(value * (unit == 0 ? LFloat::Precision : unit));
}
