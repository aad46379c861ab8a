/*
 * Plays the tutorial through real input: keys, taps and mouse moves go into RealGame, and the
 * tests read back the goal text, the hints, the grid and the hero. The fixture's helpers build on
 * one another: Steer sets the keys for one picture, WalkTo repeats it along a found path, and
 * stages such as BurnBlobs combine WalkTo, Take and Cast. Listen runs between steps until the hero
 * may act again. The stages follow the tutorial's order, since a later one needs the elements and
 * open ways that earlier ones leave. A walk or a wait that gets nowhere throws, which ends the
 * test.
 */
#include <gtest/gtest.h>

#include "actors/body/battle_codes.h"
#include "core/services/audio_manager.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/tables/text_keys.h"
#include "engine/input.h"
#include "engine/storage/resources.h"
#include "map/grid/map_grid.h"
#include "map/grid/path.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/dialogue.h"
#include "ui/battle/main_ui.h"
#include "ui/tutorial/guide_view.h"

namespace {
// Looks once a second, for at most 40 seconds. A failed ASSERT leaves only this function, so the
// calling test goes on.
void ExpectFirstLevel(RealGame& game) {
  for (int i = 0; i < 40 && MapManager::sceneType != SceneType::Level; i++) game.Wait(1);
  ASSERT_EQ(MapManager::sceneType, SceneType::Level);
  game.Wait(3);
  EXPECT_FALSE(GameLogic::isPause);
  EXPECT_TRUE(MainUI::Instance->TopLeft->IsActive());
  EXPECT_FALSE(GameData::isGuide);
}

// A pupil with keys and a mouse, who looks where he goes.
class TutorialTest : public testing::Test {
 protected:
  void SetUp() override {
    // The flags are cleared and the tutorial switched on before EnterHome, so that home is entered
    // in the state of a beginner.
    LocalData::userData->clear_flags();
    GameData::isGuide = true;
    game.EnterHome();
  }

  // Compares the text on display with the key's text in the current language, so two keys with the
  // same wording can't be told apart.
  static bool GoalIs(const char* key) {
    return LevelPassCondition::Instance()->desc->text == LanguageManager::GetText(key);
  }
  void Type(const std::string& key) {
    game.Picture("1 key " + key + " down");
    game.Picture("1 key " + key + " up");
    game.Wait(0.1f);
  }
  // Until he has been free to act for a while.
  void Listen() {
    // Both counters want an unbroken run. 60 free pictures in a row end the wait, and a dialogue
    // after 59 of them starts the count again. Being held counts only while no dialogue shows, so
    // reading many lines is no failure, but 180 silent pictures are. The limit of 3000 stops
    // dialogues that never end.
    for (int free = 0, held = 0, waited = 0; free < 60; waited++) {
      if (Dialogue::isShowing) TapOn(game, "dialogueTxt");
      bool isHeld = ClientData::actorData->isForbid;
      held = isHeld && !Dialogue::isShowing ? held + 1 : 0;
      if (held == 180 || waited == 3000) throw std::runtime_error("the hero is held for too long");
      free = Dialogue::isShowing || isHeld ? 0 : free + 1;
      game.Picture();
    }
  }
  // Sets all four keys on every call, so a change of direction also lets go of the old keys, and
  // an empty way releases everything. For a way of (0.5, -0.02) only D goes down, as 0.02 lies
  // under the threshold.
  void Steer(LVector2 way) {
    std::string keys;
    for (auto [key, along] : {std::pair{"D", way.x}, {"A", -way.x}, {"W", way.y}, {"S", -way.y}})
      keys += std::string("1 key ") + key + (along > 0.04_lf ? " down\n" : " up\n");
    game.Picture(keys);
  }
  // Goes straight on for 30 pictures without asking for a path, so it can press against a closed
  // way, where WalkTo would throw.
  void Push(LVector2 way) {
    for (int i = 0; i < 30; i++) Steer(way);
    Steer({});
  }
  // Each point of the path counts as reached within 0.07. That must stay above what Steer ignores:
  // with both axes off by 0.04 no key is down, but the distance is then about 0.057, so the hero
  // can't stop short of a point and wait there.
  void WalkTo(LVector2 place) {
    auto way = Path::FindPath(game.Hero()->logicPosition, place);
    if (!way) throw std::runtime_error("there is no way");
    for (LVector2 point : *way)
      for (int i = 0; LVector2::Distance(point, game.Hero()->logicPosition) > 0.07_lf; i++) {
        if (i == 600) throw std::runtime_error("the hero is stuck");
        // The keys are let go first, because Listen does not touch them and they would stay down
        // throughout the dialogue.
        if (ClientData::actorData->isForbid) Steer({}), Listen();
        Steer(point - game.Hero()->logicPosition);
      }
    Steer({});
    Listen();
  }
  void Take(LVector2 place) {
    WalkTo(place);
    Type("E");
    Listen();
  }
  // Without an aim it goes at the nearest foe.
  void Cast(const std::string& numbers, float seconds, Vec2 aim = {}) {
    // The elements are chosen one by one, in the order of the digits, before the attack stick is
    // touched.
    for (char number : numbers) Type(std::string(1, number));
    auto at = [](Vec2 place) { return " 1 " + std::to_string(place.x) + " " + std::to_string(place.y) + "\n"; };
    Vec2 stick = MainUI::Instance->attackJoystick->node->WorldPosition().XY();
    game.Picture("1 down" + at(stick));
    // An aim of zero means none. Otherwise the stick is dragged 80 units along it: {-0.7, 0.7}
    // moves it by -56 and 56.
    if (aim != Vec2{}) game.Picture("0 down" + at(stick) + "1 move" + at(stick + aim * 80));
    game.Wait(seconds);
    game.Picture("1 up 1");
    game.Wait(0.8f);
  }

  void TakeFire() {
    // This stage comes first after a start or a death, when the hero may still be held.
    Listen();
    Take({6.33_lf, 8.66_lf});
  }
  void BurnBlobs() {
    WalkTo({6.7_lf, 8.5_lf});
    // The number of casts is left open: it attacks until the goal changes, at most 12 times, and
    // the assertion below tells whether that was enough.
    for (int i = 0; i < 12 && GoalIs(Texts::Attack); i++) Cast("1", 2);
    Listen();
    for (int i = 0; i < 5 && GoalIs(Texts::FollowTheWick); i++) game.Wait(1);
    Listen();
    ASSERT_TRUE(GoalIs(Texts::TakeTheEarth));
    EXPECT_TRUE(SceneTree::FindNode("way")->IsActive()) << "it lies outside the picture";
  }
  void SmotherMatches() {
    // Needs the Earth to be taken already, because it casts the second element.
    WalkTo({9.3_lf, 5.7_lf});
    Cast("2", 0.3f, {1, 0});
    game.Wait(3);
  }
  void LightHearth() {
    WalkTo({11.5_lf, 7.9_lf});
    Cast("12", 1.2f, {-0.7f, 0.7f});
  }

  RealGame game{Views::Unseen};
};
}  // namespace

TEST(TutorialScript, TouchesLeadFromTheFirstPictureToTheFirstLevel) {
  RealGame game(Views::Unseen, 1334, 750, Begin::AtTitle);
  InputScript script(ReadFile("tests/play/tutorial.txt").value());
  int picture = 1;
  while (picture <= 30) game.Picture(script, picture++);
  EXPECT_TRUE(AudioManager::Instance()->musicAudioPlayer->audioSource->IsPlaying()) << "the title is silent";
  while (picture <= 5000) game.Picture(script, picture++);
  ExpectFirstLevel(game);
  EXPECT_EQ(LocalData::userData->nickname(), "Zoë");

  // The overlay attacks no more: a second attack for one press would be refused aloud.
  static int toasts;
  // The unary plus turns the lambda into a plain function pointer, which allows no captures; that
  // is why the counter is static. It is set to zero by hand, since a static keeps its value when
  // the test is repeated.
  EventHandler count(+[](const EventData&) { toasts++; });
  toasts = 0;
  EventSystem::AddEvent(EventType::ShowMsg, count);
  TapAt(game, MainUI::Instance->skillItems[0]->node->WorldPosition().XY());
  game.Picture("1 down 1 505 -221");
  game.Wait(0.2f);
  EventSystem::RemoveEvent(EventType::ShowMsg, count);
  EXPECT_TRUE(game.Hero()->skillBase);
  EXPECT_EQ(toasts, 0);

  // Reads the saved data again, so the check below is about what was stored and not about what
  // memory still holds.
  LocalData::LoadData();
  EXPECT_FALSE(GameData::isGuide) << "it is over for good";
}

TEST_F(TutorialTest, AClumsyPupilGetsThroughWithKeysAndMouse) {
  Listen();
  Cast("", 1);  // with nothing
  Type("Escape");
  WalkTo({6.1_lf, 8.1_lf});
  // South of here the way is shut until the fire is taken, so the push must explain itself and
  // leave the hero at 8 or above.
  Push({0, -1});
  EXPECT_TRUE(Label("dialogueTxt").find(Say(Texts::TakeFireFirst)) != std::string::npos) << "the shut way is explained";
  EXPECT_GE(game.Hero()->logicPosition.y, 8);
  TakeFire();
  Cast("1", 0.2f);
  EXPECT_TRUE(GuideView::Instance->holdObj->IsActive()) << "a tap is no hold";
  EXPECT_TRUE(GuideView::IsChosen(ElementType::Fire)) << "and casts nothing yet";
  BurnBlobs();
  WalkTo({8.1_lf, 5.7_lf});  // past the Earth
  Take({7.436_lf, 5.748_lf});
  Cast("2", 0.3f, {-1, 0});
  WalkTo({9.3_lf, 5.7_lf});
  Cast("12", 2, {1, 0});
  EXPECT_FALSE(MapManager::IsPath({48, 28}));
  SmotherMatches();
  // This walk is a check as well: WalkTo throws if the matches still block the way.
  WalkTo({10.5_lf, 5.7_lf});
  WalkTo({6.1_lf, 8.5_lf});  // all the way back

  Node* oldWick = SceneTree::FindNode("Guide");
  WalkTo({LFloat(oldWick->position.x) - 0.2_lf, LFloat(oldWick->position.y) - 0.35_lf});
  ASSERT_TRUE(GoalIs(Texts::LightTheFire)) << "whoever stands beside him has followed him";
  Cast("12", 1, {0, -1});
  // Recovery is stopped too, or the energy would grow again during the 10.5 seconds in which the
  // advice has to appear.
  ClientData::actorData->recoverMp = ClientData::actorData->currMp = 0;
  game.Wait(10.5f);
  EXPECT_TRUE(Dialogue::isShowing) << "he is told to wait for his energy";
  ClientData::actorData->recoverMp = 400;
  Listen();
  LightHearth();
  ASSERT_TRUE(GoalIs(Texts::TakeTheWater));

  Take({12.74_lf, 9.28_lf});
  EXPECT_FALSE(MapManager::IsPath({57, 40}));
  game.Wait(180);
  ASSERT_TRUE(GoalIs(Texts::CastThreeElements)) << "he reads the hints among the foes, and lives";
  // Sets the hero down directly, with no path needed.
  game.Hero()->SetPosition({10.7_lf, 8.7_lf});  // the corner farthest from the exit
  Cast("123", 0.3f, {0, -1});
  for (int i = 0; i < 20 && SceneTree::FindNode("door"); i++) game.Wait(1);
  game.Hero()->RemoveAllBuff(101);
  // Health is read after the buff is gone. It may rise during the five seconds, so the check asks
  // only that it has not dropped.
  uint32_t health = ClientData::actorData->currHp;
  game.Wait(5);
  EXPECT_GE(ClientData::actorData->currHp, health) << "those who were sent away strike no more";
  ExpectFirstLevel(game);
}

TEST_F(TutorialTest, TheFirstHintLiesOnTheStickOnEveryScreen) {
  Listen();
  for (Vec2 shape : {Vec2{1024, 768}, {1280, 800}, {1334, 750}, {2340, 1080}, {2560, 1080}}) {
    Screen::SetPixels(shape);
    // Gives the layout time to follow the new screen shape before the two places are compared.
    game.Wait(0.1f);
    ASSERT_TRUE(GuideView::Instance->move->IsActive());
    Vec3 stick = MainUI::Instance->moveJoystick->joystick->WorldPosition();
    EXPECT_LT(Length((GuideView::Instance->move->WorldPosition() - stick).XY()), 1) << shape.x << " x " << shape.y;
  }
}

TEST_F(TutorialTest, WhoLightsTheHearthEarlyIsNotShutOut) {
  TakeFire();
  BurnBlobs();
  Take({7.436_lf, 5.748_lf});
  SmotherMatches();
  // Goes straight from the matches to the hearth, without the walk back to the old wick that the
  // clumsy pupil makes.
  WalkTo({11.1_lf, 7.5_lf});
  Cast("12", 1.2f, {0, 1});
  ASSERT_TRUE(MapManager::IsPath({57, 40}));
  Take({12.74_lf, 9.28_lf});
  Cast("123", 0.3f);
  ExpectFirstLevel(game);
}

TEST_F(TutorialTest, DyingBeginsItAnew) {
  TakeFire();
  // Leaves an element chosen at the moment of death, so that there is something to be cleared
  // away.
  Type("1");
  game.Hero()->KillActor(nullptr);
  game.Wait(4);
  EXPECT_TRUE(ClientData::actorData->elements.IsEmpty());
  EXPECT_FALSE(GuideView::Instance->holdObj->IsActive());
  TakeFire();
  BurnBlobs();
}

TEST_F(TutorialTest, WhoQuitsInTheMiddleBeginsAgainWithNothing) {
  TakeFire();
  BurnBlobs();
  Take({7.436_lf, 5.748_lf});
  LocalData::SaveUserData();
  LocalData::SaveBattleData();

  // Static state outlives the saved game within one process, so it is reset by hand before the
  // data is loaded again.
  GameData::isGuide = false;  // as in a program that has just started
  LocalData::Init();
  MapManager::LoginEnter();
  game.Wait(3);
  EXPECT_TRUE(GoalIs(Texts::TakeTheFire));
  EXPECT_TRUE(ClientData::actorData->elements.IsEmpty());
  EXPECT_FALSE(MapManager::IsPath({30, 39}));
  TakeFire();
  BurnBlobs();
}

TEST_F(TutorialTest, EveryLineAndHintFitsItsBoxInEveryLanguage) {
  game.Wait(0.3f);
  auto expectFit = [](Text& label, const std::string& key) {
    label.text = LanguageManager::GetText(key);
    // Two units of overhang are allowed in each direction: a box 200 wide takes a text of 202.
    Vec2 size = label.Layout().size, room = label.node->Size();
    EXPECT_TRUE(!label.Layout().isCut && size.x <= room.x + 2 && size.y <= room.y + 2) << label.text;
  };
  Text& box = *SceneTree::Find<Dialogue>()->dialogueTxt->node->Get<Text>();
  auto hint = [](const char* name) -> Text& { return *GuideView::Instance->node->FindDeep(name)->Get<Text>(); };
  for (size_t language = 0; language <= size_t(Language::TAI); language++) {
    LanguageManager::SetLanguage(Language(language));
    for (const NpcVo& speaker : NpcCFG::items) expectFit(box, speaker.Bubble);
    for (int line : {1, 2, 5, 6, 9, 13, 18, 19, 20, 23, 26, 31, 35, 36}) expectFit(box, std::to_string(170000 + line));
    expectFit(box, Texts::TakeFireFirst);
    for (int key : {170042, 170045, 170046, 170048, 170049, 210523, 210524, 870057})
      expectFit(hint("select1Txt"), std::to_string(key));
    expectFit(hint("holdTxt"), Texts::Hold);
    for (int key : {170047, 170050, 170052}) expectFit(hint("dragTxt"), std::to_string(key));
    for (int key : {210174, 210175, 210176, 210177, 210178, 210180, 210181, 210182, 210183})
      expectFit(*LevelPassCondition::Instance()->desc, std::to_string(key));
  }
  LanguageManager::SetLanguage(Language::English);
}
