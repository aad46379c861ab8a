// Opening each menu for the first time and again, up to its first laid-out picture, for a player who owns everything.
#include <benchmark/benchmark.h>

#include "engine/ui/text.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"

namespace {
void OpenMenu(benchmark::State& state, const char* key, Parameters parameters) {
  RealGame game(Views::Unseen);
  game.EnterHome();
  OwnEverything();
  game.EnterHome();
  // The timed part covers opening, one picture, the layout of every shown label under the window
  // root, and closing.
  auto open = [&] {
    Windows::Open(key, parameters);
    game.Picture();
    for (Text* label : UIRoot::Instance->window->GetAll<Text>())
      if (label->IsShown()) label->Layout();
    Windows::Close(key);
  };
  // With the argument at 1 the menu is opened once untimed, so the loop then measures a repeated
  // opening.
  if (state.range(0)) open();
  for (auto _ : state) open();
}

// The initializer registers the cases before main runs, and the constant exists only to have it
// run. Thirteen keys with two arguments each make 26 cases.
[[maybe_unused]] const bool areRegistered = [] {
  using K = WindowKey;
  for (const char* key :
       {K::ActorView, K::DressView, K::ShopView, K::TurnRewardView, K::PackageView, K::ItemView, K::ItemBagView,
        K::SkillView, K::SkillTreeView, K::StoryLevelView, K::WeaponBagView, K::WeaponCardView, K::WeaponEquipView})
    benchmark::RegisterBenchmark(key, OpenMenu, key, key == std::string(K::ActorView) ? Parameters{"4"} : Parameters())
        ->ArgName("again")
        ->DenseRange(0, 1)
        ->Iterations(1)
        ->Unit(benchmark::kMillisecond);
  return true;
}();
}  // namespace

BENCHMARK_MAIN();
