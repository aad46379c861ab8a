// Rotations in space. The usual use turns a direction: LQuaternion::AngleAxis(degrees, LVector3::forward) * direction.
#pragma once
#include "core/math/lmath.h"

// Nine raw values, column by column; mRC lies in row R and column C.
struct LMatrix33 {
  int64_t m00 = 0, m10 = 0, m20 = 0, m01 = 0, m11 = 0, m21 = 0, m02 = 0, m12 = 0, m22 = 0;

  constexpr LMatrix33() = default;
  // The three vectors become columns, their raw fixed-point values copied without rounding. A 1 is
  // therefore stored as 1000000, and code that reads a cell must allow for that scale.
  constexpr LMatrix33(LVector3 column0, LVector3 column1, LVector3 column2)
      : m00(column0.x._val),
        m10(column0.y._val),
        m20(column0.z._val),
        m01(column1.x._val),
        m11(column1.y._val),
        m21(column1.z._val),
        m02(column2.x._val),
        m12(column2.y._val),
        m22(column2.z._val) {}
  constexpr bool operator==(const LMatrix33&) const = default;

  int64_t& operator[](int index);
  // Borrows the writable form for the lookup but returns a copy, so a const matrix cannot be
  // changed through it.
  int64_t operator[](int index) const { return const_cast<LMatrix33&>(*this)[index]; }
  // Row and column must each be 0 to 2. (1, 2) gives index 7, while (3, 0) gives 3, which is also
  // the index of (0, 1), so a row too large is not told apart here.
  int64_t& operator()(int row, int column) { return (*this)[row + 3 * column]; }
  int64_t operator()(int row, int column) const { return (*this)[row + 3 * column]; }
  LVector3 GetColumn(int i) const;
  LVector3 GetRow(int i) const;
  void SetColumn(int i, LVector3 v);
  void SetRow(int i, LVector3 v);
  int GetHashCode() const;

  friend LVector3 operator*(const LMatrix33& m, LVector3 v);
  friend LMatrix33 operator*(const LMatrix33& a, const LMatrix33& b);

  static const LMatrix33 zero, identity;
};
// Defined below the struct because a constexpr object needs its type to be complete.
inline constexpr LMatrix33 LMatrix33::zero{};
inline constexpr LMatrix33 LMatrix33::identity{LVector3::right, LVector3::up, LVector3::forward};

// For a turn by an angle about an axis, x, y, z hold the axis times the sine of half the angle and
// w holds the cosine of that half. Turning a vector and Inverse() both count on unit length;
// neither divides by it.
struct LQuaternion {
  LFloat x, y, z, w;

  // Takes values already scaled: Raw(0, 0, 0, 1000000) equals identity.
  static constexpr LQuaternion Raw(int64_t x, int64_t y, int64_t z, int64_t w) {
    return {LFloat::Raw(x), LFloat::Raw(y), LFloat::Raw(z), LFloat::Raw(w)};
  }
  constexpr bool operator==(const LQuaternion&) const = default;
  constexpr void Set(LFloat x, LFloat y, LFloat z, LFloat w) { *this = {x, y, z, w}; }
  LFloat& operator[](int i);
  LFloat operator[](int i) const { return const_cast<LQuaternion&>(*this)[i]; }
  constexpr int GetHashCode() const {
    return int(uint32_t(x._val) ^ uint32_t(y._val) << 2 ^ uint32_t(int32_t(z._val) >> 2) ^
               uint32_t(int32_t(w._val) >> 1));
  }
  std::string ToString() const;

  // The axis may have any length but zero, as the local copy is normalized first. 90 degrees about
  // forward takes the sine and cosine of 45 and gives about (0, 0, 0.7071, 0.7071), which turns
  // right into up.
  static LQuaternion AngleAxis(LFloat degrees, LVector3 axis) {
    axis.Normalize();
    auto [s, c] = LMath::SinCos(degrees * LMath::Deg2Rad * LFloat::half);
    return {axis.x * s, axis.y * s, axis.z * s, c};
  }
  // Applies the rotation matrix of q without building an LMatrix33. The products are those of
  // plain LFloats, so the 32-bit cut of the vector operators does not apply here.
  friend constexpr LVector3 operator*(const LQuaternion& q, LVector3 p) {
    LFloat xx = q.x * (q.x * 2), yy = q.y * (q.y * 2), zz = q.z * (q.z * 2);
    LFloat xy = q.x * (q.y * 2), xz = q.x * (q.z * 2), yz = q.y * (q.z * 2);
    LFloat wx = q.w * (q.x * 2), wy = q.w * (q.y * 2), wz = q.w * (q.z * 2);
    return {(1 - yy - zz) * p.x + (xy - wz) * p.y + (xz + wy) * p.z,
            (xy + wz) * p.x + (1 - xx - zz) * p.y + (yz - wx) * p.z,
            (xz - wy) * p.x + (yz + wx) * p.y + (1 - xx - yy) * p.z};
  }
  // First b, then a.
  friend constexpr LQuaternion operator*(const LQuaternion& a, const LQuaternion& b) {
    // Order matters. With a as 90 degrees about forward and b as 90 about right, a * b takes up to
    // forward, while b * a takes up to left.
    return {a.w * b.x + b.w * a.x + b.z * a.y - a.z * b.y, b.w * a.y - b.z * a.x + a.w * b.y + b.x * a.z,
            b.w * a.z + a.x * b.y + a.w * b.z - b.x * a.y, a.w * b.w - a.y * b.y - b.z * a.z - b.x * a.x};
  }

  static LQuaternion Euler(LVector3 degrees);
  static LQuaternion Euler(LFloat x, LFloat y, LFloat z) { return Euler({x, y, z}); }
  void SetEulerAngles(LVector3 degrees) { *this = Euler(degrees); }
  LVector3 EulerAngles() const;  // degrees, 0 to 360
  // For unit quaternions 1 means the same rotation, and so does -1, because q and -q turn a vector
  // alike.
  static constexpr LFloat Dot(const LQuaternion& a, const LQuaternion& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  }
  static LFloat Angle(const LQuaternion& a, const LQuaternion& b);  // degrees
  // Negating the axis part reverses the turn, which is the true inverse just for unit length.
  static constexpr LQuaternion Inverse(const LQuaternion& q) { return {-q.x, -q.y, -q.z, q.w}; }
  // The plain forms keep t between 0 and 1.
  static LQuaternion Lerp(const LQuaternion& a, const LQuaternion& b, LFloat t);
  static LQuaternion LerpUnclamped(const LQuaternion& a, const LQuaternion& b, LFloat t);
  static LQuaternion Slerp(const LQuaternion& a, const LQuaternion& b, LFloat t);
  static LQuaternion SlerpUnclamped(const LQuaternion& a, LQuaternion b, LFloat t);
  static LQuaternion RotateTowards(const LQuaternion& from, const LQuaternion& to, LFloat maxDegreesDelta);
  static LQuaternion LookRotation(LVector3 forward, LVector3 upwards = LVector3::up);
  void SetLookRotation(LVector3 view, LVector3 up = LVector3::up) { *this = LookRotation(view, up); }
  static LQuaternion FromToRotation(LVector3 from, LVector3 to);  // not offered: it throws
  void SetFromToRotation(LVector3 from, LVector3 to) { *this = FromToRotation(from, to); }
  void ToAngleAxis(LFloat& degrees, LVector3& axis) const;

  static LMatrix33 QuaternionToMatrix(const LQuaternion& q);
  static LVector3 MatrixToEuler(const LMatrix33& m);  // radians
  static LQuaternion MatrixToQuaternion(const LMatrix33& m);
  static LMatrix33 LookRotationToMatrix(LVector3 viewVec, LVector3 upVec);

  static const LQuaternion identity;
};
// An all-zero quaternion would also leave a vector as it is, since the turning formula starts from
// 1, but its product with another quaternion is zero. Start a chain of products from this value
// instead.
inline constexpr LQuaternion LQuaternion::identity{0, 0, 0, 1};
