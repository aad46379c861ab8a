// Real runs, flown by the pilot: their logic frames, their pictures and their memory. The benchmark's own columns count
// the pilot too; the counters don't.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <fstream>
#include <numeric>

#include "bench/pictures.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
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

// The processor's time, without views and without the frames that change the level. The run is flown three times, and
// each frame counts with its least time: the rest is other programs' doing.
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
    ->ArgsProduct({{1}, {1, 4}})
    ->Iterations(3)
    ->Unit(benchmark::kSecond);

double Quantile(std::vector<double> values, double share) {
  std::ranges::sort(values);
  return values[size_t(share * double(values.size() - 1))];
}

// Every picture is composed, and so pays for what first appears in it. Painted are those that took long so far, and one
// of `every` others: painting all would take a quarter of an hour. All times hold the picture's update and logic frame.
//   median, p99  of the one in `every`
//   busiest      what a picture takes when nothing in it is new: it is painted again, and the middle of five counts
//   slowest      what any picture took the first time; behind the cover it is counted apart
void Pictures(benchmark::State& state) {
  constexpr double longToCompose = 2;
  constexpr int repeats = 5;
  Record busiest, slowest, covered, ownThread, allThreads;
  std::vector<double> usual;
  for (auto _ : state) {
    RealGame game(Views::Drawn);
    MapManager::EnterHome(true);
    WaitBehindCover(game);
    FlightPlan plan = PlanOf(state);
    Spent start = Spent::SoFar();
    int64_t count = 0;
    std::array<double, 10> updates{};  // the last ones
    plan.beforePicture = [&] { start = Spent::SoFar(); };
    plan.afterPicture = [&] {
      updates[size_t(++count) % updates.size()] = start.Since().wall;
      bool isDue = count % state.range(2) == 0;
      if (!isDue) ComposeFrame();
      if (!isDue && start.Since().own < longToCompose) return true;
      PaintFrame();
      Spent first = start.Since();
      if (Loading::Instance->node->IsActive()) return covered.Note(first.wall, Level()), true;
      if (isDue) usual.push_back(first.wall);
      slowest.Note(first.wall, Level());
      ownThread.Note(first.own, Level());
      allThreads.Note(first.allThreads - first.own, Level());
      if (first.wall <= busiest.value) return true;
      std::vector<double> again;
      for (int i = 0; i < repeats; i++) start = Spent::SoFar(), PaintFrame(), again.push_back(start.Since().wall);
      // Every other update holds a logic frame.
      busiest.Note(Quantile({updates.begin(), updates.end()}, 0.8) + Quantile(again, 0.5), Level());
      return true;
    };
    Fly(game, plan);
  }
  state.counters["median_ms"] = Quantile(usual, 0.5);
  state.counters["p99_ms"] = Quantile(usual, 0.99);
  std::string places;
  for (auto [name, record] : {std::pair{"busiest", busiest},
                              {"slowest", slowest},
                              {"covered", covered},
                              {"cpu_own", ownThread},
                              {"cpu_painters", allThreads}}) {
    state.counters[name + std::string("_ms")] = record.value;
    places += std::string("\n  ") + name + " in " + record.place;
  }
  state.SetLabel(places);
}
BENCHMARK(Pictures)
    ->ArgNames({"seed", "players", "every"})
    ->ArgsProduct({{1}, {1, 4}, {30}})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

double PeakMegabytes() {
  std::ifstream status("/proc/self/status");
  std::string word;
  while (status >> word && word != "VmHWM:") {
  }
  double kibibytes = 0;
  status >> kibibytes;
  return kibibytes * 1024 / 1e6;
}

// The most that the process holds in each of three runs, with the camp between them: three times the same seed and
// profile (seed 0: three different runs). Start each case by itself. The peak counts the heap's holes too, and differs
// by some megabytes between like runs; what is allocated in the camp afterwards shows a leak exactly.
void Memory(benchmark::State& state) {
  constexpr int composedEvery = 10, paintedEvery = 1200;
  RealGame game(Views::Drawn);
  const GameOldProto::UserData profile = *LocalData::userData;
  uint32_t run = 0;
  MapManager::EnterHome(true);
  WaitBehindCover(game);
  for (auto _ : state) {
    std::string name = "run" + std::to_string(++run);
    std::ofstream("/proc/self/clear_refs") << 5;  // the system forgets the peak
    int pictures = 0;
    auto show = [&] {
      // The driver frees the last world's pictures only when it has painted what came after them.
      if (++pictures % paintedEvery == 0 || Loading::Instance->node->IsActive()) PaintFrame();
      else if (pictures % composedEvery == 0) ComposeFrame();
      return true;
    };
    uint32_t seed = state.range(0) ? uint32_t(state.range(0)) : run;
    FlightReport report = Fly(game, {.seed = seed, .hasCorks = true, .afterPicture = show});
    state.counters[name + "_minutes"] = report.minutes;
    *LocalData::userData = profile;
    MapManager::EnterHome(false);
    WaitBehindCover(game);
    state.counters[name + "_peak_MB"] = PeakMegabytes();
    state.counters[name + "_allocated_MB"] = double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
  }
}
BENCHMARK(Memory)->ArgName("seed")->Arg(1)->Arg(0)->Iterations(3)->Unit(benchmark::kSecond);
}  // namespace

BENCHMARK_MAIN();
