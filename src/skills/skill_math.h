// The arithmetic that skills share.
#pragma once
#include "core/math/lquaternion.h"
#include "core/simulation/draws.h"
#include "core/simulation/measures.h"

constexpr LVector2 Towards(LVector2 from, LVector2 to) { return (to - from).Normalized(); }
// Off a wall. No mirror: whatever met it at a slant leaves it more steeply.
constexpr LVector2 Rebound(LVector2 direct, LVector2 normal) { return (direct.Normalized() + 2 * normal).Normalized(); }
// Counter-clockwise.
inline LVector2 Turned(LVector2 direct, LFloat degrees) {
  return LQuaternion::AngleAxis(degrees, LVector3::forward) * LVector3(direct);
}
// Whether a way lies within a cone of this full opening around the aim.
inline bool IsInCone(LVector2 aim, LVector2 way, LFloat degrees) {
  return LVector2::Angle(aim, way) < degrees / 2 || aim.Normalized() == way.Normalized();
}

// Whole degrees between the members of a ring.
constexpr int RingStep(uint32_t count) { return count ? int(360 / count) : 0; }

// Directions a step apart around a middle one, clockwise ones first. An even count has one more on that side.
inline List<LVector2> Fan(LVector2 middle, uint32_t count, LFloat step) {
  List<LVector2> directs;
  for (int i = 0; i < int(count); i++) directs.Add(Turned(middle, step * (i - int(count / 2))));
  return directs;
}
// A full ring around "up".
inline List<LVector2> Ring(uint32_t count) { return Fan(LVector2::up, count, RingStep(count)); }
// The same with as many to each side: an odd count leaves a gap.
inline List<LVector2> EvenRing(uint32_t count) { return Fan(LVector2::up, count / 2 * 2, RingStep(count)); }
// Directions a step apart, counter-clockwise from the first one.
inline List<LVector2> Spokes(LVector2 first, uint32_t count, LFloat step) {
  List<LVector2> directs;
  for (int i = 0; i < int(count); i++) directs.Add(Turned(first, step * i));
  return directs;
}

// Up to `reach` along each axis; x is drawn first.
inline LVector2 RandomOffset(LFloat reach) {
  LFloat x = LRandom::Range(-reach, reach), y = LRandom::Range(-reach, reach);
  return {x, y};
}
// Skills strike the last of a list first: who comes first also draws first, so this order is a rule. It is a copy, and
// whoever falls or is called meanwhile shifts nobody.
template <class T>
List<T> Backwards(const List<T>& list) {
  return {list.Entries().rbegin(), list.Entries().rend()};
}
