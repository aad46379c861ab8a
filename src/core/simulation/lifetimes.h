// Variables that a map or a battle changes say so where they are declared, and begin anew with the next one:
//   static inline auto& allRoomList = PerMap<List<Ptr<MapRoom>>>();
//   static inline auto& currLevel = PerBattle<uint32_t>(1);
// A map lasts until MapManager::Clear. A battle begins in the camp, or with friends, and goes on through all its maps
// until the next one begins: so a whole run is one battle. A run that goes on after the game was closed is a new one;
// what it must still know then belongs into its save (BattleData).
#pragma once

enum class Lifetime { Map, Battle };

// All variables of that kind get the value they were declared with.
void BeginAnew(Lifetime lifetime);
void OnBeginAnew(Lifetime lifetime, void* variable, void (*reset)(void* variable));

// Every file that includes such a variable compiles what stands here, so it is as plain as can be.
template <class T>
T& Lasting(Lifetime lifetime) {
  T& variable = *new T();  // for as long as the process
  OnBeginAnew(lifetime, &variable, [](void* variable) { *static_cast<T*>(variable) = T(); });
  return variable;
}
template <class T>
T& Lasting(Lifetime lifetime, T start) {
  struct Variable {
    T now, start;
  };
  auto& variable = *new Variable{start, start};
  OnBeginAnew(lifetime, &variable, [](void* variable) {
    auto& [now, start] = *static_cast<Variable*>(variable);
    now = start;
  });
  return variable.now;
}

template <class T, class... Start>
T& PerMap(Start... start) {
  return Lasting<T>(Lifetime::Map, start...);
}
template <class T, class... Start>
T& PerBattle(Start... start) {
  return Lasting<T>(Lifetime::Battle, start...);
}
