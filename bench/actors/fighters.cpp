// A logic frame of 4 heroes and 200 monsters that walk about, each under five buffs.
#include <benchmark/benchmark.h>

#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "tests/data/tables/fill_table.h"

namespace {
// Two small tables are filled in memory, heroes and monsters are put into one room whose 60 by 60
// cells are open to paths, and then logic frames are timed. The tables come first, because Enter
// names actors 1 and 2 and buffs 1 to 5 by their rows. During timing, each pass offers one monster
// a new walk, runs the frame and moves the frame number and the clock on.
void FillTables() {
  CfgFiles::Init();
  FillTable<ActorCFG>(
      "Id Type MaxHp MaxMp MoveSpeed ColliderSize\n 1 1 1000000 1000 1000 100\n 2 0 1000000 0 1000 100");
  FillTable<BuffCFG>(R"(
    Id  Type  Group  Duration   Interval  ParamValue1  ParamValue3  ParamValue4
    1   101   1      100000000  300       0            -            3_1
    2   103   2      100000000  0         300          3            100
    3   111   3      100000000  1000      0            -            3_1
    4   403   4      100000000  0         1000000      -            -
    5   511   5      100000000  1000      1            -            -)");
}

template <class Actor>
Ptr<ActorBase> Enter(Ptr<MapRoom> room, uint32_t id, int camp) {
  Ptr<Actor> actor = Make<Actor>(room);
  Ptr<ActorData> record = Make<ActorData>();
  record->SetData(id, 1, 0);
  record->campType = camp;
  actor->SetData(record);
  // Record and actor refer to each other; both links are set before the actor enters the room and
  // takes its buffs.
  record->actorBase = actor;
  actor->SetPosition({LRandom::Range(LFloat(1), LFloat(11)), LRandom::Range(LFloat(1), LFloat(11))});
  BattleUtil::EnterRoom(actor, room);
  for (uint32_t buff = 1; buff <= 5; buff++) actor->AddBuff(nullptr, buff, 100u);
  return actor;
}

void FightersFrame(benchmark::State& state) {
  FillTables();
  GameLogic::StartBattle(1);
  Ptr<MapRoom> room = Make<MapRoom>(RoomType::Normal, 0, 0);
  for (int x = 0; x < 60; x++)
    for (int y = 0; y < 60; y++) MapManager::SetPathData({x, y});
  for (int i = 0; i < 4; i++) Enter<ActorPlayer>(room, 1, CampType::Camp1);
  List<Ptr<ActorBase>> monsters;
  for (int i = 0; i < 200; i++) monsters.Add(Enter<ActorBase>(room, 2, CampType::Monster));
  int next = 0;
  for (auto _ : state) {
    // One monster a frame has its turn, so each is asked once in 200 frames: passes 0 and 200 both
    // ask monster 0. One that is still walking keeps its way until its next turn.
    Ptr<ActorBase> walker = monsters[size_t(next++ % 200)];
    if (walker->movement->arrive) walker->movement->MoveTo(walker->logicPosition + LVector2(0.6_lf, 0.4_lf));
    GameLogic::FrameLockLogic();
    GameLogic::gameLogicFrame++;
    GameData::gameLogicRunTime += GameLogic::gameLogicFrameLen;
  }
}
BENCHMARK(FightersFrame)->Unit(benchmark::kMicrosecond);
}  // namespace

BENCHMARK_MAIN();
