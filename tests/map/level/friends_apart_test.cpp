// Three friends in three rooms of a level: what one of them springs there doesn't reach the others.
#include "actors/body/actor_factory.h"
#include "actors/body/battle_util.h"
#include "core/services/camera_manager.h"
#include "map/level/map_manager.h"
#include "monsters/kinds/mage.h"
#include "tests/bosses/boss_ring.h"
#include "ui/framework/ui_manager.h"

namespace {
class FriendsApart : public testing::Test, public BossRing {
 protected:
  FriendsApart() : BossRing(Views::Unseen) {
    GameLogic::isStartPause = false;
    Gather(3, 1);
    MapManager::EnterRoguelikeLevel(1, 1, 2, LevelType::Battle);
    Wait(2);
    List<Ptr<MapRoom>> rooms = MapManager::allRoomList;
    rooms.RemoveAll([](Ptr<MapRoom> room) { return room->roomType == RoomType::Cage; });
    for (int i = 0; i < 3; i++) {
      home[i] = rooms[size_t(i)];
      Take(i, home[i]);
      Friend(i).currHp = Friend(i).maxHp = 1'000'000;
    }
  }

  static ActorData& Friend(int number) { return *GameData::actorDatas[size_t(number)]; }
  static ActorPlayer& Hero(int number) { return *As<ActorPlayer>(Friend(number).actorBase); }
  static LVector2 MiddleOf(const MapRoom& room) {
    return room.NearestGround(MapManager::GetPos(room.LevelCell({room.mapSizeX / 2, room.mapSizeY / 2})));
  }
  static void Take(int number, Ptr<MapRoom> room) {
    Hero(number).SetPosition(MiddleOf(*room));
    BattleUtil::EnterRoom(&Hero(number), room);
  }
  template <class Kind = ActorBase>
  Ptr<Kind> Meets(int number, uint32_t actorId) const {
    return As<Kind>(ActorFactory::CreateActor(actorId, Hero(number).logicPosition, CampType::Monster, home[number]));
  }
  static std::string Held() {
    std::string held;
    for (Ptr<ActorData> player : GameData::actorDatas) held += player->isForbid ? "held " : "free ";
    return held;
  }

  Ptr<MapRoom> home[3];
};
}  // namespace

TEST_F(FriendsApart, AWanderingBossHoldsWhoeverIsInHisRoom) {
  for (uint32_t wanderer : {1910, 2101, 4910, 5201, 7101, 99110}) {
    SCOPED_TRACE(wanderer);
    Ptr<ActorBase> star = Meets(0, wanderer);
    Play(second);
    EXPECT_EQ(Held(), "held free free ");
    Take(1, home[0]);
    Play(1);
    EXPECT_EQ(Held(), "held held free ") << "he comes in late";
    Take(0, home[2]);
    Play(1);
    EXPECT_EQ(Held(), "free held free ") << "he has been fetched away";
    EXPECT_TRUE(Until(10 * second, AreHeroesFree));
    star->Kill();
    for (int i : {0, 1}) Take(i, home[i]);
  }
}

TEST_F(FriendsApart, HisBannerAndTheCameraAreForHisRoom) {
  auto isBannerUp = [] { return UIManager::Instance()->HasView(WindowKey::WorldBossAppear); };
  auto isCameraFree = [] { return CameraManager::Instance()->canCameraMove; };
  for (int who : {1, 0}) {  // this is friend 0's phone
    Ptr<ActorBase> star = Meets(who, 2101);
    Play(second);
    EXPECT_EQ(isBannerUp(), who == 0);
    EXPECT_EQ(isCameraFree(), who != 0);
    if (who == 1) star->Kill();
  }
  Take(0, home[2]);
  Play(1);
  EXPECT_TRUE(!isBannerUp() && isCameraFree());
}

TEST_F(FriendsApart, TheStillmastersWindBlowsInHisRoom) {
  auto mage = Meets<MonsterMageBoss>(0, 99110);
  Play(5 * second);
  LVector2 here = Hero(0).logicPosition, elsewhere = Hero(1).logicPosition;
  mage->actorData->isFrozen.Set(true, this);
  mage->curWeatherType = MonsterMageBoss::WeatherType::Wind;
  Play(5 * second);
  EXPECT_NE(Hero(0).logicPosition, here);
  EXPECT_EQ(Hero(1).logicPosition, elsewhere);
}

TEST_F(FriendsApart, OnlyWhoIsInHisRoomHearsThePeddler) {
  constexpr uint32_t peddler = 701;
  struct Ear {
    int words = 0;
    void Hear(const EventData&) { words++; }
  } ear;
  EventSystem::AddEvent(EventType::ShowDialogue, {&ear, &Ear::Hear});
  for (int who : {1, 0}) {  // this is friend 0's phone
    Meets(who, peddler)->ReduceHp(&Hero(who), "0_1", 0, LVector2::right, 0, "", "");
    Play(second);
    EXPECT_EQ(ear.words, who == 0);
  }
  EventSystem::RemoveEvent(EventType::ShowDialogue, {&ear, &Ear::Hear});
}
