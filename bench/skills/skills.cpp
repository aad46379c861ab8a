// Logic frames in which heroes cast without a pause, with the real rows and classes: time, and the memory that a minute
// of it takes. No view is made. Sounds are started, and in the first repetition they are loaded too.
#include <benchmark/benchmark.h>

#include "actors/body/actor_factory.h"
#include "bench/clocks.h"
#include "core/simulation/game_logic.h"
#include "engine/time.h"
#include "tests/skills/yard.h"

namespace {
constexpr int framesInMinute = 1818, framesPerCast = 18;  // the pause between two attacks

Ptr<ActorPlayer> AnotherHero(const Yard& yard, int place) {
  Ptr<ActorData> record = Make<ActorData>(*yard.Hero()->actorData);
  record->uid += uint64_t(place);
  record->mapRoom = nullptr;
  return ActorFactory::CreatePlayer(record, yard.At(place * 3 - 6, place % 2 * 6 - 3), CampType::Camp1,
                                    yard.CurrentRoom());
}

// Everybody lives through it, and the monsters fight back.
void Fight(benchmark::State& state, int heroCount, int monsterCount, uint32_t leastComboType) {
  List<uint32_t> skills;
  Yard yard(Views::None);
  for (const SkillVo& row : SkillCFG::items)
    if (Yard::IsOfHeroes(row) && row.ComboType >= leastComboType && row.ComboType <= 3) skills.Add(row.Id);
  yard.Open();
  List<Ptr<ActorPlayer>> heroes = {yard.Hero()};
  while (heroes.Count() < heroCount) heroes.Add(AnotherHero(yard, heroes.Count()));
  for (int i = 0; i < monsterCount; i++) {
    Ptr<ActorBase> monster = yard.Spawn(uint32_t(1001 + i % 5), yard.At(i % 20 - 7, i / 20 - 4));
    monster->actorData->currHp = monster->actorData->maxHp = 100 * Yard::health;
  }

  yard.Run(2);  // the last battle's memory is freed after the first frame
  std::vector<double> times;
  size_t bytesBefore = BattleMemory::UsedBytes();
  int casts = 0;
  for (auto _ : state) {
    double start = ThreadMilliseconds();
    for (int i = 0; i < heroCount; i++) {
      Ptr<ActorPlayer> hero = heroes[size_t(i)];
      hero->actorData->currHp = hero->actorData->maxHp;
      if ((int(times.size()) + i * 4) % framesPerCast) continue;
      hero->StopAttack();
      SkillUtil::UseSkill(hero, Yard::Row(skills[size_t(casts++ % skills.Count())]), false);
    }
    GameLogic::FrameLockLogic();
    GameLogic::gameLogicFrame++;
    GameData::gameLogicRunTime += GameLogic::gameLogicFrameLen;
    times.push_back(ThreadMilliseconds() - start);
    Time::Advance(GameLogic::gameLogicFrameLen.ToDouble());
    for (AudioPlayer* player : AudioManager::Instance()->audioPlayers)
      if (!player->audioSource->loop && times.size() % 15 == 0) player->Stop();  // as if they had had the time to end
  }
  std::sort(times.begin(), times.end());
  state.counters["99%_ms"] = times[times.size() * 99 / 100];
  state.counters["worst_ms"] = times.back();
  state.counters["MB_a_minute"] = double(BattleMemory::UsedBytes() - bytesBefore) / 1e6;
}

void FourHeroesWithTriplesAmong200(benchmark::State& state) { Fight(state, 4, 200, 3); }
void OneHeroAmong6(benchmark::State& state) { Fight(state, 1, 6, 1); }
BENCHMARK(FourHeroesWithTriplesAmong200)->Repetitions(2)->Iterations(framesInMinute)->Unit(benchmark::kMicrosecond);
BENCHMARK(OneHeroAmong6)->Iterations(framesInMinute)->Unit(benchmark::kMicrosecond);
}  // namespace

BENCHMARK_MAIN();
