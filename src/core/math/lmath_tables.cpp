// The look-up tables, computed by the compiler. An entry is what a phone with single-precision floats would compute:
// the argument rounded to 24 bits, the exact function of it, the result rounded to 24 bits and cut to millionths. The
// same bits everywhere matter more than the last digit, so all of it is whole numbers: values below are fixed point
// with 60 bits after the point.
#include "core/math/lmath_tables.h"

#include <algorithm>
#include <bit>

namespace {
using Wide = __int128;
constexpr int Point = 60;
constexpr int64_t One = int64_t(1) << Point;
constexpr int64_t Pi = 0x3243F6A8885A308D;
constexpr int64_t PiOfFloats = int64_t(13'176'795) << (Point - 22);  // the nearest single-precision float
constexpr int64_t DegreesPerRadian = 15'019'745;                     // likewise, with 18 bits after the point

constexpr int64_t Times(int64_t a, int64_t b) { return int64_t(Wide(a) * b >> Point); }
constexpr int64_t Over(int64_t a, int64_t b) { return int64_t(Wide(a) * One / b); }

// To the nearest number with 24 significant bits; of two, the even one.
constexpr int64_t AsFloat(int64_t value) {
  uint64_t size = value < 0 ? -value : value;
  int cut = 64 - std::countl_zero(size) - 24;
  if (cut <= 0) return value;
  size = (size + (uint64_t(1) << (cut - 1)) - 1 + (size >> cut & 1)) >> cut << cut;
  return value < 0 ? -int64_t(size) : int64_t(size);
}
constexpr int Entry(int64_t value) { return int(Wide(AsFloat(value)) * 1'000'000 / One); }

// 1 - x²/(n(n-1)) (1 - x²/((n-2)(n-3)) (...)): a cosine for an even n, a sine / x for an odd one.
constexpr int64_t Series(int64_t square, int n) {
  int64_t sum = One;
  for (; n > 1; n -= 2) sum = One - Times(square, sum) / (n * (n - 1));
  return sum;
}

constexpr int64_t Sine(int64_t angle, int quarters) {
  int quarter = int((angle + Pi / 4) / (Pi / 2));
  int64_t x = angle - quarter * (Pi / 2), square = Times(x, x);
  quarter = (quarter + quarters) % 4;
  int64_t size = quarter % 2 ? Series(square, 20) : Times(x, Series(square, 21));
  return quarter < 2 ? size : -size;
}

// For |t| up to 1/16.
constexpr int64_t SmallArcTangent(int64_t t) {
  int64_t square = Times(t, t), sum = 0;
  for (int n = 13; n > 0; n -= 2) sum = One / n - Times(square, sum);
  return Times(t, sum);
}

constexpr auto ArcTangentsOfSixteenths = [] {
  std::array<int64_t, 17> angles{};
  for (int k = 1; k <= 16; k++) angles[k] = angles[k - 1] + SmallArcTangent(Over(16, 256 + k * (k - 1)));
  return angles;
}();

// For t from 0 to 1.
constexpr int64_t ArcTangent(int64_t t) {
  int k = int((t + One / 32) / (One / 16));
  int64_t near = k * (One / 16);
  return ArcTangentsOfSixteenths[k] + SmallArcTangent(Over(t - near, One + Times(t, near)));
}

constexpr int64_t ArcSine(int64_t s) {
  if (s < 0) return -ArcSine(-s);
  Wide square = Wide(One - Times(s, s)) * One;
  int64_t cosine = One, next = One;
  while (square > 0) {
    next = int64_t((cosine + square / cosine) / 2);
    if (next >= cosine) break;
    cosine = next;
  }
  if (square == 0) cosine = 0;
  return s <= cosine ? ArcTangent(Over(s, cosine)) : Pi / 2 - ArcTangent(Over(cosine, s));
}

// Of the ratio n / d, from 1 to 1001, itself rounded like a float.
constexpr int64_t ArcTangentOfRatio(int64_t n, int64_t d) {
  constexpr int room = 10;
  int64_t ratio = AsFloat(int64_t(Wide(n) * (One >> room) / d));
  return Pi / 2 - ArcTangent(int64_t((Wide(One) << (Point - room)) / ratio));
}

// With 56 bits after the point.
constexpr int64_t DegreesOfRatio(int ratio) {
  return AsFloat(int64_t(Wide(AsFloat(ArcTangentOfRatio(ratio, 1))) * DegreesPerRadian >> 22));
}

template <size_t N, class Rule>
constexpr std::array<int, N> Fill(Rule rule) {
  std::array<int, N> table{};
  for (size_t i = 0; i < N; i++) table[i] = rule(int(i));
  return table;
}

constexpr int64_t AngleOfStep(int i) { return AsFloat(int64_t(Wide(i) * 2 * PiOfFloats / LUTSin::COUNT)); }
constexpr int64_t ArgumentOfStep(int i) { return AsFloat(int64_t(Wide(i - 2000) * One / 2000)); }
}  // namespace

constexpr std::array<int, 7201> LUTSin::table = Fill<7201>([](int i) { return Entry(Sine(AngleOfStep(i), 0)); });
constexpr std::array<int, 7201> LUTCos::table = Fill<7201>([](int i) { return Entry(Sine(AngleOfStep(i), 1)); });
constexpr std::array<int, 4001> LUTAsin::table = Fill<4001>([](int i) { return Entry(ArcSine(ArgumentOfStep(i))); });
constexpr std::array<int, 4001> LUTAcos::table =
    Fill<4001>([](int i) { return Entry(Pi / 2 - ArcSine(ArgumentOfStep(i))); });

// About one entry per thousandth of a degree.
constexpr std::array<int, 1001> LUTAtan2::_arySize = Fill<1001>([](int k) {
  int64_t span = DegreesOfRatio(k + 2) - DegreesOfRatio(k + 1);
  return std::max(1, int(Wide(span) * 1000 >> 56));
});

constexpr std::array<int, 1001> LUTAtan2::_startIdx = [] {
  std::array<int, 1001> starts{};
  for (int k = 0; k < 1000; k++) starts[k + 1] = starts[k] + LUTAtan2::_arySize[k];
  starts[1000] += LUTAtan2::_arySize[1000];
  return starts;
}();

constexpr std::array<int, 45413> LUTAtan2::_tblTbl = [] {
  std::array<int, 45413> table{};
  for (int k = 0; k < 1000; k++) {
    int size = LUTAtan2::_arySize[k];
    for (int j = 0; j < size; j++)
      table[LUTAtan2::_startIdx[k] + j] = Entry(ArcTangentOfRatio(int64_t(k + 1) * size + j, size));
  }
  table.back() = 785'398;
  return table;
}();

constexpr std::array<int, 1229> PrimerLUT::primers = [] {
  std::array<int, 1229> found{};
  int count = 0;
  for (int n = 2; count < 1229; n++) {
    bool prime = true;
    for (int i = 0; i < count && found[i] * found[i] <= n && prime; i++) prime = n % found[i] != 0;
    if (prime) found[count++] = n;
  }
  return found;
}();
