// The life of simulated things: objects, colliders, timers, buffs, records. Make creates them, nobody frees them. What
// is killed, removed or replaced stays readable through every link for the rest of its battle. What outlives a battle
// is bound anew where one starts. For a reader who is late all the same it is freed only when the battle after the next
// one has loaded its scene; the sanitized build stops him as soon as the next one has.
#pragma once
#include <cstddef>
#include <functional>
#include <new>
#include <type_traits>
#include <utility>
#include "core/simulation/faults.h"

// A link to a simulated thing, or none. It owns nothing. Using a link to nothing is a fault, not a crash.
template <class T>
class Ptr {
 public:
  Ptr() = default;
  Ptr(std::nullptr_t) {}
  Ptr(T* target) : target(target) {}
  template <class Derived, class = std::enable_if_t<std::is_convertible_v<Derived*, T*>>>
  Ptr(Ptr<Derived> other) : target(other.get()) {}

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!target) ThrowMissingTarget(typeid(T));
    return *target;
  }
  T* get() const { return target; }
  explicit operator bool() const { return target != nullptr; }

  template <class Other>
  bool operator==(const Ptr<Other>& other) const {
    return target == other.get();
  }
  bool operator==(const T* other) const { return target == other; }
  bool operator==(std::nullptr_t) const { return !target; }

 private:
  T* target = nullptr;
};

template <class T>
struct std::hash<Ptr<T>> {
  size_t operator()(Ptr<T> link) const { return std::hash<T*>()(link.get()); }
};

// The link as one to a derived class, or none when the target is of another class.
template <class T, class Base>
Ptr<T> As(Ptr<Base> link) {
  return dynamic_cast<T*>(link.get());
}
template <class T, class Base>
Ptr<T> As(Base* target) {
  return dynamic_cast<T*>(target);
}

namespace BattleMemory {
void* Take(size_t size);
// Set once the constructor has run, so that a half-built thing is never destroyed a second time.
void DestroyWith(void* made, void (*destroy)(void*));
void StartBattle();
void FreeOld();
size_t UsedBytes();
}  // namespace BattleMemory

template <class T, class... Arguments>
Ptr<T> Make(Arguments&&... arguments) {
  static_assert(alignof(T) <= alignof(std::max_align_t));
  T* made = new (BattleMemory::Take(sizeof(T))) T(std::forward<Arguments>(arguments)...);
  if constexpr (!std::is_trivially_destructible_v<T>)
    BattleMemory::DestroyWith(made, [](void* object) { static_cast<T*>(object)->~T(); });
  return made;
}
