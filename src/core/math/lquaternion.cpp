/*
 * Turns rotations between Euler angles, quaternions and 3x3 matrices, and blends them, in fixed
 * point throughout. A matrix holds raw millionths, and its columns are the images of the right, up
 * and forward axes. Euler angles are read by way of a matrix, and LookRotation builds a matrix
 * before its quaternion. The blends take the shorter way between two rotations. Products are cut
 * at each step, so several results are scaled back to length 1.
 */
#include "core/math/lquaternion.h"

#include <stdexcept>

namespace {
// The end is exclusive; a wrong index throws before any element is touched.
void CheckIndex(int i, int end, const char* complaint) {
  if (i < 0 || i >= end) throw std::out_of_range(complaint);
}

// A little less than LMath::Rad2Deg, and kept because routes of turned shots depend on it.
constexpr LFloat degreesPerRadian = 180 / LMath::PI;

// A quaternion of length 0 comes back as all zeros, since dividing by zero gives 0.
LQuaternion NormalizedRotation(const LQuaternion& q) {
  LFloat length = LMath::Sqrt(LQuaternion::Dot(q, q));
  return {q.x / length, q.y / length, q.z / length, q.w / length};
}
}  // namespace

int64_t& LMatrix33::operator[](int index) {
  CheckIndex(index, 9, "Invalid matrix index!");
  // Column by column: index 3 is m01, not m10.
  int64_t* elements[] = {&m00, &m10, &m20, &m01, &m11, &m21, &m02, &m12, &m22};
  return *elements[index];
}

LVector3 LMatrix33::GetColumn(int i) const {
  CheckIndex(i, 3, "Invalid column index!");
  return LVector3::Raw((*this)(0, i), (*this)(1, i), (*this)(2, i));
}

LVector3 LMatrix33::GetRow(int i) const {
  CheckIndex(i, 3, "Invalid row index!");
  return LVector3::Raw((*this)(i, 0), (*this)(i, 1), (*this)(i, 2));
}

void LMatrix33::SetColumn(int i, LVector3 v) {
  CheckIndex(i, 3, "Invalid column index!");
  // Elements are raw, so the millionths are copied without scaling.
  for (int row = 0; row < 3; row++) (*this)(row, i) = v[row]._val;
}

void LMatrix33::SetRow(int i, LVector3 v) {
  CheckIndex(i, 3, "Invalid row index!");
  for (int column = 0; column < 3; column++) (*this)(i, column) = v[column]._val;
}

int LMatrix33::GetHashCode() const {
  // The shifts differ by column, so that swapped columns tend to hash differently.
  return GetColumn(0).GetHashCode() ^ int(uint32_t(GetColumn(1).GetHashCode()) << 2) ^ GetColumn(2).GetHashCode() >> 2;
}

LVector3 operator*(const LMatrix33& m, LVector3 v) {
  return {LVector3::Dot(m.GetRow(0), v), LVector3::Dot(m.GetRow(1), v), LVector3::Dot(m.GetRow(2), v)};
}

LMatrix33 operator*(const LMatrix33& a, const LMatrix33& b) {
  // Each column of b is sent through a, so the product applies b first and then a.
  return {a * b.GetColumn(0), a * b.GetColumn(1), a * b.GetColumn(2)};
}

LFloat& LQuaternion::operator[](int i) {
  CheckIndex(i, 4, "Invalid LQuaternion index!");
  // MatrixToQuaternion relies on this order: 0, 1 and 2 must match the matrix axes x, y and z.
  LFloat* fields[] = {&x, &y, &z, &w};
  return *fields[i];
}

std::string LQuaternion::ToString() const {
  return "(" + x.ToString() + ", " + y.ToString() + ", " + z.ToString() + ", " + w.ToString() + ")";
}

LQuaternion LQuaternion::Euler(LVector3 degrees) {
  // Degrees to half the angle in radians, in one division: 90 degrees gives 90,000,000 * 3,141,593
  // / 360,000,000 = 785,398, an eighth of a turn.
  auto half = [](LFloat angle) { return LMath::SinCos(LFloat::Raw(WrapMul(angle._val, LMath::LPI) / 360'000'000)); };
  auto [sx, cx] = half(degrees.x);
  auto [sy, cy] = half(degrees.y);
  auto [sz, cz] = half(degrees.z);
  // A vector is turned about z first, then x, then y. MatrixToEuler takes a matrix apart in the
  // same order, so both must change together.
  return LQuaternion{0, sy, 0, cy} * LQuaternion{sx, 0, 0, cx} * LQuaternion{0, 0, sz, cz};
}

LVector3 LQuaternion::EulerAngles() const { return MatrixToEuler(QuaternionToMatrix(*this)) * degreesPerRadian; }

LFloat LQuaternion::Angle(const LQuaternion& a, const LQuaternion& b) {
  // q and -q are the same rotation, hence Abs. The arccosine is half the angle between them. Its
  // table is coarse near 1: a dot product just below 1 already gives about 3.6 degrees in the end.
  LFloat half = LMath::Acos(LMath::Min(LMath::Abs(Dot(a, b)), LFloat::one));
  return half * (degreesPerRadian * 2);
}

LQuaternion LQuaternion::Lerp(const LQuaternion& a, const LQuaternion& b, LFloat t) {
  return LerpUnclamped(a, b, LMath::Clamp01(t));
}

LQuaternion LQuaternion::LerpUnclamped(const LQuaternion& a, const LQuaternion& b, LFloat t) {
  // Flips b when it lies on the far side, so that the blend takes the shorter way.
  int side = Dot(a, b) < 0 ? -1 : 1;
  // A straight line between two unit quaternions cuts inside the unit sphere, so the result is
  // stretched back.
  return NormalizedRotation({a.x + (b.x * side - a.x) * t, a.y + (b.y * side - a.y) * t, a.z + (b.z * side - a.z) * t,
                             a.w + (b.w * side - a.w) * t});
}

LQuaternion LQuaternion::Slerp(const LQuaternion& a, const LQuaternion& b, LFloat t) {
  return SlerpUnclamped(a, b, LMath::Clamp01(t));
}

LQuaternion LQuaternion::SlerpUnclamped(const LQuaternion& a, LQuaternion b, LFloat t) {
  LFloat dot = Dot(a, b);
  if (dot < 0) {
    dot = -dot;
    b = {-b.x, -b.y, -b.z, -b.w};
  }
  // Nearly equal rotations are blended in a straight line. Below 1, Acos reads at least one entry
  // before the last, so the angle is about 0.0316 or more and its sine can be divided by.
  if (dot > 0.999999_lf) return Lerp(a, b, t);
  LFloat angle = LMath::Acos(dot), inverse = 1 / LMath::Sin(angle);
  // The weights of b and a: at t = 0 ofB is 0 and ofA equals the sine of the whole angle, which
  // inverse cancels.
  LFloat ofB = LMath::Sin(t * angle), ofA = LMath::Sin(angle * (1 - t));
  auto blend = [&](LFloat from, LFloat to) { return (to * ofB + ofA * from) * inverse; };
  return {blend(a.x, b.x), blend(a.y, b.y), blend(a.z, b.z), blend(a.w, b.w)};
}

LQuaternion LQuaternion::RotateTowards(const LQuaternion& from, const LQuaternion& to, LFloat maxDegreesDelta) {
  LFloat angle = Angle(from, to);
  // With 90 degrees to go and 30 allowed, the share is a third; the cap at 1 prevents
  // overshooting. An angle of 0 is handled first because dividing by it would give share 0 and
  // stay at from.
  return angle == 0 ? to : SlerpUnclamped(from, to, LMath::Min(LFloat::one, maxDegreesDelta / angle));
}

LQuaternion LQuaternion::LookRotation(LVector3 forward, LVector3 upwards) {
  return MatrixToQuaternion(LookRotationToMatrix(forward, upwards));
}

LQuaternion LQuaternion::FromToRotation(LVector3, LVector3) { throw std::out_of_range("Not Available!"); }

void LQuaternion::ToAngleAxis(LFloat& degrees, LVector3& axis) const {
  // Expects a unit quaternion, whose w is the cosine of half the angle. A w slightly above 1 also
  // reads angle 0 and leaves before 1 - w * w could turn negative.
  LFloat angle = LMath::Acos(w) * 2;
  if (angle == 0) {
    degrees = 0;
    // Without a turn, no axis is defined, so a fixed one is given.
    axis = LVector3::right;
    return;
  }
  // The root is the length of (x, y, z), so the axis gets length 1.
  LFloat inverse = 1 / LMath::Sqrt(1 - w * w);
  axis = {x * inverse, y * inverse, z * inverse};
  degrees = LFloat::Raw(WrapMul(angle._val, 180'000'000) / LMath::LPI);
}

LMatrix33 LQuaternion::QuaternionToMatrix(const LQuaternion& q) {
  return {q * LVector3::right, q * LVector3::up, q * LVector3::forward};
}

LVector3 LQuaternion::MatrixToEuler(const LMatrix33& m) {
  LVector3 angles;
  // m12 is minus the sine of the x angle. At a full 1 or -1, y and z turn about the same line and
  // only their sum or difference is known, so z is set to 0 and y takes it all.
  if (m.m12 > 999'999) {
    angles = {-LMath::PIHalf, LMath::Atan2(LFloat::Raw(-m.m01), LFloat::Raw(m.m00)), 0};
  } else if (m.m12 < -999'999) {
    angles = {LMath::PIHalf, LMath::Atan2(LFloat::Raw(m.m01), LFloat::Raw(m.m00)), 0};
  } else {
    angles = {LMath::Asin(LFloat::Raw(-m.m12)), LMath::Atan2(LFloat::Raw(m.m02), LFloat::Raw(m.m22)),
              LMath::Atan2(LFloat::Raw(m.m10), LFloat::Raw(m.m11))};
  }
  for (LFloat* angle : {&angles.x, &angles.y, &angles.z}) {
    // Brings the angles to 0 and above: -10 degrees is reported as about 350.
    if (*angle < 0) *angle += LMath::PI2;
    else if (*angle > LMath::PI2) *angle -= LMath::PI2;
  }
  return angles;
}

LQuaternion LQuaternion::MatrixToQuaternion(const LMatrix33& m) {
  auto at = [&](int row, int column) { return LFloat::Raw(m(row, column)); };
  LFloat trace = at(0, 0) + at(1, 1) + at(2, 2);
  LQuaternion q;
  if (trace > 0) {
    // For a rotation matrix, trace + 1 is four times the square of w, so s is twice w. The
    // identity has trace 3, s = 2 and w = 1.
    LFloat s = LMath::Sqrt(trace + 1), k = LFloat::half / s;
    q = {k * (at(2, 1) - at(1, 2)), k * (at(0, 2) - at(2, 0)), k * (at(1, 0) - at(0, 1)), s * LFloat::half};
  } else {
    // Picks the largest diagonal element, so that s, the divisor, stays well away from 0. A half
    // turn about y has the diagonal -1, 1, -1: i is 1, s is 2 and y becomes 1.
    int i = at(0, 0) < at(1, 1) ? 1 : 0;
    if (at(i, i) < at(2, 2)) i = 2;
    // j and l follow i in cyclic order; exchanging them would reverse the sign of w.
    int j = (i + 1) % 3, l = (i + 2) % 3;
    LFloat s = LMath::Sqrt(at(i, i) - at(j, j) - at(l, l) + 1), k = LFloat::half / s;
    q[i] = s * LFloat::half;
    q[j] = k * (at(j, i) + at(i, j));
    q[l] = k * (at(l, i) + at(i, l));
    q.w = k * (at(l, j) - at(j, l));
  }
  return NormalizedRotation(q);
}

LMatrix33 LQuaternion::LookRotationToMatrix(LVector3 viewVec, LVector3 upVec) {
  LFloat length = viewVec.Magnitude();
  // No direction to look in means no turn.
  if (length <= 0) return LMatrix33::identity;
  LVector3 forward = viewVec / length, right = LVector3::Cross(upVec, forward);
  length = right.Magnitude();
  // A view along upVec leaves no sideways direction, so this too falls back to the identity.
  if (length <= 0) return LMatrix33::identity;
  right = right / length;
  // Up is computed anew: forward is kept exactly, while upVec only settles the roll and need not
  // be at a right angle to it.
  return {right, LVector3::Cross(forward, right), forward};
}
