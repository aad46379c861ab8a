#include "map/grid/map_grid.h"

// One path query on an open room of 40 x 30 cells: across it, to the far corner (which gives up), and around a wall.
#include <benchmark/benchmark.h>

namespace {
void PathQuery(benchmark::State& state, LVector2 end, bool hasWall) {
  MapManager::ClearPath();
  for (int x = 0; x < 40; x++)
    for (int y = 0; y < 30; y++) MapManager::SetPathData({100 + x, 100 + y}, !(hasWall && x == 5 && y > 2));
  for (auto _ : state) benchmark::DoNotOptimize(MapManager::FindPath({102, 105}, end));
}
}  // namespace

BENCHMARK_CAPTURE(PathQuery, near, LVector2{110, 108}, false);
BENCHMARK_CAPTURE(PathQuery, far, LVector2{128, 125}, false);
BENCHMARK_CAPTURE(PathQuery, behind_wall, LVector2{108, 106}, true);
BENCHMARK_CAPTURE(PathQuery, too_far, LVector2{139, 129}, false);
BENCHMARK_MAIN();
