// One hero in an open room, with what lies around him.
#pragma once
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "engine/time.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "tests/data/player/player.h"

// Sets up in a fixed order: the tables first, then the battle with its room, and last the hero,
// who needs both. Changes to the tables belong in the test itself, after this constructor.
struct RunTest : Saves {
  Ptr<MapRoom> room;
  Ptr<ActorPlayer> player;

  RunTest() {
    FillTable<ItemCFG>(R"(
      Id     Type  SubType  IsAdd  ParamValue  Name
      2      1     0        1      -           0
      13     0     0        1      -           0
      103    5     0        0      200         0
      301    3     5        0      3           0
      302    3     9        0      901         0
      8002   8     0        0      -           0
      20002  2     2        0      -           0
      20003  2     3        0      -           0
      20004  2     4        0      -           0
      40101  4     0        0      -           0
      40201  4     0        0      -           0
      40404  4     0        0      -           0
      70001  17    0        0      -           0)");
    FillTable<ItemUseCFG>("Id IsCost ColdDown MaxNum\n 301 1 5 10\n 302 2 1 9");
    FillTable<SkillCFG>("Id SkillValue1\n 901 50");
    // Reward, Num and Weights run in parallel. Type1 2 makes a chest instead of loose drops. Type2
    // 1 picks one reward by weight, so 30,70 gives the first in 30 of 100; Type2 2 rolls each by
    // itself out of 10000.
    FillTable<DropCFG>(R"(
      Id  Type1  Type2  DropMap  Reward               Num      Weights
      1   1      1      0        301,0                2,1      30,70
      2   1      2      0        301,302,2            1,1,5    10000,0,10000
      3   2      1      0        2                    7        1
      4   1      1      0        40404                1        1
      5   1      1      0        40404,40201,301,0    1,1,3,1  100,100,100,100)");
    FillTable<ParameterCFG>(R"(
      Id   Value
      14   0
      15   0
      16   2000
      17   1000
      21   100
      71   500
      85   3000
      115  30000
      190  3
      191  0
      192  1|10|50
      193  1|10|50
      220  500
      246  9
      254  20)");
    FillTable<ZarnithLevelCFG>("Level HpAddRate DamageAddRate\n 1 100 50\n 2 200 100\n 3 300 150");
    std::string subLevels = "WorldId Level\n 99 99";
    // Worlds 1 to 4 get the levels 1, 2, 3 and 99, on top of the single row for world 99. The
    // blank after the world's number separates the two columns.
    for (const char* world : {"1 ", "2 ", "3 ", "4 "})
      for (const char* step : {"1", "2", "3", "99"}) subLevels += std::string("\n") + world + step;
    FillTable<WorldLevelCFG>(subLevels);
    GameData::isGuide = false;
    StartBattle();
    player = Join(hero());
    ClientData::actorPlayer = player;
  }
  ~RunTest() {
    MapManager::Clear();
    GameLogic::StartBattle(7);
  }

  // Tests call this again to clear the floor. It makes a new room but no new hero: player keeps
  // his body and whatever his record still carries.
  void StartBattle() {
    MapManager::Clear();
    GameLogic::isPause.Clear();
    GameLogic::StartBattle(7);
    LocalData::PlaceRun();
    GameData::actorDatas = {ClientData::actorData};
    for (int x = 0; x < 60; x++)
      for (int y = 0; y < 60; y++) MapManager::SetPathData(LVector2(x, y));
    room = Make<MapRoom>(RoomType::Normal, 0, 0);
  }

  Ptr<ActorPlayer> Join(ActorData& record) {
    Ptr<ActorPlayer> body = Make<ActorPlayer>(room);
    record.actorBase = body;
    record.campType = CampType::Camp1;
    // The body works on the record by its address, so the record must live as long as the body
    // does.
    body->SetData(&record);
    BattleUtil::EnterRoom(body, room);
    // Everyone who joins starts on this spot; distances in the tests are measured from it.
    body->SetPosition({5, 5});
    return body;
  }
  Ptr<ActorData> AddFriend(uint64_t uid) {
    Ptr<ActorData> record = ClientData::CreateActorData(uid, ClientData::GetPlayerInfo());
    Join(*record);
    // The list keeps the friend's record alive even if the test drops the returned pointer.
    GameData::actorDatas.Add(record);
    return record;
  }

  void Run(LFloat seconds) {
    // Stops at the first step that reaches the end, so it may run up to one step too long. With 0
    // seconds no step is made.
    for (LFloat end = GameData::gameLogicRunTime + seconds; GameData::gameLogicRunTime < end;) {
      Time::delta = 0.033f;
      GameLogic::UpdateLogic();
    }
  }

  // What lies in the room: item and count.
  std::vector<std::pair<uint32_t, uint32_t>> OnTheGround() {
    std::vector<std::pair<uint32_t, uint32_t>> found;
    for (Ptr<BaseObject> object : GameData::baseObjects)
      if (Ptr<DropBase> drop = As<DropBase>(object))
        found.push_back({drop->itemVo ? drop->itemVo->Id : 0, drop->dropNum});
    return found;
  }
  // Finds out how often the action rolled: it notes where the generator stands afterwards, starts
  // again from the same seed and steps until it stands there again. Three draws match at count 3.
  // From 50 draws on the answer is -1. The fixed seed also makes the action's own rolls
  // repeatable.
  int Draws(const std::function<void()>& action) {
    LRandom::SetSeed(1);
    action();
    uint64_t after = LRandom::_i.randSeed;
    LRandom::SetSeed(1);
    for (int count = 0; count < 50; count++, LRandom::Next())
      if (LRandom::_i.randSeed == after) return count;
    return -1;
  }
};
