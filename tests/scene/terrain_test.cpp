// Elements on the ground and on what stands there.
#include "map/grid/map_grid.h"
#include "map/grid/scene_manager.h"
#include "map/level/map_manager.h"
#include "scene/items/drop_stone.h"
#include "scene/items/ice_items.h"
#include "scene/items/scene_item_stone.h"
#include "scene/items/scene_terrain_water_frezon.h"
#include "tests/actors/fighter_fixture.h"

namespace {
// Puts things on a cell of the ground, strikes them with an element and checks what has burnt,
// frozen, burst or been blocked after a counted number of frames. The fixture fills the tables and
// registers its room with MapManager before a test body runs, so that Put can give an item its row
// and its place. Strike hands its text to SceneManager::EnvirProcess, where 1 sets alight, 2 puts
// out and 3 freezes water. Results are read from the items' flags, the map, the buffs and the life
// an actor has lost.
class TerrainTest : public FighterTest {
 protected:
  TerrainTest() {
    FillTable<ParameterCFG>(R"(
      Id   Value
      3    0_200
      4    2500
      19   1_15
      20   500
      23   10101|100
      24   10201|100
      25   11301|100
      135  11101|100
      29   100
      71   500
      72   800
      161  120
      162  3000
      179  10000)");
    FillTable<SceneItemParameterCFG>(
        "Id ParamValue1 ParamValue2 ParamValue3 ParamValue4\n 1 - - - -\n 9 - 5_80 2500 10401");
    // Rows that are already in the table would mix with these five, so it is emptied first.
    BuffCFG::items.Clear();
    FillTable<BuffCFG>(R"(
      Id     Type   Duration
      10101  10101  3000
      10201  10201  3000
      10401  10401  3000
      11101  11101  3000
      11301  11301  3000)");
    SceneManager::Init();
    MapManager::allRoomList.Add(room);
  }
  // The item rows are static and would outlast the fixture.
  ~TerrainTest() override { SceneItemParameterCFG::items.Clear(); }

  template <class T>
  Ptr<T> Put(LVector2 cell, uint32_t row = 1) {
    Ptr<T> item = Make<T>(room);
    item->SetItemData(room, row, MapManager::GetPos(cell));
    return item;
  }
  void Strike(LVector2 cell, const char* displays) { SceneManager::EnvirProcess(cell, displays, room); }
  // The result is unsigned, so it means something only while currHp is not above maxHp.
  uint32_t Hurt(Ptr<ActorBase> actor) { return actor->actorData->maxHp - actor->actorData->currHp; }
};

const LVector2 cell{30, 30};
LVector2 Beside(int x, int y = 0) { return cell + LVector2(x, y); }
}  // namespace

TEST_F(TerrainTest, FireCrossesOneCellWithEachBurnAndWaterEndsIt) {
  auto crate = Put<SceneItemWooden>(cell), next = Put<SceneItemWooden>(Beside(1));
  auto far = Put<SceneItemGrass>(Beside(2));
  // The cell is closed by hand, so that the last check proves that burning down opens it.
  MapManager::SetPathData(cell, false);
  Strike(cell, "1");
  EXPECT_TRUE(crate->isFire && !next->isFire);
  Run(17);
  EXPECT_TRUE(next->isFire && !far->isFire);
  Strike(Beside(1), "2");
  Run(17);
  EXPECT_FALSE(far->isFire) << "put out before it could spread";
  Run(70);
  EXPECT_TRUE(crate->isRemove) << "burnt down after three seconds";
  EXPECT_TRUE(MapManager::IsPath(cell));
}

TEST_F(TerrainTest, BurningThingsHurtWithinACellAndBarrelsWithinTheirBlast) {
  auto boss = Enter(Make<ActorBase>(room), 1002, CampType::Monster, MapManager::GetPos(cell) + LVector2(0.2_lf, 0));
  hero->SetPosition(MapManager::GetPos(cell) + LVector2(0.3_lf, 0));
  Put<SceneItemGrass>(cell)->Fire();
  Run(17);
  EXPECT_EQ(Hurt(boss), 15u);
  EXPECT_EQ(Hurt(hero), 0u);
  // The barrel stands two cells from the middle and still reaches the hero, whom the burning grass
  // at 0.3 did not.
  auto barrel = Put<SceneItemBomb>(Beside(2)), second = Put<SceneItemBomb>(Beside(3));
  barrel->Break();
  EXPECT_GE(Hurt(hero), 200u);
  EXPECT_TRUE(barrel->isRemove && second->isFire && !second->isRemove) << "the next one burns down first";
}

TEST_F(TerrainTest, WaterFreezesForAMomentAndCarriesWhoStandsThere) {
  int key = MapManager::Key(cell);
  MapManager::mapWater.Add(key);
  MapManager::mapDeepWater.Add(key);
  foe->SetPosition(MapManager::GetPos(cell));
  EXPECT_FALSE(MapManager::CanStandHole(foe->logicPosition));
  Strike(cell, "3");
  EXPECT_TRUE(MapManager::CanStandHole(foe->logicPosition));
  Run(12);
  EXPECT_FALSE(foe->GetBuffById(10201)) << "the ice keeps him dry";
  Run(30);
  EXPECT_FALSE(SceneTerrainWaterFrezon::IsOnIce(cell));
  Run(12);
  EXPECT_TRUE(foe->GetBuffById(10201));
  MapManager::mapPoisonWater.Add(key);
  // The water buff from before must go first, or the check that poison takes its place could not
  // hold.
  foe->DeleteBuff(10201);
  Run(12);
  EXPECT_TRUE(foe->GetBuffById(11101) && !foe->GetBuffById(10201));

  Strike(cell, "3");
  // Fire and ice arrive in one strike. Nine frames later the cell still bears, while fire alone,
  // below, clears it within eight.
  Strike(cell, "1,3");
  Run(9);
  EXPECT_TRUE(SceneTerrainWaterFrezon::IsOnIce(cell)) << "frozen again as it began to melt";
  Strike(cell, "1");
  Run(8);
  EXPECT_FALSE(SceneTerrainWaterFrezon::IsOnIce(cell));
  Strike(Beside(1), "3");
  EXPECT_FALSE(SceneTerrainWaterFrezon::IsOnIce(Beside(1))) << "dry ground";
}

TEST_F(TerrainTest, AStruckKegBurstsUnlessWaterComes) {
  foe->SetPosition(MapManager::GetPos(Beside(1)));
  auto keg = Put<SceneItemBombIce>(cell, 9);
  keg->Break();
  Run(50);
  // Water comes 50 frames into the countdown. The 30 frames after it make 80, more than the 62
  // that the second countdown needs, so a keg that had ignored the water would have burst by then.
  keg->DeFire();
  Run(30);
  EXPECT_EQ(Hurt(foe), 0u);
  keg->Break();
  Run(62);
  EXPECT_GT(Hurt(foe), 0u);
  EXPECT_TRUE(keg->isRemove);
}

TEST_F(TerrainTest, ARockStrikesTheFirstOneBelowOrBlocksItsCell) {
  MapManager::SetPathData(cell);
  foe->SetPosition(MapManager::GetPos(cell));
  auto rock = Put<DropStone>(cell), other = Put<DropStone>(Beside(5));
  Run(95);
  EXPECT_EQ(Hurt(foe), 120u);
  EXPECT_TRUE(rock->isRemove && MapManager::IsPath(cell));
  // With nobody below, this rock lies on its cell for a while, and is gone within the next 100
  // frames.
  EXPECT_FALSE(other->isRemove);
  Run(100);
  EXPECT_TRUE(other->isRemove);
  EXPECT_FALSE(MapManager::IsPath(Beside(5))) << "nobody could walk there before";
  EXPECT_TRUE(DropStone::dropStones.IsEmpty());
}
