/*
 * Plays a real game from level to level and checks what is carried over, what is saved and what
 * opens the gates and cages. SetUp enters a run and waits until the hero stands in its first
 * level. The tests then leave by a gate, enter a level directly or load the saved game as after a
 * restart, and wait again before they look. For the gates and cages they call EnterCreate on a
 * room themselves instead of walking the hero there.
 */
#include <gtest/gtest.h>

#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/world_tables.h"
#include "engine/ui/text.h"
#include "map/doors/map_room_door.h"
#include "map/doors/next_level_door.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "tests/ui/menu_play.h"

namespace {
class LevelFlow : public testing::Test {
 protected:
  void SetUp() override {
    GameLogic::isStartPause = false;
    MapManager::EnterRoguelike(true);
    Arrive();
  }
  // Entering a level takes a while, so nothing about the new one may be read before this.
  void Arrive() { game.Wait(1.3f); }
  void TakeExit(LevelType type) {
    BattleUtil::DoorEnterNext(game.Hero(), type);
    Arrive();
  }
  // The list is emptied first, so that what stands in it afterwards can only come from the saved
  // data.
  void Restart() {
    MapManager::levelTypes.Clear();
    LocalData::LoadData();
    MapManager::LoginEnter();
    Arrive();
  }
  static Ptr<MapRoom> RoomOf(RoomType type) { return BattleUtil::GetRoom(MapManager::allRoomList, int(type)); }

  RealGame game{Views::Unseen};
};
}  // namespace

TEST_F(LevelFlow, ALevelOpensWithItsBannerAndIsRememberedAlikeAfterARestart) {
  ASSERT_TRUE(ShownNode("levelName"));
  EXPECT_EQ(ShownNode("levelName")->Get<Text>()->text, "1-1");
  game.Hero()->actorData->goldCoin = 77;
  // The name is taken before leaving, as the next level replaces the room list.
  List<std::string> shown = {MapManager::allRoomList[0]->mapResName};
  TakeExit(LevelType::Elite);
  EXPECT_EQ(MapManager::shownRooms, shown);
  EXPECT_NE(MapManager::allRoomList[0]->mapResName, shown[0]);
  List<LevelType> played = {LevelType::Battle, LevelType::Elite, LevelType::Elite};
  EXPECT_EQ(MapManager::levelTypes, played);
  Restart();
  EXPECT_EQ(MapManager::levelTypes, played);
  EXPECT_EQ(MapManager::shownRooms, shown);
  EXPECT_EQ(ShownNode("levelName")->Get<Text>()->text, "1-2");
  EXPECT_EQ(game.Hero()->actorData->goldCoin, 77u);
}

TEST_F(LevelFlow, ANewPlayersFirstBossWaitsAtTheSamePlaceAfterARestart) {
  // Gives the level room for the three exits below and the boss at their end.
  const_cast<LevelVo&>(LevelCFG::items[1]).LevelNum = 6;
  for (LevelType type : {LevelType::Battle, LevelType::Battle, LevelType::Boss}) TakeExit(type);
  EXPECT_EQ(MapManager::sceneType, SceneType::Boss);
  Restart();
  EXPECT_EQ(MapManager::sceneType, SceneType::Boss);
}

TEST_F(LevelFlow, ALostRunDoesNotCostTheNextOne) {
  game.Hero()->Die();
  // As if a gate had been taken just before the run was lost. The result must drop that choice, or
  // it would reach into the next run.
  GameData::gotoNextLevelType = LevelType::Elite;
  BattleUtil::ShowResult(LevelResultEnum::Fail, 1, 1);
  EXPECT_EQ(GameData::gotoNextLevelType, LevelType::None);
  game.EnterHome(false);
  MapManager::EnterRoguelike(true);
  Arrive();
  TakeExit(LevelType::Battle);
  Restart();
  // One gate was taken in the new run, so after loading it stands at the second level and not at
  // the lost one.
  EXPECT_EQ(MapManager::currSubLevel, 2u);
}

TEST_F(LevelFlow, AFallThatTheNextLevelCutsShortIsOver) {
  ClientData::actorData->AddAccessory(47101);  // the spare rope
  game.Hero()->DropDie(LVector2::zero);
  // The fall is still going on when the level changes. It must leave no trace, as the second, real
  // fall has to be noticed.
  TakeExit(LevelType::Battle);
  EXPECT_FALSE(ClientData::actorData->isDead);
  game.Hero()->Die();
  EXPECT_TRUE(ClientData::actorData->HasFallen()) << "or he could neither be revived nor give up";
}

TEST_F(LevelFlow, AProtectionGoesOnInTheNextLevel) {
  constexpr uint32_t spareBreath = 80101;
  game.Hero()->AddBuff(game.Hero(), spareBreath, 100);
  game.Wait(0.5f);
  // About 1.8 seconds of the protection have passed on arrival, 0.5 here and 1.3 on the way. It
  // must outlast these, but not the 4 seconds after them.
  TakeExit(LevelType::Battle);
  EXPECT_TRUE(ClientData::actorData->isImmune);
  game.Wait(4);
  EXPECT_FALSE(ClientData::actorData->isImmune);
}

TEST_F(LevelFlow, AFallenFriendIsRaisedBeforeHisPicnic) {
  constexpr uint32_t bossPicnic = 43901;
  ClientData::actorData->AddAccessory(bossPicnic);
  game.Hero()->Die();
  MapManager::EnterRoguelikeBoss(1, 1, 4);
  Arrive();
  // Strictly more than the parameter: reaching just that value isn't enough.
  EXPECT_GT(ClientData::actorData->currHp, ParameterUInt("79"));
}

TEST_F(LevelFlow, OfTwoEntriesInOneFrameTheLastOneCounts) {
  MapManager::EnterRoguelikeLevel(1, 1, 2, LevelType::Battle);
  MapManager::EnterRoguelikeBoss(1, 1, 4);
  Arrive();
  // A boss level has a single room, so the count tells which entry has won and that no rooms of
  // the first were left behind.
  EXPECT_EQ(MapManager::allRoomList.Count(), 1);
}

TEST_F(LevelFlow, TheSecondGateWaitsForMonstersThatAreStillToCome) {
  Ptr<NextLevelDoor> gate = NextLevelDoor::doorList[1];
  // A closed gate blocks its own cell, so whether one can walk there tells if it is open.
  auto isOpen = [&] { return MapManager::CanPath(gate->logicPosition); };
  // Every room counts as entered and no cage has monsters waiting, so the gate depends on the one
  // room used below.
  for (Ptr<MapRoom> room : MapManager::allRoomList) room->isEnter = true, room->cageMonsterGroup.Clear();
  Ptr<MapRoom> last = RoomOf(RoomType::Normal);
  int cells = last->mapScene->monsterPos.Count();
  last->EnterCreate(game.Hero());
  // The room has been entered, but its monsters appear only later. An empty room at this moment
  // must not count as cleared.
  EXPECT_FALSE(isOpen());
  game.Wait(1.5f);
  // Each monster uses up one of the places, so no two are set on the same one.
  EXPECT_EQ(last->mapScene->monsterPos.Count(), cells - last->allUnits.Get(CampType::Monster).Count());
  for (Ptr<ActorBase> foe : List(last->allUnits.Get(CampType::Monster))) foe->ReduceHpValue(game.Hero(), 100000);
  game.Wait(2);
  EXPECT_TRUE(isOpen());
}

TEST_F(LevelFlow, TheSecondGateOpensWhenABossTakesTheLastOneAlong) {
  constexpr uint32_t hen = 5201;
  for (Ptr<MapRoom> room : MapManager::allRoomList) room->isEnter = true, room->cageMonsterGroup.Clear();
  Ptr<MapRoom> last = RoomOf(RoomType::Normal);
  Ptr<ActorBase> boss = ActorFactory::CreateActor(hen, game.Hero()->logicPosition, CampType::Monster, last);
  // The small one is created with the boss as its master. Nobody strikes it, so the gate opens
  // only if the boss's death removes it too.
  ActorFactory::CreateActor(1001, boss->logicPosition, CampType::Monster, last, boss, 0, true);
  boss->KillActor(game.Hero());
  game.Wait(2);
  EXPECT_TRUE(MapManager::CanPath(NextLevelDoor::doorList[1]->logicPosition));
}

TEST_F(LevelFlow, ACageLocksWhateverHeWearsAndNobodyOutsideKeepsItShut) {
  for (uint32_t trinket : {42301, 42401, 44501, 47301}) game.Hero()->actorData->AddAccessory(trinket);
  Ptr<MapRoom> cage = RoomOf(RoomType::Cage);
  cage->EnterCreate(game.Hero());
  EXPECT_FALSE(cage->mapRoomDoor[0]->isOpen);
  EXPECT_TRUE(cage->HasLivingMonsters());
  // It belongs to the cage but stands where the hero was before he was fetched, out of reach
  // behind the shut door.
  Ptr<ActorBase> outside = ActorFactory::CreateActor(1001, game.Hero()->logicPosition, CampType::Monster, cage);
  outside->SetForbid(true, true, this);
  // Several rounds, as new monsters may follow the dead ones. The one outside is spared each time
  // and must not keep the door shut.
  for (int second = 0; second < 15; second++) {
    for (Ptr<ActorBase> foe : List(cage->allUnits.Get(CampType::Monster)))
      if (foe != outside) foe->ReduceHpValue(game.Hero(), 100000);
    game.Wait(1);
  }
  EXPECT_TRUE(cage->mapRoomDoor[0]->isOpen);
  EXPECT_EQ(game.CurrentRoom(), cage) << "he has been fetched";
}

TEST_F(LevelFlow, AHeroWhoIsSetDownBetweenTheBarsIsFetchedIn) {
  Ptr<MapRoom> cage = RoomOf(RoomType::Cage);
  cage->EnterCreate(game.Hero());
  LVector2 cell = MapManager::GetGrid(cage->mapRoomDoor[0]->logicPosition);
  Side direct = cage->mapRoomDoor[0]->direct;
  // The bars lie one cell before the door's own for doors to the right and up, and on that cell
  // for the others: from (50, 20) a door to the right gives (49, 20).
  game.Hero()->SetPosition(MapManager::GetPos(cell - LVector2(int(direct == Side::Right), int(direct == Side::Up))));
  // Nothing may kill him during the five seconds.
  game.Hero()->actorData->isImmune.Set(true, this);
  ASSERT_FALSE(MapManager::CanWalk(game.Hero()->logicPosition));
  game.Wait(5);
  EXPECT_TRUE(MapManager::CanWalk(game.Hero()->logicPosition));
  EXPECT_EQ(game.CurrentRoom(), cage);
}

TEST_F(LevelFlow, AHeroWhoIsSetDownInAWallStepsOutOfIt) {
  // The corner of a room is wall, and one frame must be enough to get him out.
  game.Hero()->SetPosition(MapManager::GetPos(game.CurrentRoom()->LevelCell({0, 0})));
  game.Run(1);
  EXPECT_TRUE(MapManager::CanPath(game.Hero()->logicPosition));
  // Now the cell under his feet is closed while he stands on it, and he is walking besides.
  MapManager::SetPathData(MapManager::GetGrid(game.Hero()->logicPosition), false);  // as under a stone on the floor
  game.Hero()->SetMoveState(true);
  game.Run(1);
  EXPECT_TRUE(MapManager::CanPath(game.Hero()->logicPosition));
}

TEST_F(LevelFlow, WhoJumpsADoorsStripIsLetInAndHisHelperToo) {
  Ptr<MapRoomDoor> door = MapManager::mapRoomDoorList[0];
  Ptr<MapRoom> next = door->room2;
  Ptr<ActorBase> frog =
      ActorFactory::CreateActor(601, game.Hero()->logicPosition, CampType::Camp1, game.CurrentRoom(), game.Hero());
  // The door is set by hand as if he had touched its strip; then he and the frog are put far
  // beyond it, without a step between.
  game.Hero()->mapRoomDoor = door;
  LVector2 middle = MapManager::GetPos(next->LevelCell(next->mapScene->monsterPos[0]));
  game.Hero()->SetPosition(middle);
  frog->SetPosition(middle);
  game.Run(3);
  EXPECT_TRUE(next->isEnter);
  EXPECT_EQ(frog->actorData->mapRoom, next);
}
