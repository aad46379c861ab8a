/*
 * Plays the battle interface in a running game, by keys and by fingers, and checks both what is
 * shown and what the hero's record says afterwards. Tests start in a room whose foes have been
 * killed, and those about items first put a drop down and stand the hero on it. Much depends on
 * timing: presses that come too early, buttons that change places under a thumb, and lines or
 * banners that go on by themselves. Waits are therefore part of what is tested and can't be
 * shortened freely.
 */
#include "ui/battle/main_ui.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"

#include <gtest/gtest.h>

#include "actors/body/battle_util.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/simulation/game_data.h"
#include "map/drops/drops.h"
#include "map/level/map_manager.h"
#include "skills/skill_base.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/dialogue.h"
#include "ui/world/head_bar.h"
#include "ui/world/head_guide.h"
#include "ui/world/straight_arrow_guidance.h"

namespace {
class BattleUI : public testing::Test {
 protected:
  // The foes are killed and given three seconds to go, so none of them disturbs the cooldowns,
  // aims and buttons of a test.
  void SetUp() override {
    game.EnterRoom();
    game.Run(2);
    BattleUtil::KillRoomMonster(game.CurrentRoom());
    game.Wait(3);
  }
  ActorData& Record() { return *game.Hero()->actorData; }
  // The second argument passes over that many shown nodes of the same name: 1 taps the second one.
  void Tap(const char* name, int skipped = 0) {
    TapOn(game, name, skipped);
    game.Run(2);
  }
  void Press(const std::string& key) {
    game.Picture("1 key " + key + " down");
    game.Picture("1 key " + key + " up");
    game.Run(2);
  }
  // Leaves the hero standing on a new drop, which is what brings up the pickup button.
  void StandAt(uint32_t itemId, uint32_t count = 1) {
    DropUtil::CreateDropItem(itemId, count, game.Hero()->logicPosition, game.CurrentRoom());
    // Taken right after the drop was made, while it is surely the last object; during the wait
    // others might join the list.
    Ptr<BaseObject> drop = GameData::baseObjects.Last();
    game.Wait(2);
    game.Hero()->SetPosition(drop->logicPosition);
    game.Run(2);
  }
  // A text that isn't shown reads as empty, so a comparison fails instead of following a null
  // pointer.
  static std::string Said(const char* name) { return ShownNode(name) ? ShownNode(name)->Get<Text>()->text : ""; }

  RealGame game{Views::Unseen};
};
}  // namespace

TEST_F(BattleUI, AnElementIsTakenAndAFourthOneTakesThePlaceOfAnother) {
  StandAt(20003);
  // The pickup button and the attack stick exclude each other.
  EXPECT_FALSE(ShownNode("attackJoystick"));
  // With a free place left there is one tip, for the new element alone. With three elements there
  // are tips up to index 2, one for each that could be given up.
  EXPECT_TRUE(ShownNode("elementTipItems0") && !ShownNode("elementTipItems1"));
  EXPECT_EQ(ShownNode("elementTipItems0")->FindDeep("skillName")->Get<Text>()->text, "Kiln Pot");
  Press("E");
  EXPECT_EQ(Record().elements, (List<uint32_t>{1, 2, 3}));
  EXPECT_TRUE(ShownNode("attackJoystick") && !ShownNode("msg1") && !ShownNode("interactPickEffect"));

  StandAt(20005);
  EXPECT_TRUE(ShownNode("elementTipItems2"));
  Tap("pickupBtn");
  EXPECT_TRUE(ShownNode("replaceObj"));
  // Gives up the second flask: the 2 in {1, 2, 3} becomes 5 and the order stays.
  Tap("elementNormal", 1);
  EXPECT_EQ(Record().elements, (List<uint32_t>{1, 5, 3}));
  EXPECT_FALSE(ShownNode("replaceObj"));
}

TEST_F(BattleUI, ClicksLeaveAWalkToTheKeysThatAreHeld) {
  game.Picture("1 key D down");
  TapAt(game, {-200, 100});
  game.Run(3);
  EXPECT_TRUE(Record().moveState && Record().moveDirect.x > 0 && Record().moveDirect.y == 0);
  // The stick is taken before D is let go, so there is no moment without a reason to walk.
  game.Picture("1 down 1 -400 -100");
  game.Picture("1 key D up");
  game.Run(3);
  EXPECT_TRUE(Record().moveState) << "the stick is held";
  game.Picture("1 up 1");
  game.Run(2);
  EXPECT_FALSE(Record().moveState);
}

TEST_F(BattleUI, AThumbBesideTheMiddleOfTheRestingStickSendsHimNowhere) {
  for (Vec2 screen : {Screen::smallest, Vec2{1800, 750}}) {
    Screen::SetPixels(screen);
    game.Run(2);
    // The parent's place is used because the stick itself may move with a thumb.
    Vec2 stick = MainUI::Instance->moveJoystick->joystick->Parent()->WorldPosition().XY();  // where it rests
    // Coming down 90 units off the middle is not yet a pull, whichever side it is on and however
    // wide the screen.
    for (Vec2 beside : {Vec2{-90, 0}, Vec2{90, 0}, Vec2{0, -90}, Vec2{0, 90}}) {
      game.Picture("1 down 1 " + std::to_string(stick.x + beside.x) + " " + std::to_string(stick.y + beside.y));
      game.Run(3);
      EXPECT_EQ(Record().moveDirect, LVector2::zero) << screen.x << ": " << beside.x << " " << beside.y;
      game.Picture("1 up 1");
    }
  }
}

TEST_F(BattleUI, AThumbThatPullsOnMovesHimOnWhateverComesBetween) {
  // Lets three pictures pass before it reads the record, so each call looks at the present state.
  auto runsDown = [this] { return game.Run(3), Record().moveState && Record().moveDirect.y < 0; };
  game.Picture("1 down 1 -290 -150");
  game.Picture("0 down 1 -290 -150\n1 move 1 -290 -260");
  EXPECT_TRUE(runsDown());
  // From here on no touch is sent: the thumb pulled down once and stays. Neither a box that
  // appears under it nor a window that opens and closes may end the walk.
  EventSystem::DispatchEvent(EventType::ShowDialogue, DialogueLine{.text = "Under his thumb.", .box = "UI_DialogBg"});
  game.Wait(0.3f);
  EXPECT_TRUE(ShownNode("dialogueTxt") && runsDown());
  Windows::Open(WindowKey::SettingView);
  game.Wait(0.5f);
  Windows::Close(WindowKey::SettingView);
  game.Wait(0.5f);
  EXPECT_TRUE(runsDown());
}

TEST_F(BattleUI, APressThatComesTooEarlyIsMadeAsSoonAsHeCan) {
  // The handler is a plain function without captures, so its counter has to be static, and it is
  // set to 0 before use.
  static int toasts;
  EventHandler count(+[](const EventData&) { toasts++; });
  EventSystem::AddEvent(EventType::ShowMsg, count);
  toasts = 0;
  Press("1");
  // Tells whether a cast was under way just before the finger was lifted, which separates a press
  // that was kept waiting from one that was refused.
  auto cast = [&](float held) {
    game.Picture("1 down 1 420 -300");  // beside the stick is near enough
    game.Wait(held);
    bool casts = bool(game.Hero()->skillBase);
    game.Picture("1 up 1");
    game.Run(2);
    return casts;
  };
  EXPECT_TRUE(cast(0.1f));
  // The second press is let go after 0.1 seconds, before he can cast again, and is lost with a
  // message. The third is also early but held for 0.7 seconds, so it casts once he is ready.
  EXPECT_FALSE(cast(0.1f));
  EXPECT_EQ(toasts, 1) << "he is told why";
  EXPECT_TRUE(cast(0.7f));
  game.Wait(1);
  // While he is frozen the press is kept and so is the pull of 70 units upwards. The cast that
  // follows has to use the later aim and must not bring a second message.
  game.Hero()->SetFrozen(true, this);
  game.Picture("1 down 1 420 -300");
  game.Picture("0 down 1 420 -300\n1 move 1 420 -230");
  game.Wait(0.2f);
  game.Hero()->SetFrozen(false, this);
  game.Run(3);
  ASSERT_TRUE(game.Hero()->skillBase);
  EXPECT_EQ(game.Hero()->skillBase->endDirect.Normalized(), LVector2::up) << "he has aimed meanwhile";
  EXPECT_EQ(toasts, 1);
  EventSystem::RemoveEvent(EventType::ShowMsg, count);
}

TEST_F(BattleUI, ASecondFingerLeavesTheStickToTheFirst) {
  Press("1");
  game.Picture("1 down 1 420 -300");
  game.Run(3);
  ASSERT_TRUE(game.Hero()->skillBase);
  // Pressing and lifting the second finger must neither end the cast nor turn it. Only the first
  // finger, lifted at the end, does that.
  game.Picture("1 down 2 560 -330");
  game.Run(3);
  game.Picture("1 up 2");
  game.Picture("0 down 1 420 -300\n1 move 1 420 -230");
  game.Run(3);
  ASSERT_TRUE(game.Hero()->skillBase) << "his cast goes on";
  EXPECT_EQ(game.Hero()->skillBase->endDirect.Normalized(), LVector2::up) << "and his thumb aims it";
  game.Picture("1 up 1");
  game.Run(3);
  EXPECT_FALSE(game.Hero()->skillBase);
}

// Taking 208 lays 204 down as the newest object. If he comes upon it within moments, the next
// press must not swap them back; 0.2 seconds later the same press does.
TEST_F(BattleUI, ASecondPressRightAfterAnExchangeLeavesHimWhatHeChose) {
  StandAt(204);
  Press("E");
  StandAt(208);
  Press("E");
  ASSERT_EQ(Record().itemId, 208u);
  game.Wait(0.33f);
  game.Hero()->SetPosition(GameData::baseObjects.Last()->logicPosition);  // where the old one has come to lie
  game.Run(1);
  Press("E");
  EXPECT_EQ(Record().itemId, 208u);
  game.Wait(0.2f);
  Press("E");
  EXPECT_EQ(Record().itemId, 204u) << "now he has seen what he does";
}

TEST_F(BattleUI, ButtonsStayTrueWhenTheScreenIsRefreshed) {
  Press("1");
  // The refresh redraws the flasks, and the one he had pressed must still be pressed.
  EventSystem::DispatchEvent(EventType::UpdateElement);  // a friend has taken one
  game.Picture();
  EXPECT_TRUE(ShownNode("elementPress"));

  StandAt(208);
  // A window that is opened anew has missed the earlier events, so it has to find out by itself
  // that he stands on a drop.
  Windows::Close(WindowKey::MainUI);
  Windows::Open(WindowKey::MainUI);
  EXPECT_TRUE(ShownNode("pickupBtn") && !ShownNode("attackJoystick"));
  // With another body's skill in place, stepping off the drop takes the pickup button away but
  // brings no attack stick. The same event without contents gives him his own back.
  EventSystem::DispatchEvent(EventType::SwitchSkillBtn, OtherSkill{3});
  game.Hero()->SetPosition(game.Hero()->logicPosition + LVector2(1, 0));
  game.Run(2);
  EXPECT_FALSE(ShownNode("pickupBtn") || ShownNode("attackJoystick")) << "this body can't attack";
  EventSystem::DispatchEvent(EventType::SwitchSkillBtn);
  EXPECT_TRUE(ShownNode("attackJoystick"));
}

TEST_F(BattleUI, APressIsForWhatItsPlayerHasSeen) {
  // With something already in his hands, a wrong press shows at once: the item in the record would
  // change.
  Record().itemId = 203, Record().itemNum = 1;  // he would lay it down
  StandAt(208);
  // StandAt moves the hero, so both places are noted for going back and forth between them later.
  const LVector2 first = game.Hero()->logicPosition;
  StandAt(201);
  const LVector2 second = game.Hero()->logicPosition;
  game.Hero()->SetPosition(first);
  game.Wait(0.5f);
  game.Hero()->SetPosition(second);
  // He has been at the second drop for only a tenth of a second, too short to have noticed the
  // change, so the press does nothing.
  game.Wait(0.1f);
  Press("E");
  EXPECT_EQ(Record().itemId, 203u) << "that was for the first";
  // Chooses an element, without which the attack stick below would have nothing to cast.
  Press("1");
  game.Wait(0.2f);

  // Off the drop, the attack stick takes the pickup button's place. A quick tap there was still
  // meant for the old button and is dropped, but a thumb that stays for 0.3 seconds casts.
  game.Hero()->SetPosition(game.Hero()->logicPosition + LVector2(1, 0));
  game.Run(1);
  const Vec2 stick = ShownNode("attackJoystick")->WorldPosition().XY();
  TapAt(game, stick);
  game.Run(2);
  EXPECT_FALSE(game.Hero()->skillBase) << "the button was there just now";
  game.Picture("1 down 1 " + std::to_string(stick.x) + " " + std::to_string(stick.y));
  game.Wait(0.3f);
  EXPECT_TRUE(game.Hero()->skillBase) << "this thumb stays";
  game.Picture("1 up 1");
  game.Wait(1);
  game.Hero()->SetPosition(second);
  game.Wait(0.3f);
  game.Hero()->SetPosition(second + LVector2(1, 0));
  game.Run(1);
  // The same change again, now with a pull of 70 units during the time in which the press isn't
  // yet accepted. The pull has to count when the cast begins.
  game.Picture("1 down 1 " + std::to_string(stick.x) + " " + std::to_string(stick.y));
  game.Picture("0 down 1 0 0\n1 move 1 " + std::to_string(stick.x) + " " + std::to_string(stick.y + 70));
  game.Wait(0.3f);
  ASSERT_TRUE(game.Hero()->skillBase);
  EXPECT_EQ(game.Hero()->skillBase->endDirect.Normalized(), LVector2::up) << "and has aimed meanwhile";
  game.Picture("1 up 1");
  game.Hero()->SetPosition(second);
  game.Wait(0.5f);
  Press("E");
  EXPECT_EQ(Record().itemId, 201u);
}

TEST_F(BattleUI, TheCarriedItemCountsDownAndRestsInABorrowedBody) {
  StandAt(208, 3);
  Tap("pickupBtn");
  MainCarryItem& button = *MainUI::Instance->carryItemObj;
  // In a borrowed body the carried item is out of use: Q must leave the count at 3.
  EventSystem::DispatchEvent(EventType::SwitchSkillBtn, OtherSkill{0});
  Press("Q");
  EXPECT_EQ(Record().itemNum, 3u);
  EventSystem::DispatchEvent(EventType::SwitchSkillBtn);
  Press("Q");
  EXPECT_EQ(button.itemCount->text, "<color=#FFE404>2</color>/<color=#ac928c>3</color>");
  game.Wait(4);
  // Half of the cooldown is left after four seconds, so it lasts about eight. The further 4.1
  // seconds go just past its end, and the tap then takes the count from 2 to 1.
  EXPECT_NEAR(button.carryItemCd->fillAmount, 0.5f, 0.03f);
  game.Wait(4.1f);
  Tap("carryItemObj");
  EXPECT_EQ(Record().itemNum, 1u);
}

TEST_F(BattleUI, ThreeSyrupsOfAKindAreAllThatARunAllows) {
  // Adding three makes five, so there were two before. Five is more than a run allows, so it is
  // the limit that stops the fourth try and not an empty stock.
  ClientDataUtil::AddItmeNum(11, 3);
  Tap("hpItemGameObj");
  EXPECT_EQ(ClientDataUtil::GetItemNum(11), 5u) << "none is wasted on full health";
  Record().currHp = 100;
  Record().isDead = true;
  Tap("hpItemGameObj");
  Record().isDead = false;
  EXPECT_EQ(ClientDataUtil::GetItemNum(11), 5u) << "or in a fall";
  for (int i = 0; i < 4; i++) {
    Record().currHp = 100;
    Vec2 place = ShownNode("hpItemGameObj")->WorldPosition().XY();
    std::string at = " " + std::to_string(place.x) + " " + std::to_string(place.y);
    // Three fingers come down on the button in one picture and may use up only one syrup.
    game.Picture("1 down 1" + at + "\n1 down 2" + at + "\n1 down 3" + at);
    game.Picture("1 up 1\n1 up 2");
    game.Picture("1 up 3");
    game.Run(2);
    // Each of the first three tries heals 300, from 100 to 400, and the fourth does nothing. That
    // leaves 5 - 3 = 2.
    EXPECT_EQ(Record().currHp, i < 3 ? 400u : 100u);
    // Waits out the pause between two syrups, or a later try would fail for that reason and not
    // because of the limit.
    game.Wait(10.1f);
  }
  EXPECT_EQ(ClientDataUtil::GetItemNum(11), 2u);
}

TEST_F(BattleUI, LinesOfSpeechWaitForEachOther) {
  auto say = [](const Value& line) { EventSystem::DispatchEvent(EventType::ShowDialogue, line); };
  say(DialogueLine{"one", "3a2b2a", "Npc2009", "UI_DialogBg"});
  // The 2 at the end lets this line go on by itself after two seconds. The first has no such time
  // and stays until it is tapped, as the three seconds of waiting show.
  say(DialogueLine{"two", "3a2b2a", "", "UI_DialogBg", 2});
  say(DialogueLine{"three", "3a2b2a", "", "UI_DialogBg"});
  game.Wait(3);
  EXPECT_EQ(Said("dialogueTxt"), "<color=#3a2b2a>one</color>");
  Tap("dialogueTxt");
  EXPECT_EQ(Said("dialogueTxt"), "<color=#3a2b2a>two</color>");
  game.Wait(2);
  EXPECT_EQ(Said("dialogueTxt"), "<color=#3a2b2a>three</color>");
  say(DialogueLine{"four", "3a2b2a", "", "UI_DialogBg"});
  // An empty value ends the speech altogether: the line on show goes, and so does the one still
  // waiting.
  say({});
  EXPECT_FALSE(Dialogue::isShowing || ShownNode("dialogueTxt"));
  say(DialogueLine{"five", "3a2b2a", "", "UI_DialogBg"});
  Windows::Open(WindowKey::LanguageView);
  game.Wait(0.3f);
  Tap("languageBtns", 3);
  // Goes back to English, so that the tests that follow find the texts they expect.
  LanguageManager::SetLanguage(Language::English);
  EXPECT_FALSE(Dialogue::isShowing) << "it was said in the old language";
}

TEST_F(BattleUI, ABossesBannerHoldsNobodyAndLeavesHisBars) {
  // The bars at the top belong to the boss scene. They are held back while the banner is up: not
  // there after two seconds, there after three, and with no second boss no second bar.
  MapManager::sceneType = SceneType::Boss;
  Windows::OpenView(WindowKey::WorldBossAppear, {"1", "Old Grubmaw"});
  game.Wait(2);
  EXPECT_FALSE(Record().isForbid || ShownNode("bossHp"));
  game.Wait(1);
  EXPECT_TRUE(ShownNode("bossHp") && ShownNode("bossShield") && !ShownNode("boss2Hp"));
}

TEST_F(BattleUI, ABossWhoHasNoBarAtTheTopBearsOneHimself) {
  constexpr uint32_t youngGrubmaw = 1910, stillEcho = 99110;
  for (SceneType scene : {SceneType::Level, SceneType::Boss})
    for (uint32_t id : {youngGrubmaw, stillEcho}) {
      SCOPED_TRACE(id);
      MapManager::sceneType = scene;
      Ptr<ActorBase> boss = game.Spawn(id, game.Hero()->logicPosition + LVector2(1, 0));
      auto& bar = dynamic_cast<HeadBar&>(*boss->headBar);
      // Only one of the two places shows his health: the bar over his head in an ordinary level,
      // the one at the top in a boss scene.
      EXPECT_EQ(bar.hpBar->node->IsActiveSelf(), scene == SceneType::Level);
      // Immunity is cleared first, or the loss of 10 might not get through and the bars would have
      // nothing to react to.
      boss->actorData->isImmune.Clear();
      boss->ReduceHpValue(nullptr, 10);
      EXPECT_EQ(bar.hpBar->node->IsActiveSelf(), scene == SceneType::Level);
      EXPECT_EQ(bool(ShownNode("bossHp")), scene == SceneType::Boss);
      // A shield is shown over his head in both scenes, and a fresh one fills its bar.
      boss->SetShield(50);
      EXPECT_EQ(bar.shieldBar->image->fillAmount, 1);
    }
}

TEST_F(BattleUI, ArrowsShowTheWay) {
  Node* walker = Node::Create("walker");
  Handle<StraightArrowGuidance> trail = walker->Add<StraightArrowGuidance>();
  trail->SetTargetPos({1, 0});
  game.Picture();
  EXPECT_EQ(walker->ChildCount(), 3);
  // Turning the walker mirrors his children. The arrow's tip, one unit up in its own frame, must
  // still lie to the right of its middle in the world.
  walker->euler.y = 180;  // he faces left
  game.Picture();
  Node& arrow = *walker->Children()[0];
  EXPECT_GT((walker->Place() * arrow.Place()).Apply({0, 1}).x, arrow.WorldPosition().x + 0.1f) << "its tip";
  // With 0.15 left to the goal at x 1 the trail removes itself and its arrows. The handle then
  // reads as empty, which is how the test sees it.
  walker->position.x = 0.85f;
  game.Picture();
  EXPECT_FALSE(trail || walker->ChildCount() > 0);

  HeadGuide edge;
  // One node serves as both guide and arrow, so place and turn can be read from the same object.
  edge.guide = edge.arrow = walker;
  edge.PointAt({2000, 40}, {0, 40});
  // The guide stops 50 units inside the edge: on a screen 1334 wide that is 667 - 50 = 617. The
  // arrow points up when unturned, so -90 degrees is to the right.
  EXPECT_EQ(walker->position.XY(), (Vec2{Screen::Size().x / 2 - 50, 40}));
  EXPECT_NEAR(walker->euler.z, -90, 0.01f);
  edge.PointAt({10, 2000}, {});
  // On a screen 750 high the guide has to stay below 375 - 65 - 38 = 272.
  EXPECT_LT(walker->position.y, Screen::Size().y / 2 - 65 - 38) << "the task hangs above it";
  // A target only 20 units beyond the edge gets no guide at all, unlike the distant ones above.
  edge.PointAt({-Screen::Size().x / 2 - 20, 0}, {});
  EXPECT_FALSE(walker->IsActive());
}
