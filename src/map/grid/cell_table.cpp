/*
 * Thins a cell list to its rim, gathering the enclosed cells first because dropping one at once
 * would make its neighbours look open.
 */
#include "map/grid/cell_table.h"

#include "map/grid/map_grid.h"

void CellList::RemoveEnclosed() {
  constexpr int around[] = {-1001, -1000, -999, -1, 1, 999, 1000, 1001};
  std::vector<int> enclosed;
  for (int key = counts.FirstKey(); key < counts.EndKey(); key++) {
    if (!Contains(key)) continue;
    if (std::all_of(std::begin(around), std::end(around), [&](int offset) { return Contains(key + offset); }))
      enclosed.push_back(key);
  }
  for (int key : enclosed) counts.Set(key, 0);
}
