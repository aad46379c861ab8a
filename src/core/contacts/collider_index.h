// Finds the colliders of a layer that a given one could touch: a plain grid, built anew when something in it changed.
#pragma once
#include <vector>
#include "core/contacts/collider2d.h"

class ColliderIndex {
 public:
  // The first place from `from` on in the layer's list whose pair with `a` could have something to tell: they are close
  // or in contact already. The list's length when there is none.
  static int Next(const Collider2DBase& a, LayerType layer, int from);

  // Something in that layer was added, removed, moved or resized.
  static void Forget(LayerType layer) {
    isBuilt[size_t(layer)] = false;
    changes++;
  }
  static void ForgetAll() {
    isBuilt = {};
    changes++;
  }

 private:
  // Half widths around the centre, a little generous, so that rounding loses no contact.
  struct Entry {
    int64_t x, y;
    int64_t halfWidth, halfHeight;
    int place;
  };

  static Entry Box(const Collider2DBase& collider, int place);
  void Build(const Collider2DManager::Layer& layer);
  void Gather(const Collider2DBase& a, const Collider2DManager::Layer& layer, int from);
  template <class Visit>
  void ForNear(const Entry& box, Visit visit) const;

  static constexpr int cellBits = 19;  // a cell is 2^19 millionths wide, about half a unit
  static constexpr int side = 32;      // cells a side; the grid repeats beyond
  static int Cell(int64_t position) { return int(position >> cellBits); }

  std::vector<Entry> entries;  // cell by cell, then those too large for a cell
  std::array<int, side * side + 1> starts;
  int64_t reachX = 0, reachY = 0;  // the largest half widths among those in the cells

  static inline std::array<bool, int(LayerType::Terrain) + 1> isBuilt{};
  static inline std::vector<int> found;  // of the last Gather, ascending
  static inline size_t nextFound = 0;
  static inline uint32_t changes = 0, gatheredAt = 0;
};
