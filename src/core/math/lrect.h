// A rectangle by its corners (the maximum edges lie outside of it), and sets of axes.
#pragma once
#include <utility>

#include "core/math/lvector.h"

// The corners are stored, and width and height are derived from them. Nothing forces a maximum to
// be at or above its minimum, so a width can be negative; OrderMinMax() puts such a rectangle in
// order.
struct LRect {
  LFloat x, y, xMax, yMax;

  constexpr LRect() = default;
  // The names in the initializers mean the parameters, not the fields. LRect(1, 2, 3, 4) ends at
  // xMax 4 and yMax 6.
  constexpr LRect(LFloat x, LFloat y, LFloat width, LFloat height) : x(x), y(y), xMax(x + width), yMax(y + height) {}
  constexpr LRect(LVector2 position, LVector2 size) : LRect(position.x, position.y, size.x, size.y) {}
  // Centre (5, 5) with half size (2, 1) gives corners (3, 4) and (7, 6).
  static constexpr LRect CreateRect(LVector2 center, LVector2 halfSize) { return {center - halfSize, halfSize * 2}; }
  // Fills the fields one by one because the constructor with four numbers would take the last two
  // as width and height.
  static constexpr LRect MinMaxRect(LFloat xMin, LFloat yMin, LFloat xMax, LFloat yMax) {
    LRect r;
    r.x = xMin, r.y = yMin, r.xMax = xMax, r.yMax = yMax;
    return r;
  }
  constexpr bool operator==(const LRect&) const = default;

  constexpr LFloat Width() const { return xMax - x; }
  constexpr LFloat Height() const { return yMax - y; }
  constexpr LVector2 Size() const { return {Width(), Height()}; }
  constexpr LVector2 HalfSize() const { return Size() / 2; }
  constexpr LVector2 Min() const { return {x, y}; }
  constexpr LVector2 Max() const { return {xMax, yMax}; }
  constexpr LVector2 Center() const { return (Min() + Max()) / 2; }

  constexpr void Set(LFloat x, LFloat y, LFloat width, LFloat height) { *this = {x, y, width, height}; }
  constexpr void SetWidth(LFloat width) { xMax = x + width; }
  constexpr void SetHeight(LFloat height) { yMax = y + height; }
  constexpr void SetSize(LVector2 size) { SetWidth(size.x), SetHeight(size.y); }
  // Moving one corner leaves the other where it is; moving the centre keeps the size.
  constexpr void SetMin(LVector2 corner) { x = corner.x, y = corner.y; }
  constexpr void SetMax(LVector2 corner) { xMax = corner.x, yMax = corner.y; }
  // Both the old half size and the old size are read before the assignment replaces the corners.
  constexpr void SetCenter(LVector2 center) { *this = {center - HalfSize(), Size()}; }

  // Minimum edges count as inside and maximum edges do not, so a point at x = 4 belongs to 4..8
  // but not to 0..4. A rectangle of zero width contains nothing.
  constexpr bool Contains(LVector2 p) const { return x <= p.x && p.x < xMax && y <= p.y && p.y < yMax; }
  // Rectangles that merely share an edge do not overlap: for 0..4 and 4..8 the test 4 < 4 fails.
  constexpr bool Overlaps(const LRect& r) const { return r.xMax > x && r.x < xMax && r.yMax > y && r.y < yMax; }
  constexpr bool Overlaps(const LRect& r, bool allowInverse) const {
    return allowInverse ? OrderMinMax(*this).Overlaps(OrderMinMax(r)) : Overlaps(r);
  }
  // Works on a copy, so the caller's rectangle keeps its order.
  static constexpr LRect OrderMinMax(LRect r) {
    if (r.xMax < r.x) std::swap(r.x, r.xMax);
    if (r.yMax < r.y) std::swap(r.y, r.yMax);
    return r;
  }
  // Where a ray enters, as a multiple of its direction; 0 if it starts inside.
  bool IntersectRay(LVector2 origin, LVector2 direction, LFloat& distance) const;
  // (0, 0) gives the minimum corner and (1, 1) the maximum; values beyond are not clamped. The
  // offset is cut to 32 bits as in vector products, then added to the corner at full width.
  static constexpr LVector2 NormalizedToPoint(const LRect& r, LVector2 n) {
    return {r.x + Narrow(r.Width() * n.x), r.y + Narrow(r.Height() * n.y)};
  }

  constexpr int GetHashCode() const {
    return int(uint32_t(x._val) ^ uint32_t(xMax._val) << 2 ^ uint32_t(int32_t(y._val) >> 2) ^
               uint32_t(int32_t(yMax._val) >> 1));
  }
  std::string ToString() const;
  constexpr Rect ToRect() const { return {x.ToFloat(), y.ToFloat(), Width().ToFloat(), Height().ToFloat()}; }

  static const LRect zero;
};
inline constexpr LRect LRect::zero{};

struct LAxis2D {
  LVector3 x, y;
  LVector3& operator[](int i);
  static const LAxis2D identity;
};

// The two conversions undo each other, up to rounding, only while the axes have length 1 and stand
// at right angles.
struct LAxis3D {
  LVector3 x, y, z;  // right, up, forward
  LVector3& operator[](int i);
  constexpr LVector3 WorldToLocal(LVector3 v) const {
    return {LVector3::Dot(x, v), LVector3::Dot(y, v), LVector3::Dot(z, v)};
  }
  // Scaling an axis cuts to 32 bits, so local coordinates must stay within 2,147 units.
  constexpr LVector3 LocalToWorld(LVector3 v) const { return x * v.x + y * v.y + z * v.z; }
  static const LAxis3D identity;
};

inline constexpr LAxis2D LAxis2D::identity{LVector3::right, LVector3::up};
inline constexpr LAxis3D LAxis3D::identity{LVector3::right, LVector3::up, LVector3::forward};
