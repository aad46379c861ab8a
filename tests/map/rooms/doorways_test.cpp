// Doorways of real levels: who fights across one, and what is seen when friends and helpers come and go.
#include <random>

#include "actors/body/actor_factory.h"
#include "actors/commands/lock_step_util.h"
#include "map/doors/map_room_door.h"
#include "map/grid/map_grid.h"
#include "scene/items/ice_items.h"
#include "tests/bosses/boss_ring.h"

namespace {
// Puts heroes at exact places around the doors of generated levels. At turns a door and a room
// into a position, Walk takes the hero along the way frame by frame, and WoundsAt keeps him in one
// spot and counts what he suffers there.
class Doorways : public testing::Test, public BossRing {
 protected:
  Doorways() : BossRing(Views::Unseen) {}

  void EnterLevel(uint32_t world, uint32_t seed = 1, int players = 1) {
    GameLogic::isStartPause = false;
    GameData::isMultPlayer = false;  // the last battle is over
    Gather(players, seed);
    MapManager::EnterRoguelikeLevel(world, 1, 1, LevelType::Battle);
    Wait(2);
    // Health enough to outlast long stays among foes, so that wounds can be counted without a
    // death cutting the count short.
    for (Ptr<ActorData> player : GameData::actorDatas) player->currHp = player->maxHp = 1'000'000'000;
  }

  // In cells inside a room, from the middle of the way through a door; -1 is the other room's own first one.
  static LVector2 At(const MapRoomDoor& door, const MapRoom& room, LFloat inside, LFloat offTheWay = 0) {
    bool isAcross = IsUpOrDown(door.direct);
    LVector2 inwards = isAcross ? LVector2::up : LVector2::right, aside = isAcross ? LVector2::right : LVector2::up;
    // The door's position lies on the upper or right-hand side of the border. A room that covers
    // it counts upwards from it; for the other room the count is reversed: 3 becomes -4, 0 becomes
    // -1, and -1 becomes 0, the door's own cell.
    LFloat steps = room.Covers(door.logicPosition) ? inside : -1 - inside;
    return door.logicPosition + (inwards * steps + aside * (LFloat::half + offTheWay)) * MapManager::textSize;
  }
  // Goes a fifth of a cell each frame, so -4 to 1 takes about 25 frames in which the game can
  // notice each change of room. Min and Max cut the last step so that it ends exactly on the goal,
  // which the != of the loop needs.
  void Walk(const MapRoomDoor& door, const MapRoom& room, LFloat from, LFloat to) {
    constexpr LFloat step = 0.2_lf;
    for (LFloat at = from; at != to; Play(1)) {
      at = at < to ? LMath::Min(to, at + step) : LMath::Max(to, at - step);
      Hero()->SetPosition(At(door, room, at));
    }
  }
  // Hands the command over as input that carries this player's uid, so a test can act for friends
  // as well as for the hero.
  static void Tell(const ActorData& player, int32_t command) {
    InputInfo input;
    input.set_player_id(player.uid);
    input.set_type(command);
    LockStepUtil::CheckLockStepInfo(input);
  }
  // Sets the hero back to the place before each frame, so nothing can push him off it in the 20
  // seconds. If he shoots, he hits a foe within nine cells for 1 point once a second. The result
  // is a difference, so wounds from before don't count.
  uint32_t WoundsAt(LVector2 place, bool shoots = false) {
    uint32_t before = Wounds();
    for (int i = 0; i < 20 * second; i++) {
      Hero()->SetPosition(place);
      if (shoots && i % second == 0)
        if (Ptr<ActorBase> foe = BattleUtil::FindEnemy(Hero(), place, Cells(9)))
          foe->ReduceHp(Hero(), "1_1", 1, LVector2::right, 0, "", "");
      Play(1);
    }
    return Wounds() - before;
  }
};

// Its first door to a room of monsters that nobody has entered.
struct WayIn {
  Ptr<MapRoomDoor> door;
  Ptr<MapRoom> room;
};
// The room returned is the one not yet entered, so a hero who comes from its neighbour starts at a
// negative distance in At. A level without such a room ends the test by the throw instead of
// handing it null pointers.
WayIn FirstWayIn() {
  for (Ptr<MapRoomDoor> door : MapManager::mapRoomDoorList)
    for (Ptr<MapRoom> room : {door->room1, door->room2})
      if (room->roomType == RoomType::Normal && !room->isEnter) return {door, room};
  throw std::runtime_error("no room of monsters");
}
}  // namespace

// A foe stands three cells inside each room of each door. While the hero belongs to the same room,
// his place makes no difference. From the other room, isNoticed says whether the foe picks him as
// an enemy, and isInLine whether a strike reaches him and his own search finds the foe. Two cells
// outside on the way, he is in line but not noticed.
TEST_F(Doorways, FoesNoticeWhoStandsOnTheSillAndStrikeWhoeverShootsThroughTheDoorway) {
  struct Case {
    LFloat inside, offTheWay;
    bool isNoticed, isInLine;
  };
  EnterLevel(1);
  Ptr<ActorBase> hero = Hero();
  for (Ptr<MapRoomDoor> door : MapManager::mapRoomDoorList)
    for (Ptr<MapRoom> home : {door->room1, door->room2}) {
      BattleUtil::EnterRoom(hero, home);  // and it is lit
      Ptr<ActorBase> foe = ActorFactory::CreateActor(1001, At(*door, *home, 3), CampType::Monster, home);
      Ptr<SkillData> bite = foe->actorData->skills[0];
      for (bool isAtHome : {true, false}) {
        // The comparison picks the right room from whichever side home is: if home is room2 and he
        // is at home, true == false gives room2; if he is not, false == false gives room1.
        BattleUtil::EnterRoom(hero, isAtHome == (door->room1 == home) ? door->room1 : door->room2);
        for (Case c : {Case{0, 0, true, true},
                       {-1, 0, true, true},
                       {-2, 0, false, true},
                       {-2, 4, false, false},
                       {-5, 1, false, true},
                       {-5, -4, false, false}}) {
          SCOPED_TRACE(testing::Message()
                       << "side " << int(door->direct) << ", " << c.inside.ToInt() << " cells inside, "
                       << c.offTheWay.ToInt() << " off the way" << (isAtHome ? ", at home" : ""));
          hero->SetPosition(At(*door, *home, c.inside, c.offTheWay));
          EXPECT_EQ(BattleUtil::GetEnemys(foe).Contains(hero), isAtHome || c.isNoticed);
          EXPECT_EQ(BattleUtil::DamageList(foe, bite, foe->logicPosition, 2).Contains(hero), isAtHome || c.isInLine);
          EXPECT_EQ(BattleUtil::FindEnemy(hero, hero->logicPosition, 2) == foe, isAtHome || c.isInLine);
          EXPECT_EQ(BattleUtil::FindEnemy(foe, foe->logicPosition, 2) == hero, isAtHome || c.isNoticed);
        }
      }
      // The searches of the next round must find that round's own foe, so this one may not live
      // on.
      foe->Kill();
    }
}

TEST_F(Doorways, TheBarsOfAShutCagePartThoseOnItsSill) {
  EnterLevel(1);
  Ptr<MapRoom> cage = BattleUtil::GetRoom(MapManager::allRoomList, int(RoomType::Cage));
  Ptr<MapRoomDoor> door = cage->mapRoomDoor[0];
  BattleUtil::EnterRoom(Hero(), door->room2);
  Hero()->SetPosition(At(*door, *cage, -1));
  Ptr<ActorBase> foe = ActorFactory::CreateActor(1001, At(*door, *cage, 3), CampType::Monster, cage);
  // Shows that they can reach each other while the cage is open, so the same checks failing below
  // is due to the bars and not to the distance.
  EXPECT_TRUE(BattleUtil::DoMeet(*foe, *Hero()) && BattleUtil::GetEnemys(Hero()).Contains(foe));
  for (Ptr<MapRoomDoor> each : cage->mapRoomDoor) each->CreateCageLock();
  EXPECT_FALSE(BattleUtil::DoMeet(*foe, *Hero()) || BattleUtil::GetEnemys(Hero()).Contains(foe));
}

TEST_F(Doorways, NobodyComesForWhoPassesByTheDoorOfHisRoom) {
  EnterLevel(1);
  auto [door, room] = FirstWayIn();
  room->isCreate = true;  // nobody else waits there
  Walk(*door, *room, -4, 1);
  // He has been one cell inside and is three cells outside again before the foe appears, so the
  // foe meets a room that was visited but is empty of heroes.
  Walk(*door, *room, 1, -3);
  Ptr<ActorBase> foe = ActorFactory::CreateActor(1001, At(*door, *room, 4), CampType::Monster, room);
  EXPECT_EQ(WoundsAt(At(*door, *room, -3)), 0u);
  EXPECT_FALSE(foe->targetObject);
}

TEST_F(Doorways, WhoHasFledThroughOneIsLetGoUnlessHeShootsBack) {
  EnterLevel(1);
  auto [door, room] = FirstWayIn();
  room->isCreate = true;  // nobody else waits there
  Walk(*door, *room, -4, 2);
  Ptr<ActorMonster> foe =
      As<ActorMonster>(ActorFactory::CreateActor(1001, At(*door, *room, 4), CampType::Monster, room));
  foe->SetForbid(true, false, this);  // he only looks
  // Lets a second pass before asking, so that the foe has time to change his mind after each move
  // of the hero.
  auto isHunted = [&] {
    Play(second);
    return foe->FindTarget();
  };
  EXPECT_TRUE(isHunted());
  Walk(*door, *room, 2, 0);
  EXPECT_TRUE(isHunted()) << "on the sill";
  Walk(*door, *room, 0, -4);
  EXPECT_FALSE(isHunted()) << "in line with the doorway";
  // One hit from four cells outside brings the hunt back within the next second. Without another
  // he is let go: the last check comes five seconds after the hit.
  foe->ReduceHp(Hero(), "1_1", 1, LVector2::right, 0, "", "");
  EXPECT_TRUE(isHunted());
  Play(3 * second);
  EXPECT_FALSE(isHunted());
}

TEST_F(Doorways, ABlastReachesWhoStandsOnTheSill) {
  constexpr uint32_t frostKeg = 70090;
  EnterLevel(1);
  auto [door, room] = FirstWayIn();
  // He starts in the neighbouring room, so the blast has to cross the border to reach him.
  BattleUtil::EnterRoom(Hero(), door->room1 == room ? door->room2 : door->room1);
  Ptr<SceneItemBombIce> keg = Make<SceneItemBombIce>(room);
  keg->SetItemData(room, frostKeg, At(*door, *room, 1));
  keg->Break();
  // The count starts after Break, so only harm done in the 20 seconds that follow it can pass the
  // test.
  EXPECT_GT(WoundsAt(At(*door, *room, 0)), 0u);
}

// Adds up the wounds of four worlds for each place, so one quiet room doesn't decide. The three
// places at the door must each cost more than a third of what the middle of the fight does: if
// inside is 90, each needs at least 31.
TEST_F(Doorways, NoneIsASafePlaceToShootFrom) {
  uint32_t inside = 0, onSill = 0, inTheDark = 0, before = 0;
  for (uint32_t world : {2, 4, 8, 9}) {
    EnterLevel(world);
    auto [door, room] = FirstWayIn();
    Walk(*door, *room, -4, 4);
    inside += WoundsAt(At(*door, *room, 4));
    Walk(*door, *room, 4, -2);
    Walk(*door, *room, -2, 0);
    onSill += WoundsAt(At(*door, *room, 0));
    // Steps back and forth between one and two cells outside until the room has gone dark. The
    // first walk starts on the sill where he stands, the later ones at -1 where the last one
    // ended.
    for (LFloat from = 0; room->isLit; from = -1) {
      Walk(*door, *room, from, -2);
      Walk(*door, *room, -2, -1);
    }
    inTheDark += WoundsAt(At(*door, *room, -1));
    Walk(*door, *room, -1, -4);
    // Here he is in line with the doorway but not noticed by himself, so he has to shoot to draw
    // the foes.
    before += WoundsAt(At(*door, *room, -4), true);
  }
  EXPECT_GT(onSill, inside / 3);
  EXPECT_GT(inTheDark, inside / 3);
  EXPECT_GT(before, inside / 3);
}

TEST_F(Doorways, NothingOfADarkRoomShowsUntilSomebodyComesIn) {
  EnterLevel(2);
  auto [door, room] = FirstWayIn();
  auto isSeen = [](Ptr<ActorBase> actor) { return actor->view->IsActive() && actor->headBar->node->IsActive(); };
  Ptr<ActorBase> helper = ActorFactory::CreateActor(601, At(*door, *room, 4), CampType::Camp1, room, Hero());
  Ptr<ActorBase> foe = ActorFactory::CreateActor(1002, At(*door, *room, 8), CampType::Monster, room);
  Play(2);
  // A hit on the foe changes his health while he is in the dark, which must not bring him into
  // sight either.
  foe->ReduceHp(helper, "1_1", 1, LVector2::right, 0, "", "");
  EXPECT_FALSE(isSeen(helper) || isSeen(foe));
  Walk(*door, *room, -4, 1);
  EXPECT_TRUE(isSeen(helper) && isSeen(foe));
}

TEST_F(Doorways, ARoomGoesDarkWhenItsLastFriendIsCalledAwayOrLeaves) {
  for (bool isCalled : {true, false}) {
    EnterLevel(1, 1, 2);
    ActorData& other = *GameData::actorDatas[1];
    auto [door, room] = FirstWayIn();
    // The second player goes in alone, in 17 half-cell steps, while the hero stays behind. So he
    // is the only friend in the room when it has to go dark.
    for (LFloat at = -4; at <= 4; at += LFloat::half) {
      other.actorBase->SetPosition(At(*door, *room, at));
      Play(1);
    }
    ASSERT_TRUE(room->isLit);
    if (isCalled) {
      Ptr<MapRoom> cage = BattleUtil::GetRoom(MapManager::allRoomList, int(RoomType::Cage));
      Hero()->SetPosition(MapManager::GetPos(cage->RandPos()));
      BattleUtil::EnterRoom(Hero(), cage);
      // Setting off the cage fetches the other player too, which takes the last friend out of the
      // lit room.
      cage->EnterCreate(Hero());
      Play(second);
      EXPECT_TRUE(other.mapRoom == cage && cage->isLit);
    } else {
      Tell(other, InputCode::PlayerLeave);
    }
    EXPECT_FALSE(room->isLit);
  }
}

// Steps, dashes and leaps through doors, there and back, while friends are called into cages and leave the battle.
TEST_F(Doorways, NobodyIsInTheDarkAndWhoeverStandsInTheLightIsSeen) {
  // The seed picks the world, the dice and the number of players: 3 gives one player, 4 two and 5
  // three. A failure named by seed and turn can therefore be played again.
  for (uint32_t seed = 1; seed <= 9; seed++) {
    int players = 1 + int(seed % 3);
    EnterLevel(seed, seed, players);
    std::mt19937 dice(seed);
    auto draw = [&](int count) { return int(dice() % unsigned(count)); };
    for (int turn = 0; turn < 40; turn++) {
      SCOPED_TRACE(testing::Message() << "seed " << seed << ", turn " << turn);
      ActorData& player = *GameData::actorDatas[size_t(draw(players))];
      if (player.isLeave || player.isForbid) continue;
      Ptr<MapRoom> from = player.mapRoom;
      if (from->IsShut()) {
        // Nobody walks out of a shut cage, so this turn goes into beating its foes. They are
        // copied into a new List first, because a kill may change the one in the room.
        for (Ptr<ActorBase> foe : List(from->allUnits.Get(CampType::Monster))) foe->Kill();
      } else if (player.uid != Room::uid && draw(15) == 0) {
        Tell(player, InputCode::PlayerLeave);
      } else {
        Ptr<MapRoomDoor> door = from->mapRoomDoor[size_t(draw(from->mapRoomDoor.Count()))];
        if (draw(4) == 0) ActorFactory::CreateActor(601, At(*door, *from, 3), player.campType, from, player.actorBase);
        // Steps are 0.25 to 3 cells long and the way ends 0 to 5 cells outside. With a step of 3
        // he stands at 4, 1 and -2 and so leaps over the sill.
        LFloat step = LFloat(1 + draw(12)) / 4, farthest = -draw(6);
        // A cage that shuts while he walks ends the walk, so he isn't carried through its bars.
        for (LFloat at = 4; at > farthest && !from->IsShut(); at -= step) {
          player.actorBase->SetPosition(At(*door, *from, at));
          Play(1);
        }
        if (draw(2)) player.actorBase->SetPosition(At(*door, *from, 4));
      }
      Play(15);
      for (Ptr<MapRoom> room : MapManager::allRoomList) {
        EXPECT_TRUE(room->isLit || !room->IsWatched());
        // Only the hold that rooms themselves put on a unit, keyed by the address of roomDic, is
        // forbidden in the light. A unit may still be hidden for a reason of its own.
        for (auto& [camp, units] : room->allUnits)
          for (Ptr<ActorBase> unit : units)
            EXPECT_FALSE(room->isLit && unit->actorData->isHidden.IsHeldBy(&MapRoom::roomDic))
                << unit->actorData->cfgId;
      }
    }
  }
}
