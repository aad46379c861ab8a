// The local player's hero in a wide room, with small tables and no view.
#pragma once
#include "actors/body/actor_factory.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "core/simulation/game_logic.h"
#include "engine/time.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/data/player/player.h"

struct HeroInRoom : Saves {
  Ptr<ActorPlayer> player;

  HeroInRoom() {
    // Command lists the elements a skill needs. The hero below holds 1 and 2, which leaves out 25
    // for its element and 31 for its career.
    FillTable<SkillComboCFG>(R"(
      Command  ComboType  SkillId  Career  Switch
      1        0          11       1       1
      1        1          21       1       1
      1,2      2          22       1       1
      5        1          25       1       1
      1        1          31       2       1)");
    FillTable<SkillCFG>("Id ComboType SpCost\n 11 4 1\n 21 1 0\n 22 2 3\n 25 1 0\n 31 1 0");
    // Without this flag skills cost nothing, and no test could see a price.
    LocalData::userData->add_flags(GuideOver);
    MapManager::Clear();
    GameLogic::StartBattle(7);
    GameLogic::isPause.Clear();
    GameData::actorDatas = {ClientData::actorData};
    // Lays out 100 by 20 cells, enough for the walks of the tests.
    for (int x = 0; x < 100; x++)
      for (int y = 0; y < 20; y++) MapManager::SetPathData(LVector2(x, y));
    hero().elements = {1, 2};
    player = ActorFactory::CreatePlayer(ClientData::actorData, LVector2(2, 2), 1, Make<MapRoom>(RoomType::Test, 0, 0));
    ClientData::actorPlayer = player;
    PlayerControl::TakeOver(player);
  }
  ~HeroInRoom() override {
    MapManager::Clear();
    SkillComboCFG::items.Clear();
  }

  static void Run(int frames) {
    // Counts logic frames rather than calls, so it ends only if UpdateLogic moves gameLogicFrame
    // on; that is why the constructor clears isPause.
    for (int end = GameLogic::gameLogicFrame + frames; GameLogic::gameLogicFrame < end;) {
      Time::delta = 0.033f;
      GameLogic::UpdateLogic();
    }
  }
};
