// Things that can be destroyed while others still refer to them: nodes and their components. A Handle tests as absent
// from the moment its object is destroyed, whoever holds it; the memory itself is freed between two pictures.
// Main thread only.
#pragma once
#include <cstddef>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

class Object {
 public:
  Object() : life(new Life{this, 1}) {}
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object() {
    EndLife();
    Release(life);
  }

  bool IsDestroyed() const { return !life->object; }

 protected:
  void EndLife() { life->object = nullptr; }

 private:
  template <class T>
  friend class Handle;
  struct Life {
    Object* object;
    int users;
  };
  static void Release(Life* life) {
    if (life && --life->users == 0) delete life;
  }
  Life* life;
};

template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* object) : life(object && !object->IsDestroyed() ? object->life : nullptr) {
    if (life) ++life->users;
  }
  Handle(const Handle& other) : life(other.life) {
    if (life) ++life->users;
  }
  Handle(Handle&& other) noexcept : life(std::exchange(other.life, nullptr)) {}
  Handle& operator=(Handle other) noexcept {
    std::swap(life, other.life);
    return *this;
  }
  ~Handle() { Object::Release(life); }

  T* Get() const { return life ? static_cast<T*>(life->object) : nullptr; }
  explicit operator bool() const { return life && life->object; }
  operator T*() const { return Get(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* object = Get()) return *object;
    throw std::runtime_error(std::string("used after it was destroyed or never set: ") + typeid(T).name());
  }
  template <class U>
  bool operator==(const U& other) const {
    return Get() == static_cast<const T*>(other);
  }

 private:
  Object::Life* life = nullptr;
};

// A Handle that a prefab may leave unbound.
template <class T>
class Maybe : public Handle<T> {
 public:
  using Handle<T>::Handle;
};
