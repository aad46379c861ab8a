// Doors, cages and gifts of a room, without pictures.
#include "map/rooms/map_room.h"
#include "actors/body/battle_util.h"
#include "core/services/event_type.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_editor_item_type.h"

#include "actors/body/actor_factory.h"
#include "data/tables/world_tables.h"
#include "map/doors/map_room_door.h"
#include "map/doors/next_level_door.h"
#include "map/rooms/map_scene.h"
#include "tests/actors/fighter_fixture.h"

namespace {
// The grid is given the addresses of these two, so they live outside the fixture.
MapResourceItem floorTile, wallTile;

// Writes small rooms straight into the grid and path data of MapManager, next to the room, hero
// and foe of FighterTest.
class MapRoomTest : public FighterTest {
 protected:
  MapRoomTest() {
    wallTile.isPath = false;
    wallTile.itemType = MapEditorItemType::Wall;
  }

  // Walls two cells thick around open ground.
  Ptr<MapRoom> Build(RoomType type, int x, int y, int width = 12, int height = 9) {
    MapSceneAsset asset;
    asset.mapSizeX = width, asset.mapSizeY = height;
    for (int i = 0; i < width; i++)
      for (int j = 0; j < height; j++) {
        // With the usual 12 by 9 cells, a room at 10, 10 is open from 12, 12 to 19, 16.
        bool isOpen = i > 1 && j > 1 && i < width - 2 && j < height - 2;
        MapManager::mapGird.Set(x + i, y + j, isOpen ? &floorTile : &wallTile);
        MapManager::SetPathData({x + i, y + j}, isOpen);
      }
    asset.monsterPos = {{4, 4}, {6, 4}};
    Ptr<MapRoom> built = Make<MapRoom>(type, x, y);
    built->LoadAsset(asset, false);
    built->mapScene = Make<MapScene>();
    built->mapScene->Clone(asset);
    return built;
  }
  static bool IsOpen(int x, int y) { return MapManager::IsPath({x, y}); }
};
}  // namespace

TEST_F(MapRoomTest, CorridorsLeadFromTheSideToTheOpenGround) {
  // The rooms touch: the left one ends at x 21 and the right one begins at 22. Between their open
  // grounds lie the wall cells 20 to 23, which the corridor has to cut through.
  Ptr<MapRoom> left = Build(RoomType::Normal, 10, 10), right = Build(RoomType::Normal, 22, 10);
  left->SetPos(Side::Right, 4, right);
  right->SetPos(Side::Left, 4, left);
  left->SetPos(Side::Up, 5, nullptr);
  EXPECT_TRUE(left->ContainRoom(right));
  EXPECT_EQ(left->mapRoomDoor[0]->logicPosition, right->mapRoomDoor[0]->logicPosition) << "one doorway, one cell";
  // A doorway is two cells wide, so with one at 4 its neighbours 3 and 5 would overlap it and are
  // no longer offered.
  EXPECT_FALSE(left->GetAvaliable(Side::Right).Contains(3) || left->GetAvaliable(Side::Right).Contains(5));
  for (Ptr<MapRoom> built : {left, right}) built->OpenDoor(&floorTile, MapManager::mapGird);
  for (int x = 18; x < 26; x++) EXPECT_TRUE(IsOpen(x, 14) && IsOpen(x, 15) && !IsOpen(20, 13)) << x;
  // The upper door has no room behind it, yet its two columns, 15 and 16, are cut through the wall
  // rows 17 and 18.
  EXPECT_TRUE(IsOpen(15, 18) && IsOpen(16, 17) && !IsOpen(17, 18));
}

TEST_F(MapRoomTest, ACageOpensWhenItsLastWaveIsBeaten) {
  // The cage fights group 7 with two foes first, then group 8 with one, so the count of the living
  // tells which wave is on.
  FillTable<MonsterGroupCFG>("Id Monsters\n 7 1001,1001\n 8 1001");
  WorldLevelVo level;
  MapManager::currWorldLevelVo = &level;
  Ptr<MapRoom> cage = Build(RoomType::Cage, 10, 10);
  cage->SetPos(Side::Right, 4, room);
  cage->OpenDoor(&floorTile, MapManager::mapGird);
  cage->cageMonsterGroup = {"7", "8"};
  hero->SetPosition(MapManager::GetPos({14, 14}));
  BattleUtil::EnterRoom(hero, cage);
  Ptr<ActorData> gone = Make<ActorData>();  // the chest can't lie beside him
  gone->isLeave = true;
  GameData::actorDatas = {gone, gone, gone, hero->actorData, gone, gone, gone, gone};

  auto living = [&] {
    int count = 0;
    for (Ptr<ActorBase> monster : cage->allUnits.Get(CampType::Monster)) count += !monster->actorData->isDead;
    return count;
  };
  // Only sets the flag; the cage has to find out by itself in the frames that follow.
  auto beatThem = [&] {
    for (Ptr<ActorBase> monster : cage->allUnits.Get(CampType::Monster)) monster->actorData->isDead = true;
  };
  cage->EnterCreate(hero);
  // The door's two cells, 21, 14 and 21, 15, are barred at once, before a single frame has run.
  EXPECT_FALSE(IsOpen(21, 14));
  EXPECT_TRUE(MapManager::mapObstacles.Contains(CellKey(21, 15)));
  Run(40);
  EXPECT_EQ(living(), 2);
  cage->EnterCreate(hero);
  Run(40);
  EXPECT_EQ(living(), 2) << "nothing new for who comes later";
  beatThem();
  Run(90);
  EXPECT_EQ(living(), 1) << "the second wave";
  EXPECT_FALSE(IsOpen(21, 14));
  Run(60);
  beatThem();
  Run(60);
  // The last wave is beaten, so both cells of the door are free again.
  EXPECT_TRUE(IsOpen(21, 14) && !MapManager::mapObstacles.Contains(CellKey(21, 15)));
  GameData::actorDatas.Clear();
  // The level is a local of this test, so the pointer to it must be gone before the test returns.
  MapManager::currWorldLevelVo = nullptr;
  MonsterGroupCFG::items.Clear();
}

TEST_F(MapRoomTest, FriendsWhoSetOffTwoCagesAtOnceFightThemOneAfterTheOther) {
  FillTable<MonsterGroupCFG>("Id Monsters\n 7 1001");
  WorldLevelVo level;
  MapManager::currWorldLevelVo = &level;
  Ptr<ActorPlayer> other = Enter(Make<ActorPlayer>(room), heroId, CampType::Camp1, {1, 1});
  GameData::actorDatas = {hero->actorData, other->actorData};
  Ptr<MapRoom> cages[2];
  // The comparison serves as the index: the hero's cage becomes cages[0] and the friend's
  // cages[1]. Both are set off before any frame runs.
  for (auto [who, x] : {std::pair(hero, 10), {other, 30}}) {
    Ptr<MapRoom> cage = cages[who == other] = Build(RoomType::Cage, x, 10);
    cage->SetPos(Side::Right, 4, room);
    cage->OpenDoor(&floorTile, MapManager::mapGird);
    cage->cageMonsterGroup = {"7"};
    who->SetPosition(MapManager::GetPos({x + 4, 14}));
    BattleUtil::EnterRoom(who, cage);
    cage->EnterCreate(who);
  }
  auto places = [&] { return std::pair(hero->actorData->mapRoom, other->actorData->mapRoom); };
  Run(60);
  auto [first, second] = cages;
  // The second cage is waiting as well, but it may not pull anyone over while the foe of the first
  // still lives.
  for (int frame = 0; frame < 300; frame++) {
    Run(1);
    ASSERT_EQ(places(), std::pair(first, first)) << "fetched out of the fight in frame " << frame;
  }
  for (Ptr<ActorBase> monster : first->allUnits.Get(CampType::Monster)) monster->actorData->isDead = true;
  Run(90);
  EXPECT_EQ(places(), std::pair(second, second));
  // The first cage has let them go and the second has shut round both.
  EXPECT_TRUE(!first->IsShut() && second->IsShut());
  GameData::actorDatas.Clear();
  MapManager::currWorldLevelVo = nullptr;
  MonsterGroupCFG::items.Clear();
}

TEST_F(MapRoomTest, WhoComesThroughADoorwayBelongsToTheRoomBehindIt) {
  Ptr<MapRoom> left = Build(RoomType::Normal, 10, 10), right = Build(RoomType::Normal, 22, 10);
  left->SetPos(Side::Right, 4, right);
  // OpenDoor isn't called here, so this one cell is made passable by hand.
  MapManager::SetPathData({23, 14});  // the doorway
  BattleUtil::EnterRoom(hero, left);
  BattleUtil::EnterRoom(foe, left);
  GameData::actorDatas = {hero->actorData};
  ClientData::actorData = hero->actorData;
  left->mapRoomDoor[0]->CreateDoor();
  // Two frames give the rooms time to notice who has come and to show or hide him.
  auto goTo = [&](Ptr<ActorBase> actor, int x, int y) {
    actor->SetPosition(MapManager::GetPos({x, y}));
    Run(2);
  };
  goTo(hero, 23, 14);
  EXPECT_EQ(hero->actorData->mapRoom, right);
  EXPECT_FALSE(right->isEnter) << "he only looks in";
  goTo(hero, 26, 14);
  EXPECT_TRUE(right->isEnter);
  goTo(hero, 23, 14);  // only now the room behind him goes dark
  // The hero is in the right room and the left one is dark, so the foe vanishes there and shows
  // again once he goes over to the right.
  goTo(foe, 15, 14);
  EXPECT_TRUE(foe->actorData->isHidden);
  goTo(foe, 26, 14);
  EXPECT_EQ(foe->actorData->mapRoom, right);
  EXPECT_FALSE(foe->actorData->isHidden);
  hero->actorData->isLeave = true;
  right->Forsake(hero->logicPosition);
  // He visits both rooms, and neither may bring him back into sight.
  for (int x : {15, 26}) goTo(foe, x, 14);
  EXPECT_TRUE(foe->actorData->isHidden) << "who has left the battle sees nothing";
  hero->actorData->isLeave = false;
  // He hides under a key of his own, so lighting the room, which only lifts the room's hold, must
  // leave him hidden.
  foe->SetVisible(false, foe.get());
  right->Enter(hero->logicPosition);
  EXPECT_TRUE(foe->actorData->isHidden) << "he hides himself";
  GameData::actorDatas.Clear();
  ClientData::actorData = nullptr;
}

TEST_F(MapRoomTest, TheFirstGateWantsEveryRoomFoundTheOthersEveryFoeBeaten) {
  MapRoom::roomDic.Clear();
  Ptr<MapRoom> last = Build(RoomType::Door, 10, 10, 20), shop = Build(RoomType::Shop, 40, 10);
  last->OpenNextDoor(&floorTile, MapManager::mapGird, {LevelType::Battle, LevelType::Elite});
  ASSERT_EQ(NextLevelDoor::doorList.Count(), 2);
  // Gates are told apart by their order in doorList, which follows the list of level types given
  // above.
  auto isOpen = [](int gate) { return MapManager::CanPath(NextLevelDoor::doorList[size_t(gate)]->logicPosition); };
  BattleUtil::EnterRoom(foe, last);
  last->EnterCreate(hero);
  EXPECT_TRUE(!isOpen(0) && !isOpen(1));
  foe->actorData->isDead = true;
  // The flag alone tells the gates nothing; they look again when this event comes.
  EventSystem::DispatchEvent(EventType::KillRoomMonster);
  EXPECT_TRUE(!isOpen(0) && isOpen(1)) << "nobody needs to see the shop for that";
  // Visiting the shop was all that gate 0 still lacked.
  shop->EnterCreate(hero);
  EXPECT_TRUE(isOpen(0));
  MapManager::Clear();
  EXPECT_TRUE(!NextLevelDoor::mainDoor && NextLevelDoor::doorList.IsEmpty());
}

TEST_F(MapRoomTest, ClearedDoorsHearNothingMore) {
  Ptr<MapRoom> built = Build(RoomType::Normal, 10, 10);
  built->SetPos(Side::Right, 4, room);
  MapManager::Clear();
  // A door that still listened after Clear would answer the end of the cage by making its cell
  // passable.
  EventSystem::DispatchEvent(EventType::CageOver, built);
  EXPECT_FALSE(IsOpen(21, 14));
}
