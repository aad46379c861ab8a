// Three friends in three rooms of a level: what one of them springs there doesn't reach the others.
#include "actors/body/actor_factory.h"
#include "actors/body/battle_util.h"
#include "core/services/camera_manager.h"
#include "core/services/event_type.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"
#include "map/doors/map_room_door.h"
#include "map/doors/next_level_door.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "monsters/kinds/mage.h"
#include "skills/skill_util.h"
#include "tests/bosses/boss_ring.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/tips.h"
#include "ui/framework/ui_manager.h"
#include "ui/results/level_result_view.h"

namespace {
// Friend i is entry i of actorDatas and belongs to home[i]. The tests move the heroes about by
// hand, play some frames and then look at flags, positions or the interface, which is the one of
// friend 0.
class FriendsApart : public testing::Test, public BossRing {
 protected:
  FriendsApart() : BossRing(Views::Unseen) {
    GameLogic::isStartPause = false;
    Gather(3, 1);
    MapManager::EnterRoguelikeLevel(1, 1, 2, LevelType::Battle);
    Wait(2);
    // A copy, so that taking the cages out leaves the level's own list whole. Three other rooms
    // must remain for the loop below.
    List<Ptr<MapRoom>> rooms = MapManager::allRoomList;
    rooms.RemoveAll([](Ptr<MapRoom> room) { return room->roomType == RoomType::Cage; });
    for (int i = 0; i < 3; i++) {
      home[i] = rooms[size_t(i)];
      Take(i, home[i]);
      // Enough health that ordinary blows fell nobody by chance; a test that needs a fallen hero
      // says so itself.
      Friend(i).currHp = Friend(i).maxHp = 1'000'000;
    }
    Play(1);  // a blow at the time 0 would count as none
  }

  static ActorData& Friend(int number) { return *GameData::actorDatas[size_t(number)]; }
  static ActorPlayer& Hero(int number) { return *As<ActorPlayer>(Friend(number).actorBase); }
  // The middle cell may be blocked, so the nearest ground to it is taken.
  static LVector2 MiddleOf(const MapRoom& room) {
    return room.NearestGround(MapManager::GetPos(room.LevelCell({room.mapSizeX / 2, room.mapSizeY / 2})));
  }
  // No door is passed here, so the room has to be told of him as well as his position changed.
  static void Take(int number, Ptr<MapRoom> room) {
    Hero(number).SetPosition(MiddleOf(*room));
    BattleUtil::EnterRoom(&Hero(number), room);
  }
  // The monster stands at the hero's feet but is entered in his home room, so call this while he
  // is at home.
  template <class Kind = ActorBase>
  Ptr<Kind> Meets(int number, uint32_t actorId) const {
    return As<Kind>(ActorFactory::CreateActor(actorId, Hero(number).logicPosition, CampType::Monster, home[number]));
  }
  void PlayWithFallen() {  // whom Play would revive
    // The frame needs its entry before it is run.
    GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame);
    BossRing::Run(1);
  }
  // One word for each friend, in their order. "held" means forbidden and immune, "free" neither,
  // "hurt" just one of the two.
  static std::string Held() {  // where others might bite him meanwhile
    std::string held;
    for (Ptr<ActorData> player : GameData::actorDatas)
      held += player->isForbid != player->isImmune ? "hurt " : player->isForbid ? "held " : "free ";
    return held;
  }
  static Ptr<MapRoom> Cage() { return BattleUtil::GetRoom(MapManager::allRoomList, int(RoomType::Cage)); }

  Ptr<MapRoom> home[3];
};
}  // namespace

TEST_F(FriendsApart, AWanderingBossHoldsWhoeverIsInHisRoom) {
  for (uint32_t wanderer : {1910, 2101, 4910, 5201, 7101, 99110}) {
    SCOPED_TRACE(wanderer);
    Ptr<ActorBase> star = Meets(0, wanderer);
    Play(second);
    EXPECT_EQ(Held(), "held free free ");
    // The boss is already there when friend 1 comes, so holding can't be settled once at his
    // arrival. The same goes for friend 0, who must be let go when he leaves the room.
    Take(1, home[0]);
    Play(1);
    EXPECT_EQ(Held(), "held held free ") << "he comes in late";
    Take(0, home[2]);
    Play(1);
    EXPECT_EQ(Held(), "free held free ") << "he has been fetched away";
    EXPECT_TRUE(Until(10 * second, AreHeroesFree));
    // The boss goes first, then the two go home, so that the next wanderer again finds friend 0
    // alone with him.
    star->Kill();
    for (int i : {0, 1}) Take(i, home[i]);
  }
}

TEST_F(FriendsApart, HisBannerAndTheCameraAreForHisRoom) {
  auto isBannerUp = [] { return UIManager::Instance()->HasView(WindowKey::WorldBossAppear); };
  auto isCameraFree = [] { return CameraManager::Instance()->canCameraMove; };
  // Friend 1 comes first, as his boss is killed at the end of the round. The boss of friend 0
  // lives on for the checks below.
  for (int who : {1, 0}) {  // this is friend 0's phone
    Ptr<ActorBase> star = Meets(who, 2101);
    Play(second);
    EXPECT_EQ(isBannerUp(), who == 0);
    EXPECT_EQ(isCameraFree(), who != 0);
    if (who == 1) star->Kill();
  }
  Friend(0).isDead = true;
  for (int i = 0; i < 2; i++) PlayWithFallen();  // an object that ends before the boss in the list costs him a frame
  EXPECT_FALSE(isBannerUp()) << "it would cover his choice";
  Friend(0).isDead = false;
  Play(1);
  EXPECT_TRUE(isBannerUp());
  Take(0, home[2]);
  Play(1);
  EXPECT_TRUE(!isBannerUp() && isCameraFree());
}

TEST_F(FriendsApart, EachSeesHowTheOthersAre) {
  // A word for each panel that is shown, so the number of words tells how many friends are listed.
  // A fallen one is "fallen" whatever his health bar says.
  auto tell = [&] {
    std::string seen;
    for (const char* state : {"states0", "states1", "states2"})
      if (Node* shown = ShownNode(state))
        seen += shown->FindDeep("fallen")->IsActiveSelf()                    ? "fallen "
                : shown->FindDeep("health")->Get<Image>()->fillAmount < 0.5f ? "hurt "
                                                                             : "well ";
    return seen;
  };
  EXPECT_EQ(tell(), "well well ");
  // A quarter is left, well under the half where "hurt" begins.
  Friend(1).currHp /= 4;
  Friend(2).isDead = true;
  PlayWithFallen();
  EXPECT_EQ(tell(), "hurt fallen ");
  // Who has left loses his panel, and friend 2 is the only one still listed.
  Friend(1).isLeave = true;
  PlayWithFallen();
  EXPECT_EQ(tell(), "fallen ");
  // The ring in the panel must match the one at the friend's feet, or nobody could tell who is
  // meant.
  const Node& feet = *Friend(2).actorBase->view->FindDeep("MultiTag");
  EXPECT_EQ(ShownNode("ring")->Get<Image>()->sprite, feet.Get<SpriteRenderer>()->sprite);
}

TEST_F(FriendsApart, TheStillmastersWindBlowsInHisRoom) {
  auto mage = Meets<MonsterMageBoss>(0, 99110);
  Play(5 * second);
  // The places are noted just before the wind is set by hand. Nobody steers the heroes afterwards,
  // so friend 1 must stand exactly where he stood.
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
  // The order matters, as the count is never set back: after friend 1 it must still be 0, after
  // friend 0 exactly 1.
  for (int who : {1, 0}) {  // this is friend 0's phone
    Meets(who, peddler)->ReduceHp(&Hero(who), Row(101001), LVector2::right, 0);
    Play(second);
    EXPECT_EQ(ear.words, who == 0);
  }
  // The ear lives on this stack, so it has to be taken off the list before the test ends.
  EventSystem::RemoveEvent(EventType::ShowDialogue, {&ear, &Ear::Hear});
}

TEST_F(FriendsApart, ACallIntoACageStopsWhoIsCalledAndNotWhoCalls) {
  constexpr uint32_t sledCharge = 103356;
  Ptr<MapRoom> cage = Cage();
  Take(0, cage);
  // Looks for a running skill that he cast and that is upon himself.
  auto isDashing = [](int who) {
    return std::ranges::any_of(All<SkillBase>().Entries(), [&](Ptr<SkillBase> skill) {
      return skill->caster == &Hero(who) && skill->IsUponCaster();
    });
  };
  for (int who : {0, 1}) {
    Hero(who).SetMoveState(true);
    SkillUtil::UseSkill(&Hero(who), Row(sledCharge), false);
    Hero(who).CastOver();  // and he dashes
  }
  // Both must be dashing beforehand, or the checks on friend 1 below would pass without any call.
  ASSERT_TRUE(isDashing(0) && isDashing(1));
  cage->EnterCreate(&Hero(0));
  // The one who walked in keeps his dash and his pressed key; the one who is fetched loses both,
  // or he would run on from the place he is set down at.
  EXPECT_TRUE(isDashing(0) && Friend(0).moveState);
  EXPECT_FALSE(isDashing(1) || Friend(1).moveState);
  Play(second);
  for (int who : {0, 1, 2}) EXPECT_EQ(Friend(who).mapRoom, cage) << who;
}

TEST_F(FriendsApart, ACallIntoACageSaysWhoseItIsAndClosesTheBag) {
  // The windows are open on friend 0's phone while friend 1 enters the cage, so the call has to
  // close them from afar.
  for (const char* window : {WindowKey::SettingView, WindowKey::LanguageView}) Windows::Open(window);
  Take(1, Cage());
  Cage()->EnterCreate(&Hero(1));
  EXPECT_FALSE(Windows::IsAnyOpen());
  EXPECT_NE(Label("MsgTxt").find(Say(Texts::FriendIsInACage, {Friend(1).nickName})), std::string::npos)
      << Label("MsgTxt");
}

TEST_F(FriendsApart, ACallIntoACageCoversNoFallenHerosCard) {
  Hero(0).Die();
  PlayWithFallen();
  Take(1, Cage());
  Cage()->EnterCreate(&Hero(1));
  EXPECT_TRUE(IsOpen(WindowKey::LevelResultView));
  // What Label gives for a text that isn't shown.
  EXPECT_EQ(Label("MsgTxt"), "(hidden)");
}

TEST_F(FriendsApart, NoGateTakesAnybodyWhileACageIsShut) {
  Ptr<MapRoom> cage = Cage();
  // Leaves the cage as the one room not entered yet, so that no other room keeps the gate shut.
  for (Ptr<MapRoom> room : MapManager::allRoomList) room->isEnter = room != cage;
  Take(0, cage);
  Ptr<NextLevelDoor> gate = NextLevelDoor::mainDoor;
  // Puts friend 1 beside the main gate and lets him push upwards into it.
  auto lean = [&] {
    Hero(1).SetPosition(gate->logicPosition + LVector2(0.1_lf, 0));
    Hero(1).SetMoveState(true);
    Hero(1).SetMoveDirect({0, 80});
  };
  lean();
  cage->EnterCreate(&Hero(0));
  // The call has stopped him and is fetching him, so he is put to the gate once more while the
  // cage is shut.
  lean();
  Play(5 * second);
  EXPECT_EQ(Held(), "free free free ");
  EXPECT_EQ(Friend(1).mapRoom, cage);
  EXPECT_EQ(GameData::gotoNextLevelType, LevelType::None);
  // Kills in each round, as more monsters may come after the first. The list is copied because a
  // death can change it.
  ASSERT_TRUE(Until(60 * second, [&] {
    for (Ptr<ActorBase> foe : List(cage->allUnits.Get(CampType::Monster))) foe->Kill();
    return !cage->IsShut();
  }));
  Play(1);
  lean();
  Play(second);
  // The same push now takes him, which shows that it was the cage that held the gate back before.
  EXPECT_EQ(Held(), "free held free ");
}

// The card has three texts: alone, giving up ends the run for all; with a friend alive, the next
// gate brings him back; at the last level there is no such gate. The ghost's tip shows only in the
// second case.
TEST_F(FriendsApart, WhoFallsAtABossReadsWhetherAGateBringsHimBack) {
  struct Case {
    uint32_t world, level;
    bool hasFriend, returns;
  };
  uint32_t last = uint32_t(LevelCFG::items.size());
  for (Case c : {Case{1, 1, true, true}, {1, 1, false, false}, {99, last, true, false}}) {
    SCOPED_TRACE(testing::Message() << "level " << c.level << (c.hasFriend ? "" : ", alone"));
    MapManager::EnterRoguelikeBoss(c.world, c.level, 4);
    Wait(2);
    for (int i : {1, 2}) Friend(i).isDead = !c.hasFriend;
    Hero(0).Die();
    for (int i = 0; i < second; i++) PlayWithFallen();
    const char* meaning = !c.hasFriend ? Texts::GivingUpEndsItForAll
                          : c.returns  ? Texts::GiveUpUntilTheNextGate
                                       : Texts::GiveUpToStayAGhost;
    EXPECT_EQ(SceneTree::Find<LevelResultView>()->wayBack->text, Say(meaning));
    BattleUtil::ChangeActorToGhost(&Hero(0));
    PlayWithFallen();
    auto& tip = *SceneTree::Find<GhostTip>();
    // A hidden tip counts as empty, whatever text it still holds.
    EXPECT_EQ(tip.main->IsActive() ? tip.text->text : "", c.returns ? Say(Texts::BackAtTheNextGate) : "");
    MapManager::EnterRoguelikeLevel(1, 2, 1, LevelType::Battle);
    Wait(2);
    // A level entered afterwards raises him in all three cases.
    EXPECT_FALSE(Hero(0).isGhost || Friend(0).isDead || tip.main->IsActive());
  }
}

TEST_F(FriendsApart, NobodyWaitsForAFallenFriendWhoReadsHisSettings) {
  Hero(0).Die();
  PlayWithFallen();
  Windows::Open(WindowKey::SettingView);
  // Read with the settings already open. Five seconds later it must have dropped by 4 at least;
  // the fifth is left for rounding.
  std::string time = Label("ticDown");
  for (int i = 0; i < 5 * second; i++) PlayWithFallen();
  EXPECT_LE(std::stoi(Label("ticDown")), std::stoi(time) - 4);
}
