// Lists and maps of rules. They keep the order in which entries were added, so every phone walks them alike, and they
// throw a named fault on a missing index or key.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>
#include "core/simulation/faults.h"

// Walks by index and reads the length again at each step: `for (auto entry : list)` also reaches what is appended
// meanwhile, and a removal shifts the later entries. Take entries by value where the list may grow.
template <class Container>
class IndexWalk {
 public:
  IndexWalk(Container* container, size_t index) : container(container), index(index) {}
  decltype(auto) operator*() const { return container->Entry(index); }
  IndexWalk& operator++() {
    ++index;
    return *this;
  }
  bool operator!=(const IndexWalk&) const { return index < size_t(container->Count()); }

 private:
  Container* container;
  size_t index;
};

template <class T>
class List {
 public:
  List() = default;
  List(std::initializer_list<T> entries) : entries(entries) {}
  explicit List(std::vector<T> entries) : entries(std::move(entries)) {}
  template <class Iterator>
  List(Iterator first, Iterator last) : entries(first, last) {}

  int Count() const { return int(entries.size()); }
  bool IsEmpty() const { return entries.empty(); }
  decltype(auto) operator[](size_t index) {
    Check(index);
    return entries[index];
  }
  decltype(auto) operator[](size_t index) const {
    Check(index);
    return entries[index];
  }
  decltype(auto) Last() { return (*this)[entries.size() - 1]; }
  decltype(auto) Last() const { return (*this)[entries.size() - 1]; }

  void Add(T entry) { entries.push_back(std::move(entry)); }
  template <class Other>
  void AddRange(const Other& others) {
    for (auto&& other : others) Add(T(other));
  }
  void Insert(size_t index, T entry) {
    if (index > entries.size()) Check(index);
    entries.insert(entries.begin() + index, std::move(entry));
  }
  // The first equal entry, if there is one.
  template <class Value>
  bool Remove(const Value& value) {
    int index = IndexOf(value);
    if (index >= 0) entries.erase(entries.begin() + index);
    return index >= 0;
  }
  void RemoveAt(size_t index) {
    Check(index);
    entries.erase(entries.begin() + index);
  }
  template <class Condition>
  int RemoveAll(Condition condition) {
    return int(std::erase_if(entries, condition));
  }
  void Clear() { entries.clear(); }

  template <class Value>
  int IndexOf(const Value& value) const {
    auto found = std::find(entries.begin(), entries.end(), value);
    return found == entries.end() ? -1 : int(found - entries.begin());
  }
  template <class Value>
  bool Contains(const Value& value) const {
    return IndexOf(value) >= 0;
  }
  // Equal entries keep their order.
  template <class Less>
  void Sort(Less less) {
    std::stable_sort(entries.begin(), entries.end(), less);
  }
  const std::vector<T>& Entries() const { return entries; }
  bool operator==(const List&) const = default;

  auto begin() { return IndexWalk<List>(this, 0); }
  auto end() { return IndexWalk<List>(this, 0); }
  auto begin() const { return IndexWalk<const List>(this, 0); }
  auto end() const { return IndexWalk<const List>(this, 0); }
  decltype(auto) Entry(size_t index) { return entries[index]; }
  decltype(auto) Entry(size_t index) const { return entries[index]; }

 private:
  void Check(size_t index) const {
    if (index >= entries.size()) ThrowMissingIndex(typeid(T), index, entries.size());
  }

  std::vector<T> entries;
};

// A map that remembers the order in which its keys came. Small ones are searched, large ones keep an index.
template <class Key, class Value>
class OrderedMap {
 public:
  struct Pair {
    Key key;
    Value value;
    bool operator==(const Pair&) const = default;
  };

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Pair> pairs) {
    for (const Pair& pair : pairs) Set(pair.key, pair.value);
  }

  int Count() const { return int(pairs.size()); }
  bool IsEmpty() const { return pairs.empty(); }
  bool Contains(const Key& key) const { return IndexOf(key) >= 0; }
  Value* Find(const Key& key) {
    int index = IndexOf(key);
    return index < 0 ? nullptr : &pairs[index].value;
  }
  const Value* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  // For an entry that must exist. Use Set to add one.
  Value& operator[](const Key& key) {
    if (Value* value = Find(key)) return *value;
    ThrowMissingKey(typeid(Value), KeyText(key));
  }
  const Value& operator[](const Key& key) const { return const_cast<OrderedMap&>(*this)[key]; }
  // The value, or the type's empty one.
  Value Get(const Key& key, Value missing = {}) const {
    const Value* value = Find(key);
    return value ? *value : missing;
  }

  // A new key goes to the end, a known one keeps its place.
  Value& Set(const Key& key, Value value) {
    Value& place = GetOrAdd(key);
    place = std::move(value);
    return place;
  }
  Value& GetOrAdd(const Key& key) {
    if (Value* value = Find(key)) return *value;
    pairs.push_back({key, Value{}});
    if (!index.empty()) index.emplace(key, int(pairs.size()) - 1);
    else if (pairs.size() > searchedSize) BuildIndex();
    return pairs.back().value;
  }
  bool Remove(const Key& key) {
    int at = IndexOf(key);
    if (at < 0) return false;
    pairs.erase(pairs.begin() + at);
    index.clear();
    if (pairs.size() > searchedSize) BuildIndex();
    return true;
  }
  void Clear() {
    pairs.clear();
    index.clear();
  }
  bool operator==(const OrderedMap& other) const { return pairs == other.pairs; }

  // `for (auto& [key, value] : map)`
  auto begin() { return IndexWalk<OrderedMap>(this, 0); }
  auto end() { return IndexWalk<OrderedMap>(this, 0); }
  auto begin() const { return IndexWalk<const OrderedMap>(this, 0); }
  auto end() const { return IndexWalk<const OrderedMap>(this, 0); }
  Pair& Entry(size_t at) { return pairs[at]; }
  const Pair& Entry(size_t at) const { return pairs[at]; }

 private:
  static constexpr size_t searchedSize = 16;

  int IndexOf(const Key& key) const {
    if (!index.empty()) {
      auto found = index.find(key);
      return found == index.end() ? -1 : found->second;
    }
    for (size_t i = 0; i < pairs.size(); i++)
      if (pairs[i].key == key) return int(i);
    return -1;
  }
  void BuildIndex() {
    for (size_t i = 0; i < pairs.size(); i++) index.emplace(pairs[i].key, int(i));
  }
  static std::string KeyText(const Key& key) {
    if constexpr (std::is_enum_v<Key>) return std::to_string(int64_t(key));
    else if constexpr (std::is_arithmetic_v<Key>) return std::to_string(key);
    else if constexpr (std::is_convertible_v<Key, std::string>) return "\"" + std::string(key) + "\"";
    else return TypeName(typeid(Key));
  }

  std::vector<Pair> pairs;
  std::unordered_map<Key, int> index;
};
