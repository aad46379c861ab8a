// A boxed value, as events and windows hand them around: numbers, texts, links, records or a list of such.
#pragma once
#include <any>
#include <string>
#include <vector>
#include "core/simulation/faults.h"

class Value {
 public:
  Value() = default;
  Value(std::vector<Value> list) : box(std::move(list)) {}
  // Whole numbers, enumerations and switches can be read as each other, and so can texts and text literals.
  template <class T, class = std::enable_if_t<!std::is_same_v<std::decay_t<T>, Value>>>
  Value(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::is_integral_v<Plain> || std::is_enum_v<Plain>) box = int64_t(value);
    else if constexpr (std::is_floating_point_v<Plain>) box = double(value);
    else if constexpr (std::is_convertible_v<Plain, std::string>) box = std::string(value);
    else box = std::forward<T>(value);
  }

  bool IsEmpty() const { return !box.has_value(); }
  template <class T>
  bool Is() const {
    return std::any_cast<Stored<T>>(&box) != nullptr;
  }
  template <class T>
  T Get() const {
    if (auto* value = std::any_cast<Stored<T>>(&box)) return T(*value);
    throw RuleFault("a value holds " + TypeName(box.type()) + ", not " + TypeName(typeid(T)));
  }

  size_t Count() const {
    auto* list = std::any_cast<std::vector<Value>>(&box);
    return list ? list->size() : 0;
  }
  const Value& operator[](size_t index) const {
    if (index >= Count()) ThrowMissingIndex(typeid(Value), index, Count());
    return (*std::any_cast<std::vector<Value>>(&box))[index];
  }

 private:
  template <class T>
  using Stored = std::conditional_t<std::is_integral_v<T> || std::is_enum_v<T>, int64_t,
                                    std::conditional_t<std::is_floating_point_v<T>, double, T>>;
  std::any box;
};

// What an event with several values carries.
using Values = std::vector<Value>;

// What a window is opened with, in the order that it expects.
class Parameters {
 public:
  Parameters() = default;
  Parameters(std::initializer_list<Value> list) : values(list) {}

  bool Empty() const { return values.empty(); }
  template <class T>
  T Get(size_t index) const {
    if (index >= values.size()) ThrowMissingIndex(typeid(Value), index, values.size());
    return values[index].Get<T>();
  }
  template <class T>
  T Get(size_t index, T otherwise) const {
    return index < values.size() ? values[index].Get<T>() : otherwise;
  }

 private:
  Values values;
};
