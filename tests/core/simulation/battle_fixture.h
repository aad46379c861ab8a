// A battle with no window, no view and no table: the clock, the objects and their contacts alone.
#pragma once
#include "core/contacts/collider2d.h"
#include "core/math/lrandom.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "engine/time.h"
#include "map/level/map_manager.h"

class BattleTest : public testing::Test {
 protected:
  BattleTest() { StartOver(); }
  ~BattleTest() override { StartOver(); }

  static void StartOver() {
    MapManager::Clear();
    GameLogic::isPause.Clear();
    GameLogic::isStartPause = false;
    GameData::isMultPlayer = false;
    GameLogic::StartBattle(7);
    Time::delta = 0;
    Time::scale = 1;
  }
  static void Picture(float seconds) {
    Time::delta = seconds;
    GameLogic::UpdateLogic();
  }
  // That many logic frames.
  static void Run(int frames) {
    for (int end = GameLogic::gameLogicFrame + frames; GameLogic::gameLogicFrame < end;) Picture(0.033f);
  }
};
