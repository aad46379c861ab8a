// Something for each cell of a map, found at once. Maps lie between cell 0 and cell 999 both ways; beyond that there is
// nothing, and nothing can be put there.
#pragma once
#include <algorithm>
#include <cstdint>
#include <type_traits>
#include <vector>

constexpr int cellsPerColumn = 1000;
constexpr int CellKey(int x, int y) { return x * cellsPerColumn + y; }
constexpr bool IsOnMap(int x, int y) { return x >= 0 && y >= 0 && x < cellsPerColumn && y < cellsPerColumn; }

template <class T>
class CellTable {
 public:
  T Get(int key) const {
    size_t place = size_t(key) - size_t(first);
    return place < cells.size() ? cells[place] : T{};
  }
  void Set(int key, T value) {
    if (key < 0 || key >= CellKey(cellsPerColumn, 0)) return;
    if (cells.empty()) first = key;
    if (key < first) MakeRoomBelow(key);
    if (size_t(key - first) >= cells.size()) cells.resize(size_t(key - first) + 1);
    cells[size_t(key - first)] = value;
  }
  T Get(int x, int y) const { return IsOnMap(x, y) ? Get(CellKey(x, y)) : T{}; }
  void Set(int x, int y, T value) {
    if (IsOnMap(x, y)) Set(CellKey(x, y), value);
  }
  bool Contains(int key) const { return Get(key) != T{}; }
  void Clear() { cells.clear(); }

  // Keys from the first to behind the last that may hold something.
  int FirstKey() const { return first; }
  int EndKey() const { return first + int(cells.size()); }

 private:
  // Levels grow in all directions: a good piece more than is needed keeps the moves rare.
  void MakeRoomBelow(int key) {
    int room = std::min(first, first - key + 50 * cellsPerColumn);
    cells.insert(cells.begin(), size_t(room), T{});
    first -= room;
  }

  // A vector of bool would pack them, which is slower to ask.
  using Stored = std::conditional_t<std::is_same_v<T, bool>, uint8_t, T>;
  std::vector<Stored> cells;
  int first = 0;
};

// The cells with one kind of ground. A cell may be added several times and keeps its kind until it was removed as
// often: two ponds can lie on each other.
class CellList {
 public:
  void Add(int key) { counts.Set(key, uint16_t(counts.Get(key) + 1)); }
  void Remove(int key) {
    if (uint16_t count = counts.Get(key)) counts.Set(key, uint16_t(count - 1));
  }
  bool Contains(int key) const { return counts.Get(key) != 0; }
  void Clear() { counts.Clear(); }

  // Drops the cells whose eight neighbours are in the list too: nothing can ever reach them.
  void RemoveEnclosed();

 private:
  CellTable<uint16_t> counts;
};
