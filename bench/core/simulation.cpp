// What a logic frame costs, and the search for contacts beside the broad phase of a physics library that finds the same
// pairs of discs.
#include <benchmark/benchmark.h>
#include <chipmunk/chipmunk_private.h>
#include <random>
#include "core/contacts/collider2d.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/state_hash.h"
#include "engine/time.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_resource_item.h"

namespace {
// A square floor is filled with moving discs, and four benchmarks use it: the game's contact pass,
// Chipmunk's spatial hash, a whole logic frame and the hash of the state. Populate resets the
// world before each of them. It keeps no pointers to the discs, so the loops reach them through
// GameData::baseObjects. The two contact searches move the discs while the timing is paused, so
// only the search is measured.
constexpr int arena = 60;  // cells a side, 12 world units
constexpr float radius = 0.1f;

struct Disc : BaseObject {
  LVector2 step;
  Disc(LayerType on, Vec2 at, Vec2 step) : BaseObject(nullptr), step(LFloat(step.x), LFloat(step.y)) {
    layer = on;
    SetPosition({LFloat(at.x), LFloat(at.y)});
    m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
    m_collider2DBase->SetSize(LFloat(radius), 0, 0);
  }
  void UpdateLogic() override {
    BaseObject::UpdateLogic();
    // The step turns only after the disc has crossed the border, so it may stand outside for one
    // frame. From 11.98 a step of 0.05 leads to 12.03, the step becomes -0.05, and the next frame
    // is back at 11.98.
    logicPosition += step;
    if (logicPosition.x < 0 || logicPosition.x > 12) step.x = -step.x;
    if (logicPosition.y < 0 || logicPosition.y > 12) step.y = -step.y;
  }
};

std::mt19937 chance;
float Between(float from, float to) { return std::uniform_real_distribution<float>(from, to)(chance); }

void Populate(std::initializer_list<std::pair<LayerType, int>> counts) {
  // The same seed every time gives both contact searches the same discs and steps.
  chance.seed(5);
  MapManager::Clear();
  GameLogic::isPause.Clear();
  GameLogic::StartBattle(1);
  auto floor = Make<MapResourceItem>();
  // The floor is one cell wider than the arena on each side, for discs that overshoot the border.
  // The key x * 1000 + y stays unique because y only runs from -1 to 60: (1, -1) gives 999, far
  // from the 60 of (0, 60).
  for (int x = -1; x <= arena; x++)
    for (int y = -1; y <= arena; y++) MapManager::mapGird.Set(x * 1000 + y, floor);
  for (auto [layer, count] : counts)
    for (int i = 0; i < count; i++)
      Make<Disc>(layer, Vec2{Between(0, 12), Between(0, 12)}, Vec2{Between(-0.05f, 0.05f), Between(-0.05f, 0.05f)});
}

const auto thousand = {std::pair{LayerType::Actor, 250}, {LayerType::Bullet, 250},
                       {LayerType::Skill, 250},          {LayerType::Bump, 50},
                       {LayerType::Obstacle, 100},       {LayerType::Terrain, 100}};

void Move() {
  for (Ptr<BaseObject> object : GameData::baseObjects) object->UpdateLogic();
}

void CollisionPass(benchmark::State& state) {
  Populate(thousand);
  for (auto _ : state) {
    state.PauseTiming();
    Move();
    state.ResumeTiming();
    Collider2DManager::UpdateLogic();
  }
}
BENCHMARK(CollisionPass)->Unit(benchmark::kMicrosecond);

// Only finds pairs whose boxes overlap; it tells nobody and keeps no contacts.
void ChipmunkSpatialHash(benchmark::State& state) {
  Populate(thousand);
  std::vector<BaseObject*> discs;
  for (Ptr<BaseObject> object : GameData::baseObjects) discs.push_back(object.get());
  struct Item {
    cpBB box;
  };
  // Sized once and never grown: the index keeps pointers to these elements.
  std::vector<Item> items(discs.size());
  auto place = [&] {
    for (size_t i = 0; i < discs.size(); i++) {
      Vec2 at = discs[i]->logicPosition.ToVector2();
      items[i].box = cpBBNewForCircle(cpv(at.x, at.y), radius);
    }
  };
  // The boxes must be in place before the insertion, which sorts the items into cells by them.
  place();
  // Cells are 0.25 wide, a little more than a disc's 0.2, so a disc touches few of them. The 5000
  // is the size of the hash table.
  cpSpatialIndex* index = cpSpaceHashNew(
      2.5 * radius, 5000, [](void* item) { return static_cast<Item*>(item)->box; }, nullptr);
  for (size_t i = 0; i < items.size(); i++) cpSpatialIndexInsert(index, &items[i], i + 1);
  int pairs = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Move();
    place();
    state.ResumeTiming();
    // Sorts the moved boxes in again and looks for pairs in one call. Discs that share a cell need
    // not overlap, so the callback adds 1 only when their boxes do.
    cpSpatialIndexReindexQuery(
        index,
        [](void* a, void* b, cpCollisionID id, void* count) {
          *static_cast<int*>(count) += cpBBIntersects(static_cast<Item*>(a)->box, static_cast<Item*>(b)->box);
          return id;
        },
        &pairs);
  }
  benchmark::DoNotOptimize(pairs);
  cpSpatialIndexFree(index);
}
BENCHMARK(ChipmunkSpatialHash)->Unit(benchmark::kMicrosecond);

void LogicFrame(benchmark::State& state) {
  Populate({{LayerType::Actor, 200}, {LayerType::Bullet, 500}, {LayerType::Skill, 300}});
  // The delayed action is empty, so it adds only its upkeep to the frame.
  for (Ptr<BaseObject> object : GameData::baseObjects) object->DelayDo(1'000'000, [] {});
  for (auto _ : state) {
    GameLogic::FrameLockLogic();
    GameLogic::gameLogicFrame++;
  }
}
BENCHMARK(LogicFrame)->Unit(benchmark::kMicrosecond);

void Hash(benchmark::State& state) {
  Populate({{LayerType::Actor, 200}, {LayerType::Bullet, 500}, {LayerType::Skill, 300}});
  for (Ptr<BaseObject> object : GameData::baseObjects) object->DelayDo(1'000'000, [] {});
  // Nothing moves between the passes: each one hashes the same state.
  for (auto _ : state) benchmark::DoNotOptimize(StateHash());
}
BENCHMARK(Hash)->Unit(benchmark::kMicrosecond);
}  // namespace

BENCHMARK_MAIN();
