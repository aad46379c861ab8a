/*
 * Works out tangents, arctangents, rounding, extremes of spans and changes of axes in whole-number
 * arithmetic, with no state kept between calls. An arctangent passes from _Atan2, which folds the
 * point into one octant, to _LutATan, which reads the table for a ratio of at least 1; idx2LutInfo
 * then unfolds the result. The Transform forms all end in AlongAxes, and ToDeg builds on Atan2.
 */
#include "core/math/lmath.h"

#include <algorithm>

// PIHalf itself reads the step before the quarter turn, where the cosine is 872 millionths, so its
// tangent is about 1,146. MaxValue comes back where the cosine's entry is 0, whatever the sign of
// the sine.
LFloat LMath::Tan(LFloat radians) {
  auto [sine, cosine] = SinCos(radians);
  return cosine == 0 ? LFloat::MaxValue : sine / cosine;
}

namespace {
// An octant's arctangent lies on this side of this diagonal.
struct LutAtan2Helper {
  int64_t sign, offset;
};
// The order is fixed by the index that _Atan2 adds up: 4 for x < 0, 2 for y < 0, 1 for |y| > |x|.
constexpr LutAtan2Helper idx2LutInfo[] = {
    {-1, 785'398},                      // y > 0, x > 0, |x| >= |y|; every second one has |y| > |x|
    {1, 785'398},    {1, -785'398},     // y < 0, x > 0
    {-1, -785'398},  {1, 2'356'194},    // y > 0, x < 0
    {-1, 2'356'194}, {-1, -2'356'194},  // y < 0, x < 0
    {1, -2'356'194},
};
}  // namespace

// For y = 1 and x = 2 the octant is 0 and the ratio 2, whose arctangent is 1,107,148: 785,398 -
// (1,107,148 - 785,398) = 463,648. Two zeros give 0.
int64_t LMath::_Atan2(int64_t y, int64_t x) {
  if (y == 0) return x < 0 ? LPI : 0;
  if (x == 0) return y > 0 ? LPIHalf : -LPIHalf;
  int octant = (x < 0 ? 4 : 0) + (y < 0 ? 2 : 0);
  // INT64_MIN has no positive counterpart, so it is raised by one before Abs.
  int64_t longer = Abs(Max(x, -INT64_MAX)), shorter = Abs(Max(y, -INT64_MAX));
  if (shorter > longer) {
    octant++;
    std::swap(longer, shorter);
  }
  const LutAtan2Helper& info = idx2LutInfo[octant];
  // Beyond nine million units the quotient would overflow.
  constexpr int64_t longest = INT64_MAX / LFloat::Precision;
  for (; longer > longest; shorter /= 2) longer /= 2;
  // Halving can use up the shorter side; the angle is then that of the nearest axis, in octant 0
  // 785,398 - 785,398 = 0.
  if (shorter == 0) return info.offset + info.sign * (LPIHalf - LPIQuad);
  if (longer == shorter) return info.offset;
  return info.offset + info.sign * (_LutATan(LFloat::Raw(longer) / LFloat::Raw(shorter)) - LPIQuad);
}

int64_t LMath::_LutATan(LFloat ydx) {
  if (ydx >= LUTAtan2::MaxQueryIdx) return LPIHalf;
  ydx = Max(ydx, 0);
  // Bucket 0 serves ratios from 1 to 2, so 2.5 goes to bucket 1, halfway into its entries.
  int64_t bucket = Max<int64_t>(ydx.ToLong() - 1, 0), fraction = ydx._val % LFloat::Precision;
  int64_t place = LUTAtan2::_arySize[bucket] * fraction / LFloat::Precision;
  return LUTAtan2::_tblTbl[LUTAtan2::_startIdx[bucket] + place];
}

LFloat LMath::Round(LFloat val) {
  int64_t fraction = val._val % LFloat::Precision;
  // 1.5 stays 1, and -2.6 becomes -2 - 1 = -3.
  return val.ToLong() + (fraction > LFloat::HalfPrecision) - (fraction < -LFloat::HalfPrecision);
}

namespace {
template <class T>
T LeastOf(std::span<const T> values) {
  return values.empty() ? T(0) : *std::min_element(values.begin(), values.end());
}
template <class T>
T GreatestOf(std::span<const T> values) {
  return values.empty() ? T(0) : *std::max_element(values.begin(), values.end());
}
}  // namespace

int LMath::Min(std::span<const int> values) { return LeastOf(values); }
int LMath::Max(std::span<const int> values) { return GreatestOf(values); }
LFloat LMath::Min(std::span<const LFloat> values) { return LeastOf(values); }
LFloat LMath::Max(std::span<const LFloat> values) { return GreatestOf(values); }

LVector3 LMath::MoveTowards(LVector3 from, LVector3 to, LFloat dt) {
  LVector3 way = to - from;
  // dt is a distance. A way of length zero ends here too, so it is not normalized.
  return way.SqrMagnitude() <= Sqr(dt) ? to : from + way.Normalized() * dt;
}

namespace {
LVector3 AlongAxes(LVector3 p, LVector3 x, LVector3 y, LVector3 z) {
  // The sum p.x * x + p.y * y + p.z * z, taken one component at a time.
  return {LVector3::Dot(p, {x.x, y.x, z.x}), LVector3::Dot(p, {x.y, y.y, z.y}), LVector3::Dot(p, {x.z, y.z, z.z})};
}
}  // namespace

LVector3 LMath::Transform(LVector3 point, LVector3 axis_x, LVector3 axis_y, LVector3 axis_z, LVector3 trans) {
  return trans + AlongAxes(point, axis_x, axis_y, axis_z);
}

LVector3 LMath::Transform(LVector3 point, LVector3 axis_x, LVector3 axis_y, LVector3 axis_z, LVector3 trans,
                          LVector3 scale) {
  LVector3 scaled{scale.x * point.x, scale.x * point.y, scale.x * point.z};
  LVector3 way = AlongAxes(scaled, axis_x, axis_y, axis_z);
  // Only the turned offset is narrowed, not trans, so far points can differ from the form without
  // scale.
  return trans + LVector3{Narrow(way.x), Narrow(way.y), Narrow(way.z)};
}

LVector3 LMath::Transform(LVector3 point, LVector3 forward, LVector3 trans) {
  // Up stays fixed, so this is a pure turn only for a level forward of length 1; a forward along
  // up makes the first axis zero.
  return Transform(point, Cross(LVector3::up, forward), LVector3::up, forward, trans);
}

LVector3 LMath::Transform(LVector3 point, LVector3 forward, LVector3 trans, LVector3 scale) {
  return Transform(point, Cross(LVector3::up, forward), LVector3::up, forward, trans, scale);
}

LFloat ToDeg(LVector2 heading) {
  LFloat degrees = LMath::Atan2(heading.y, heading.x) * LMath::Rad2Deg;
  // Right (1, 0) gives 90 and left (-1, 0) about -90. The jump to 270 lies just below left, since
  // the remainder keeps its sign.
  return LFloat::Raw((90 - degrees)._val % LFloat(360)._val);
}
