// The real game with its windows, a back end beside it, and a player who reads the notices.
#pragma once
#include <gtest/gtest.h>

#include <thread>

#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "engine/storage/preferences.h"
#include "engine/ui/text.h"
#include "net/services/game_services_client.h"
#include "net/services/rank_manager.h"
#include "tests/servers/back_end.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"

struct Outside : testing::Test {
  RealGame game{Views::Unseen};
  BackEnd backEnd{PersistentFolder() + "certificate.pem"};
  std::vector<std::string> notices;

  Outside() {
    Preferences::DeleteAll();
    Preferences::SetInt("AccountType", 1);
    RankManager::myRankData.reset();
    game.EnterRoom();
    game.Hero()->actorData->isImmune.Set(true, this);
    EventSystem::AddEvent(EventType::ShowMsg, {this, &Outside::Read});
  }
  ~Outside() override {
    EventSystem::RemoveEvent(EventType::ShowMsg, {this, &Outside::Read});
    Preferences::DeleteAll();
  }
  void Read(const EventData& event) { notices.push_back(event.data.Get<Notice>().text); }
  // Whether that notice, and no other, came since the last look.
  testing::AssertionResult Noticed(const char* key) {
    std::vector<std::string> read = std::exchange(notices, {});
    if (read == std::vector{LanguageManager::GetText(key)}) return testing::AssertionSuccess();
    return testing::AssertionFailure() << testing::PrintToString(read);
  }

  void Set(const std::string& lines) {
    FileUtils::SaveData(lines + "\ncertificate_file = " + PersistentFolder() + "certificate.pem", "settings.txt");
    GameServicesClient::Instance()->Init();
  }
  void UseBackEnd() { Set("backend_address = " + backEnd.Address() + "\nbackend_app_id = game"); }

  // Pictures pass, no faster than on a screen, for ten seconds at most.
  bool Await(const std::function<bool()>& met) {
    for (int i = 0; i < 600 && !met(); i++) {
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
      game.Picture();
    }
    return met();
  }
  void Open(const std::string& window) {
    Windows::Open(window);
    game.Wait(0.3f);
  }
  // The foremost one of that name.
  void Tap(const std::string& name) {
    Node* target = nullptr;
    for (int i = 0; Node* next = ShownNode(name, i); i++) target = next;
    ASSERT_TRUE(target) << name;
    TapAt(game, target->WorldPlace().Apply({0, 0}));
    game.Wait(0.3f);
  }
};
