// Variables that a map or a battle changes say so where they are declared, and begin anew with the next one:
//   static inline auto& allRoomList = PerMap<List<Ptr<MapRoom>>>();
//   static inline auto& currLevel = PerBattle<uint32_t>(1);
// A map lasts until MapManager::Clear. A battle begins in the camp, or with friends, and goes on through all its maps
// until the next one begins: so a whole run is one battle.
#pragma once
#include <functional>

enum class Lifetime { Map, Battle };

// All variables of that kind get the value they were declared with.
void BeginAnew(Lifetime lifetime);
void OnBeginAnew(Lifetime lifetime, std::function<void()> reset);

template <class T>
T& Lasting(Lifetime lifetime, T start) {
  T& variable = *new T(start);  // for as long as the process
  OnBeginAnew(lifetime, [&variable, start] { variable = start; });
  return variable;
}
template <class T>
T& PerMap(T start = T()) {
  return Lasting(Lifetime::Map, start);
}
template <class T>
T& PerBattle(T start = T()) {
  return Lasting(Lifetime::Battle, start);
}
