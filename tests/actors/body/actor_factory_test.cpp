/*
 * Creates monsters singly and in groups and looks at how many appear, how strong they are and how
 * long they last. Group monsters show up in GameData::baseObjects only after some frames, so Place
 * runs the battle before it reads their ids. Strength depends on the level and world rows that
 * MapManager points to and on the players in GameData. The fixture resets this shared state around
 * each case.
 */
#include "actors/body/actor_factory.h"

#include "core/simulation/action_manager.h"
#include "data/tables/tables.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/core/simulation/battle_fixture.h"
#include "tests/data/tables/fill_table.h"

namespace {
struct FactoryTest : BattleTest {
  Ptr<MapRoom> room = Make<MapRoom>(RoomType::Test, 10, 10);

  FactoryTest() {
    FillTable<ActorCFG>("Id Type MaxHp\n 1 0 100\n 2 0 100\n 3 0 100\n 9 2 5000");
    FillTable<MonsterGroupCFG>("Id Monsters\n 7 1,1,2,2,3\n 8 1,2");
    FillTable<ParameterCFG>("Id Value\n 28 500");
    MapManager::currLevelVo = nullptr;
    MapManager::currWorldLevelVo = nullptr;
  }
  // The growth case points MapManager at rows on its own stack, which are gone by the time this
  // runs. The pointers must not outlive it.
  ~FactoryTest() override {
    MapManager::currLevelVo = nullptr;
    MapManager::currWorldLevelVo = nullptr;
    GameData::actorDatas.Clear();
  }
  // The monsters that a group of so many cells brings, by their ids.
  List<uint32_t> Place(uint32_t group, int cells, uint32_t boss) {
    List<LVector2> places;
    for (int i = 0; i < cells; i++) places.Add(LVector2(i, 0));
    ActorFactory::CreateMonsterGroup(group, places, room, boss, 0, false);
    // Taken before the frames run, so that only the newcomers behind this index are listed and
    // earlier objects stay out.
    int before = GameData::baseObjects.Count();
    Run(2);
    List<uint32_t> ids;
    for (int i = before; i < GameData::baseObjects.Count(); i++)
      ids.Add(As<ActorBase>(GameData::baseObjects[i])->actorData->cfgId);
    return ids;
  }
};
}  // namespace

TEST_F(FactoryTest, AGroupFillsItsCellsOneMonsterEach) {
  // Group 7 names five monsters, but three cells take three. Group 8 names two, so three of its
  // five cells stay empty. Group 0 has no row and brings nobody.
  EXPECT_EQ(Place(7, 3, 0).Count(), 3);
  EXPECT_EQ(Place(8, 5, 0).Count(), 2);
  List<uint32_t> withBoss = Place(8, 2, 9);
  EXPECT_EQ(withBoss[0], 9u);
  EXPECT_EQ(withBoss.Count(), 2) << "the boss takes another's place";
  EXPECT_EQ(Place(0, 2, 0).Count(), 0);
}

TEST_F(FactoryTest, FoesGrowWithTheLevelTheWorldAndThePlayers) {
  LevelVo level;
  level.MonsterHpBoost = 1500, level.MonsterDmgBoost = 1200;
  WorldLevelVo world;
  world.HpBoost = 2000, world.DmgBoost = 1000;
  MapManager::currLevelVo = &level;
  MapManager::currWorldLevelVo = &world;
  auto health = [&] { return ActorFactory::CreateActor(1, LVector2(2, 2), 10, room)->actorData->maxHp; };
  // The boosts are thousandths and multiply: 100 * 1.5 * 2 makes 300. Two players in a shared game
  // double that to 600.
  EXPECT_EQ(health(), 300u);
  GameData::isMultPlayer = true;
  GameData::actorDatas = {Make<ActorData>(), Make<ActorData>()};
  EXPECT_EQ(health(), 600u);
}

TEST_F(FactoryTest, SummonedOnesBelongToTheirMasterUntilTheirTimeIsUp) {
  Ptr<ActorBase> master = ActorFactory::CreateActor(1, LVector2(2, 2), 10, room);
  // The last argument is the pet's lifetime in seconds. A frame lasts 0.033 s, so 32 of them make
  // 1.056 s and just pass it.
  Ptr<ActorBase> pet = ActorFactory::CreateActor(2, LVector2(2, 2), 10, room, master, 1);
  EXPECT_TRUE(master->pets.Contains(pet) && pet->actorData->isCallActor);
  Run(32);
  EXPECT_TRUE(pet->actorData->isDead);
}
