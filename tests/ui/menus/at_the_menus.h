// The camp with all its windows, and a finger that presses them by name.
#pragma once
#include <gtest/gtest.h>

#include "actors/hero/actor_player.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/text.h"
#include "net/services/network_time.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"

class AtTheMenus : public testing::Test {
 protected:
  AtTheMenus() {
    game.EnterHome();
    WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
  }

  static ActorData& hero() { return *ClientData::actorPlayer->actorData; }
  static void PassTime(Ticks time) { NetworkTime::Sync(NetworkTime::Now() + time); }

  void Open(const std::string& key, const Parameters& parameters = {}) {
    Windows::Open(key, parameters);
    game.Wait(0.2f);
  }
  void PressBackKey() {
    game.Picture("1 key Escape down");
    game.Picture("1 key Escape up");
  }

  // Whether a touch on its middle gets to it.
  static bool IsReachable(Node* node) {
    Node* hit = HitTest(node->WorldPosition().XY());
    auto* handler = hit ? hit->GetInParents<PointerHandler>() : nullptr;
    return handler && handler->node == node;
  }
  // Each in turn: the shown node of that name which nothing covers, scrolled into sight. "cell:2" is the third cell.
  void Press(std::initializer_list<std::string> names) {
    for (const std::string& name : names) {
      if (name == "close") game.Wait(0.5f);  // he has to see what it is
      Node* button = ShownNode(name);
      for (int next = 1; button && name.find(':') == name.npos && !IsReachable(button); next++)
        button = ShownNode(name + ":" + std::to_string(next));
      if (auto* list = button ? button->GetInParents<ScrollRect>() : nullptr; list && !IsReachable(button))
        list->content->position.y += list->node->WorldPosition().y - button->WorldPosition().y;
      if (!button || !IsReachable(button)) throw std::runtime_error(name + " can't be pressed");
      TapAt(game, button->WorldPosition().XY());
      game.Wait(0.3f);  // sooner, only the same button takes a press there
    }
  }

  // Only what was saved is left.
  void Restart() {
    WindowManager::Instance()->CloseAllWindow();
    LocalData::Init();
    game.EnterHome();
    WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
  }

  // Whenever a test runs, no midnight comes between its steps.
  struct Noon {
    Noon() {
      std::tm noon{.tm_hour = 12, .tm_mday = 9, .tm_year = 131, .tm_isdst = -1};
      NetworkTime::Sync(std::chrono::sys_seconds(std::chrono::seconds(std::mktime(&noon))));
    }
  } noon;
  RealGame game{Views::Unseen};
};
