// The slowest picture while each window opens for the first time and shows its pages, for a player who owns everything.
// Start each case by itself: what has been read once stays.
#include <benchmark/benchmark.h>

#include "bench/pictures.h"
#include "data/tables/language_manager.h"
#include "map/level/map_manager.h"
#include "tests/ui/window_examples.h"

namespace {
using K = WindowKey;
const std::vector<std::string> battleWindows = {K::WorldBossAppear, K::SettingView,           K::MakeSureView,
                                                K::ItemBagView,     K::BuyAccessoryView,      K::WorldKeyView,
                                                K::ItemRewardView,  K::LevelRewardView,       K::ProtectedNewUserView,
                                                K::LevelResultView, K::LevelResultDetailView, K::BattleResultView};

// SetLabel and the counters are filled once, after the loop, from what the single iteration left
// in slowest and ownThread.
void FirstShowings(benchmark::State& state, bool isInBattle, Language language) {
  RealGame game(Views::Drawn);
  LanguageManager::SetLanguage(language);
  game.EnterHome();
  OwnEverything();
  MapManager::EnterHome(true);
  WaitBehindCover(game);
  if (isInBattle) MapManager::EnterRoguelike(true), WaitBehindCover(game);

  std::vector<std::pair<double, std::string>> slowest;  // of each window
  Record ownThread;
  // Runs int(seconds * 60) steps, so 0.5 seconds gives 30. The first step runs the cause, and the
  // later ones advance the game by a picture. The result goes to slowest.back(), so the window's
  // entry must be appended before this is called.
  auto show = [&](const std::string& key, const std::function<void()>& cause, float seconds) {
    for (int i = 0; i < int(seconds * 60); i++) {
      Spent start = Spent::SoFar();
      if (i == 0) cause();
      else game.Picture();
      // What takes no time to compose is painted only now and then.
      if (i > 0) ComposeFrame();
      // Painted at steps 0, 10, 20 and so on, and also whenever the step has already cost its own
      // thread more than 2 ms.
      if (i % 10 == 0 || start.Since().own > 2) PaintFrame();
      // Opening a window and pressing its buttons share one entry, which keeps the longest step of
      // them all.
      slowest.back().first = std::max(slowest.back().first, start.Since().wall);
      ownThread.Note(start.Since().own, key);
    }
  };
  for (auto _ : state)
    for (const std::string& key : isInBattle ? battleWindows : AllWindows()) {
      Example example = ExampleOf(key);
      // Made before show starts its clock, so preparing the parameters doesn't count as part of
      // the opening.
      Parameters parameters = example.parameters();
      slowest.emplace_back(0, key);
      show(
          key, [&] { Windows::Open(key, parameters), game.Picture(); }, example.seconds);
      // Each button is looked up only when its turn comes, since an earlier press may have brought
      // it up. One that isn't shown is skipped.
      for (const std::string& press : example.presses)
        if (Node* button = ShownNode(press))
          show(
              key, [&] { TapAt(game, button->WorldPosition().XY()); }, example.seconds);
      // Runs outside show and so isn't measured. Each window thus starts from the main one alone.
      Windows::CloseAll();
      Windows::Open(K::MainUI);
    }
  // Pairs compare by time first, so the slowest window comes to the front for the label and the
  // counter.
  std::ranges::sort(slowest, std::greater());
  std::string label = "own thread: " + ownThread.place + "; wall:";
  for (size_t i = 0; i < 5; i++) label += " " + slowest[i].second + " " + std::to_string(std::lround(slowest[i].first));
  state.SetLabel(label);
  state.counters["slowest_ms"] = slowest[0].first;
  state.counters["own_thread_ms"] = ownThread.value;
}
BENCHMARK_CAPTURE(FirstShowings, camp, false, Language::English)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(FirstShowings, battle, true, Language::English)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(FirstShowings, japanese, false, Language::Japan)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace

BENCHMARK_MAIN();
