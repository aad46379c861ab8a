// The draws that rules make again and again, from the battle's generator.
#pragma once
#include "core/math/lrandom.h"
#include "core/simulation/containers.h"

inline int DrawChance() { return LRandom::Range(0, 10000); }
inline bool Happens(int64_t rate) { return DrawChance() < rate; }  // of 10,000

template <class T>
T AnyOf(const List<T>& list) {
  return list[size_t(LRandom::Range(0, list.Count()))];
}

// The list has one less afterwards.
template <class T>
T TakeAnyOf(List<T>& list) {
  size_t drawn = size_t(LRandom::Range(0, list.Count()));
  T entry = list[drawn];
  list.RemoveAt(drawn);
  return entry;
}
