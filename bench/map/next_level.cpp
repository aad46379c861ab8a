// From a gate to the first picture of the next level; and a whole run.
#include <benchmark/benchmark.h>

#include <thread>

#include "bench/pictures.h"
#include "engine/app.h"
#include "map/level/map_manager.h"
#include "tests/pilot/flight.h"

namespace {
// As the program's own loop does it, sixty times a second at most.
void PictureInRealTime(double& last) {
  double now = WallMilliseconds();
  RunFrame((now - std::exchange(last, now)) / 1000);
  glFinish();
  std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(now + 1000 / 60.0 - WallMilliseconds()));
}

// Two levels of each world, coming from the camp: the first finds none of its pictures read. The cover is up from the
// gate on, and the two waits of 0.2 s behind it are in the `whole` times, but not in the others.
void NextLevel(benchmark::State& state) {
  constexpr double waits = 400;
  RealGame game(Views::Drawn);
  MapManager::EnterHome(true);
  WaitBehindCover(game);
  uint32_t count = 0;
  Record worst;
  double sum = 0;
  for (auto _ : state) {
    uint32_t world = count / 2 % 9 + 1;
    double start = WallMilliseconds(), last = start;
    MapManager::EnterRoguelikeLevel(world, 4, count++ % 2 + 1, LevelType::Battle);
    while (GameLogic::isPause) PictureInRealTime(last);
    double whole = WallMilliseconds() - start;
    sum += whole;
    worst.Note(whole, "world " + std::to_string(world));
    while (Loading::Instance->node->IsActive()) PictureInRealTime(last);
  }
  state.counters["whole_mean_ms"] = sum / count;
  state.counters["whole_worst_ms"] = worst.value;
  state.counters["mean_ms"] = sum / count - waits;
  state.counters["worst_ms"] = worst.value - waits;
  state.SetLabel("worst in " + worst.place);
}
BENCHMARK(NextLevel)->Unit(benchmark::kMillisecond)->Iterations(18)->UseRealTime();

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
