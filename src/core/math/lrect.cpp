/*
 * Finds where a ray enters a rectangle by cutting the ray's range of multiples with the x edges
 * and then the y edges, and also writes rectangles as text and picks axes by index.
 */
#include "core/math/lrect.h"

#include <stdexcept>

namespace {
// Narrows the part of a ray that lies between two parallel edges; false once nothing of it is left.
bool ClipToSlab(LFloat origin, LFloat direction, LFloat min, LFloat max, LFloat& enter, LFloat& leave) {
  // A parallel ray would divide by zero; it lies between the edges for its whole length or not at
  // all.
  if (direction == 0) return min <= origin && origin < max;
  LFloat first = (min - origin) / direction, second = (max - origin) / direction;
  if (second < first) std::swap(first, second);
  // From (0, 0) along (1, 1) to x 2..4 and y 1..5, the later entry, 2, wins.
  if (first > enter) enter = first;
  if (second < leave) leave = second;
  return enter <= leave;
}

[[noreturn]] void NoAxis(int i) { throw std::out_of_range("vector idx invalid" + std::to_string(i)); }
}  // namespace

bool LRect::IntersectRay(LVector2 origin, LVector2 direction, LFloat& distance) const {
  LFloat enter = 0, leave = LFloat::MaxValue;
  if (!ClipToSlab(origin.x, direction.x, x, xMax, enter, leave)) return false;
  if (!ClipToSlab(origin.y, direction.y, y, yMax, enter, leave)) return false;
  distance = enter;
  return true;
}

std::string LRect::ToString() const {
  return "(x:" + x.ToString() + ", y:" + y.ToString() + ", width:" + Width().ToString() +
         ", height:" + Height().ToString() + ")";
}

// NoAxis() never returns; the x after it just gives the expression its type.
LVector3& LAxis2D::operator[](int i) { return i == 0 ? x : i == 1 ? y : (NoAxis(i), x); }
LVector3& LAxis3D::operator[](int i) { return i == 0 ? x : i == 1 ? y : i == 2 ? z : (NoAxis(i), x); }
