/*
 * Narrows a layer down to the colliders whose boxes come near a given one's. Next builds the
 * layer's grid on the first call after a change; Gather then collects the places worth testing,
 * and later calls hand them out one by one. That list and its cursor are shared by all layers, so
 * the calls for one collider must not be mixed with another's.
 */
#include "core/contacts/collider_index.h"

namespace {
constexpr int walkedWhole = 8;             // so few are tested one by one
constexpr int64_t largestFiled = 300'000;  // half width; larger ones are looked at each time
}  // namespace

int ColliderIndex::Next(const Collider2DBase& a, LayerType layer, int from) {
  auto& colliders = Collider2DManager::Of(layer);
  if (colliders.Count() <= walkedWhole) return from;
  static std::array<ColliderIndex, int(LayerType::Terrain) + 1> indices;
  ColliderIndex& index = indices[size_t(layer)];
  if (!isBuilt[size_t(layer)]) {
    index.Build(colliders);
    isBuilt[size_t(layer)] = true;
  }
  // After a change in mid-walk the found places may be stale. They are gathered again only from
  // `from` on, so earlier places don't come up twice.
  if (from == 0 || gatheredAt != changes) index.Gather(a, colliders, from);
  return nextFound < found.size() ? found[nextFound++] : colliders.Count();
}

ColliderIndex::Entry ColliderIndex::Box(const Collider2DBase& collider, int place) {
  constexpr int64_t rounding = 2;
  bool isCircle = collider.colliderType == ColliderType::Circle;
  int64_t halfWidth = isCircle ? collider.raduis._val : collider.width._val / 2;
  int64_t halfHeight = isCircle ? collider.raduis._val : collider.height._val / 2;
  return {collider.Pos.x._val, collider.Pos.y._val, halfWidth + rounding, halfHeight + rounding, place};
}

// Counts the colliders of each cell, then files them cell by cell. The last cell holds the large ones.
void ColliderIndex::Build(const Collider2DManager::Layer& layer) {
  static std::vector<Entry> boxes;
  static std::vector<int> cells;
  int count = layer.Count();
  boxes.clear();
  cells.clear();
  starts.fill(0);
  reachX = reachY = 0;
  for (int i = 0; i < count; i++) {
    layer[i]->place = i;
    Entry box = Box(*layer[i], i);
    bool isLarge = std::max(box.halfWidth, box.halfHeight) > largestFiled;
    // The mask wraps cells into the grid, negative ones too: cell -1 falls in column 31, cell 33
    // in column 1.
    int cell = isLarge ? side * side : (Cell(box.y) & (side - 1)) * side + (Cell(box.x) & (side - 1));
    if (!isLarge) {
      reachX = std::max(reachX, box.halfWidth);
      reachY = std::max(reachY, box.halfHeight);
    }
    boxes.push_back(box);
    cells.push_back(cell);
    starts[cell]++;
  }
  int sum = 0;
  // Each start becomes the end of its cell, and the backward loop counts it down to the beginning.
  // Counts of 2, 0, 1 turn into 2, 2, 3 and then 0, 2, 2, so a cell ends where the next one
  // starts.
  for (int& start : starts) start = sum += start;
  entries.resize(count);
  for (int i = count - 1; i >= 0; i--) entries[--starts[cells[i]]] = boxes[i];
}

template <class Visit>
void ColliderIndex::ForNear(const Entry& box, Visit visit) const {
  int64_t width = box.halfWidth + reachX, height = box.halfHeight + reachY;
  int left = Cell(box.x - width), right = Cell(box.x + width);
  int bottom = Cell(box.y - height), top = Cell(box.y + height);
  // So wide a span would wrap onto itself and visit cells twice.
  if (right - left >= side || top - bottom >= side) return visit(0, int(entries.size()));
  left &= side - 1;
  right &= side - 1;
  for (int y = bottom; y <= top; y++) {
    const int* row = &starts[(y & (side - 1)) * side];
    if (left <= right) {
      visit(row[left], row[right + 1]);
    } else {
      visit(row[0], row[right + 1]);
      visit(row[left], row[side]);
    }
  }
  visit(starts[side * side], int(entries.size()));
}

void ColliderIndex::Gather(const Collider2DBase& a, const Collider2DManager::Layer& layer, int from) {
  found.clear();
  Entry box = Box(a, 0);
  ForNear(box, [&](int first, int last) {
    for (int i = first; i < last; i++) {
      const Entry& entry = entries[i];
      if (std::abs(entry.x - box.x) <= entry.halfWidth + box.halfWidth &&
          std::abs(entry.y - box.y) <= entry.halfHeight + box.halfHeight && entry.place >= from)
        found.push_back(entry.place);
    }
  });
  // Partners now out of reach must still come up, or the end of their contact would go unnoticed.
  // A place counts only if this list holds that very collider there.
  for (Ptr<Collider2DBase> other : a.triggers)
    if (other->place >= from && other->place < layer.Count() && layer[other->place] == other)
      found.push_back(other->place);
  std::sort(found.begin(), found.end());
  found.erase(std::unique(found.begin(), found.end()), found.end());
  nextFound = 0;
  gatheredAt = changes;
}
