#include "startup/launch.h"

#include <thread>

#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"
#include "engine/guard.h"
#include "engine/prefab.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "engine/time.h"
#include "map/grid/scene_manager.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "net/services/ads_manager.h"
#include "net/services/game_services_client.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "ui/framework/ui_manager.h"

COMPONENT(Launch);

namespace {
void ReadTextsAndTables() {
  LanguageManager::Init();
  CfgFiles::Init();
  CfgFiles::ReadAll();
}

// Whoever waits for GameInitComplete loads the saves and enters the game.
void SetUpWorld() {
  SceneManager::Init();
  LRandom::SetSeed(uint32_t(RandomInt(0, 1000000)));
  UIManager::Instance()->OpenView("UIRoot");
  // The clock runs behind the sticks: a touch then moves the hero in the same picture.
  if (auto* clock = SceneTree::Find<Launch>()) clock->node->MoveToFront();
  EventSystem::DispatchEvent(EventType::GameInitComplete);
}

void LogDiamonds() {
  if (!LocalData::userData) return;
  const GameOldProto::UserData& profile = *LocalData::userData;
  for (auto [name, diamonds] :
       {std::pair{"Diamond_", profile.diamond()}, std::pair{"Diamond_Cost_", profile.costdiamondtotal()},
        std::pair{"Diamond_Charge_", profile.totalchargediamond()}})
    PlatformServicesManager::LogEvent(name + std::to_string(diamonds / 100));
}

void StartPlatformServices() {
  Guard("platform services", [] {
    PlatformServicesManager::Init();
    LogDiamonds();
  });
}

// A picture between two steps lets the loading screen move. An error ends the sequence: without its tables the game
// would only fail later.
Routine StartSequence() {
  co_await NextFrame();
  co_await NextFrame();
  ReadTextsAndTables();
  co_await NextFrame();
  co_await NextFrame();
  SetUpWorld();
  co_await NextFrame();
  StartPlatformServices();
  co_await NextFrame();
  co_await NextFrame();
  AdsManager::Instance()->Init();
}

// A full disk may have room again.
Routine KeepSaving() {
  for (;;) {
    co_await WaitReal(5);
    LocalData::SaveAgain();
  }
}
}  // namespace

void Launch::OnCreated() {
  Room::Init();
  GameServicesClient::Instance()->Init();
  NetworkTime::Instance();
}

void Launch::OnFirstFrame() {
  StartRoutine(this, StartSequence());
  StartRoutine(this, KeepSaving());
}

void Launch::Update() { GameLogic::UpdateLogic(); }

void Launch::OnBackground(bool isInBackground) {
  if (isInBackground) MapManager::PutAway();
}

// It may come up again until the game's first picture is there.
void SkipSplash::BeforeSplashScreen() {
  std::thread([] {
    for (int attempts = 0; attempts < 10; attempts++) {
      stopSplash();
      std::this_thread::yield();
      if (Time::frameCount > 0) return;
    }
  }).detach();
}
