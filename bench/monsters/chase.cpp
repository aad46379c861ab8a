// A logic frame of 200 awake monsters of all common kinds that chase four heroes round the test room's obstacles.
#include <benchmark/benchmark.h>

#include "core/simulation/game_logic.h"
#include "map/grid/map_grid.h"
#include "tests/monsters/monster_pit.h"

namespace {
// The test room is opened and filled up to four heroes, and then logic frames are timed. Before
// each frame the loop replaces missing monsters and restores the heroes, so the load stays even
// however the fight goes. This upkeep is part of the measured time.
constexpr int crowd = 200;

void ChaseFrame(benchmark::State& state) {
  MonsterPit pit(Views::None);
  pit.Open();
  Ptr<MapRoom> room = pit.CurrentRoom();
  auto anywhere = [&] { return MapManager::GetPos(room->RandPos()); };
  List<Ptr<ActorBase>> heroes = {pit.Hero()};
  while (heroes.Count() < 4) {
    Ptr<ActorData> record = Make<ActorData>();
    record->SetData(1, 1, 0);
    // The count is 1, 2 and 3 here, so the added heroes get the distinct numbers 101 to 103.
    record->uid = 100 + uint64_t(heroes.Count());
    heroes.Add(ActorFactory::CreatePlayer(record, anywhere(), CampType::Camp1, room));
  }
  std::vector<uint32_t> kinds = MonsterPit::Monsters();
  std::erase_if(kinds, [](uint32_t id) { return ActorCFG::items[id].Type != 0; });
  size_t next = 0;
  for (auto _ : state) {
    // The first pass spawns whatever is missing to 200, later ones only replace losses, going
    // through the kinds in turn.
    for (int missing = crowd - room->allUnits.GetOrAdd(CampType::Monster).Count(); missing > 0; missing--)
      pit.Spawn(kinds[next++ % kinds.size()], anywhere());
    for (Ptr<ActorBase> hero : heroes) {
      if (hero->actorData->isDead) hero->Revive();
      hero->actorData->currHp = hero->actorData->maxHp = 1'000'000;
      // Every 60th frame the heroes jump to random places, so the monsters have to chase them
      // anew.
      if (GameLogic::gameLogicFrame % 60 == 0) hero->SetPosition(anywhere());
    }
    GameLogic::FrameLockLogic();
    GameLogic::gameLogicFrame++;
    GameData::gameLogicRunTime += GameLogic::gameLogicFrameLen;
  }
  state.counters["objects"] = GameData::baseObjects.Count();
}
BENCHMARK(ChaseFrame)->Iterations(3000)->Unit(benchmark::kMicrosecond);
}  // namespace

BENCHMARK_MAIN();
