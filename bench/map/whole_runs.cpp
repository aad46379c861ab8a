// Real runs, flown by the pilot: their logic frames, their pictures and their memory. Times are the processor's unless
// they say "wall". The benchmark's own columns count the pilot too; the counters don't.
#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>
#include <numeric>

#include "bench/clocks.h"
#include "core/simulation/game_logic.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "map/level/map_manager.h"
#include "tests/pilot/flight.h"

namespace {
std::string Level() {
  return "world " + std::to_string(MapManager::currWorld) + ", " + std::to_string(MapManager::currLevel) + "-" +
         std::to_string(MapManager::currSubLevel) + ", frame " + std::to_string(GameLogic::gameLogicFrame);
}

double Mean(const std::vector<double>& values) {
  return std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

FlightPlan PlanOf(const benchmark::State& state) {
  return {.seed = uint32_t(state.range(0)), .hero = uint32_t(state.range(0) % 7 + 1), .players = int(state.range(1))};
}

// Without views, and without the frames that change the level. The run is flown three times, and each frame counts
// with its least time: the rest is other programs' doing.
void LogicFrames(benchmark::State& state) {
  std::vector<double> least;
  std::vector<std::string> places;
  for (auto _ : state) {
    RealGame game(Views::None);
    game.EnterRoom();
    game.Run(2);  // a battle's first frame frees the one before: in the game that is the camp, not a whole run
    FlightPlan plan = PlanOf(state);
    size_t count = 0;
    int frame = 0;
    double start = 0;
    plan.beforePicture = [&] { frame = GameLogic::gameLogicFrame, start = ThreadMilliseconds(); };
    plan.afterPicture = [&] {
      double time = ThreadMilliseconds() - start;
      if (GameLogic::isPause || GameLogic::gameLogicFrame != frame + 1) return true;
      if (count == least.size()) least.push_back(time), places.push_back(Level());
      least[count] = std::min(least[count], time);
      count++;
      return true;
    };
    Fly(game, plan);
  }
  auto worst = std::max_element(least.begin(), least.end());
  state.counters["frames"] = double(least.size());
  state.counters["mean_ms"] = Mean(least);
  state.counters["worst_ms"] = *worst;
  state.SetLabel("worst in " + places[size_t(worst - least.begin())]);
}
BENCHMARK(LogicFrames)
    ->ArgNames({"seed", "players"})
    ->ArgsProduct({{1, 2, 3}, {1, 4}})
    ->Iterations(3)
    ->Unit(benchmark::kSecond);

struct DrawingTime {
  double wall, own, allThreads;  // software OpenGL paints on threads of its own

  DrawingTime Least(DrawingTime other) const {
    return {std::min(wall, other.wall), std::min(own, other.own), std::min(allThreads, other.allThreads)};
  }
};

DrawingTime Draw() {
  DrawingTime start{WallMilliseconds(), ThreadMilliseconds(), ProcessMilliseconds()};
  DrawFrame();
  glFinish();
  return {WallMilliseconds() - start.wall, ThreadMilliseconds() - start.own, ProcessMilliseconds() - start.allThreads};
}

// The greatest of some values, and where it was met.
struct Record {
  double value = 0;
  std::string place;

  bool Note(double other) {
    if (other <= value) return false;
    value = other, place = Level();
    return true;
  }
};

// Every picture is prepared, and one a second is drawn, which then pays for all that first appeared in that second.
// Drawn once more it shows what it costs without that. The slowest picture is busiest + loading at most.
void Pictures(benchmark::State& state) {
  constexpr int drawnEvery = 60, repeats = 10, picturesOfCover = 20;
  Record busiest, loading;
  double busiestWall = 0;
  for (auto _ : state) {
    RealGame game(Views::Drawn);
    FlightPlan plan = PlanOf(state);
    int sincePause = 0;
    double start = 0;
    std::vector<double> updates;
    plan.beforePicture = [&] { start = ThreadMilliseconds(); };
    plan.afterPicture = [&] {
      updates.push_back(ThreadMilliseconds() - start);
      sincePause = GameLogic::isPause ? 0 : sincePause + 1;
      if (sincePause == 1 || sincePause == picturesOfCover) Draw(), updates.clear();
      if (sincePause == 0 || sincePause % drawnEvery) return true;
      double update = Mean(updates), slowestUpdate = *std::max_element(updates.begin(), updates.end());
      updates.clear();
      DrawingTime first = Draw(), best = Draw();
      loading.Note(slowestUpdate - update + first.own - best.own);
      for (int i = 0; i < repeats && update + best.allThreads > busiest.value; i++) best = best.Least(Draw());
      if (busiest.Note(update + best.allThreads)) busiestWall = update + best.wall;
      return true;
    };
    Fly(game, plan);
  }
  state.counters["busiest_wall_ms"] = busiestWall;
  state.counters["busiest_all_threads_ms"] = busiest.value;
  state.counters["loading_ms"] = loading.value;
  state.SetLabel("busiest in " + busiest.place + "; most loading in " + loading.place);
}
BENCHMARK(Pictures)->ArgNames({"seed", "players"})->Args({1, 1})->Args({2, 4})->Iterations(1)->Unit(benchmark::kSecond);

double ResidentMegabytes() {
  double size = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> size >> resident;
  return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

// The most that the process holds in each of five runs, with the camp between them. Start it by itself.
void Memory(benchmark::State& state) {
  constexpr int drawnEvery = 600;
  RealGame game(Views::Drawn);
  uint32_t run = 0;
  for (auto _ : state) {
    game.EnterHome(run == 0);
    Draw();
    int pictures = 0;
    double most = 0;
    auto watch = [&] {
      if (++pictures % drawnEvery == 0) Draw(), most = std::max(most, ResidentMegabytes());
      return true;
    };
    Fly(game, {.seed = ++run, .afterPicture = watch});
    state.counters["run" + std::to_string(run) + "_MB"] = most;
  }
}
BENCHMARK(Memory)->Iterations(5)->Unit(benchmark::kSecond);
}  // namespace

BENCHMARK_MAIN();
