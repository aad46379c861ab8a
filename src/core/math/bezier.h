// Arcs of thrown things and jumps. The fixed-point forms decide where they land, so each product is cut exactly as
// written, from left to right.
#pragma once
#include "core/math/lvector.h"

struct Bezier {
  static constexpr LVector2 CalculateCubicBezierPoint(LFloat t, LVector2 p0, LVector2 p1, LVector2 p2) {
    LFloat u = 1 - t;
    return p0 * u * u + p2 * t * t + 2 * p1 * t * u;
  }
  static constexpr LVector2 CalculateCubicBezierPoint(LFloat t, LVector2 p0, LVector2 p1, LVector2 p2, LVector2 p3) {
    LFloat u = 1 - t;
    return p0 * u * u * u + 3 * p1 * t * u * u + 3 * p2 * t * t * u + p3 * t * t * t;
  }
  // For views.
  static Vec3 CalculateCubicBezierPoint2(float t, Vec3 p0, Vec3 p1, Vec3 p2) {
    float u = 1 - t;
    return p0 * (u * u) + p1 * (2 * t * u) + p2 * (t * t);
  }
};

// The way of a throw or a leap. It bends at two shares of the straight way, so high above it.
struct Arc {
  LFloat firstShare, firstHeight, secondShare, secondHeight;

  constexpr LVector2 At(LFloat t, LVector2 from, LVector2 to) const {
    LVector2 way = to - from;
    LVector2 first = from + way * firstShare + LVector2(0, firstHeight);
    LVector2 second = from + way * secondShare + LVector2(0, secondHeight);
    return Bezier::CalculateCubicBezierPoint(t, from, first, second, to);
  }
};
constexpr Arc throwArc{0.3_lf, 0.5_lf, 0.6_lf, 0.5_lf}, lobArc{0.5_lf, 0.5_lf, 0.7_lf, 0.7_lf};
