// From a gate to the first picture of the next level, without the waits behind the cover; and a whole run.
#include <benchmark/benchmark.h>

#include "core/simulation/game_logic.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "map/level/map_manager.h"
#include "tests/pilot/flight.h"

namespace {
void NextLevel(benchmark::State& state) {
  RealGame game(Views::Drawn);
  game.EnterRoom();
  uint32_t count = 0;
  for (auto _ : state) {
    MapManager::EnterRoguelikeLevel(++count % 9 + 1, 1, 2, LevelType::Battle);
    while (GameLogic::isPause) game.Picture();
    DrawFrame();
    benchmark::DoNotOptimize(ReadWindow());
  }
}
BENCHMARK(NextLevel)->Unit(benchmark::kMillisecond)->Iterations(18)->MeasureProcessCPUTime();

void WholeRun(benchmark::State& state) {
  uint32_t seed = 0;
  for (auto _ : state) {
    RealGame game(Views::None);
    benchmark::DoNotOptimize(Fly(game, {.seed = ++seed}));
  }
}
BENCHMARK(WholeRun)->Unit(benchmark::kMillisecond)->Iterations(3);
}  // namespace

BENCHMARK_MAIN();
