/*
 * Checks how windows, dialogs, notices and labels behave together, on a UI tree built from short
 * prefab strings. Plain windows share one view class that appends its callbacks to a static log,
 * so a whole sequence is compared as one string. The fixture also makes a hero, and his isForbid
 * flag shows whether something holds him still. Tests open and close windows through the manager,
 * or press keys and tap as a player would, then read the log, the window count and that flag.
 */
#include "actors/body/actor_data.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/language_manager.h"
#include "tests/expect_error.h"
#include "tests/screen.h"
#include "ui/framework/window_manager.h"
#include "ui/widgets/notice_msg.h"
#include "ui/windows/make_sure_view.h"

namespace {
// Writes down what happens to it.
class LoggingView : public BaseView {
 public:
  // Static because the views are made from prefabs and the tests hold no pointer to them. It
  // doesn't say which window wrote an entry; the parameters have to tell them apart.
  static inline std::string log;
  void OnShown() override { log += " shown"; }
  void OnHidden() override { log += " hidden"; }
  // A dash stands for an opening without parameters. Otherwise the first one is read as a string,
  // so a test that opens such a window must put a string there.
  void SetParameters(const Parameters& args) override { log += args.Empty() ? " -" : " " + args.Get<std::string>(0); }
};
COMPONENT(LoggingView);

class WindowTest : public ScreenTest {
 protected:
  void SetUp() override {
    ScreenTest::SetUp();
    prefabs["Prefabs/GUI/UIRoot"] =
        "<node class='UIRoot ScreenRoot'><node name='scene'/><node name='window'/><node name='msg'/><node "
        "name='top'/></node>";
    for (const char* key : {"MainUI", "ShopView", "SettingView", "LevelResultView", "CDKeyView", "GameScoreView",
                            "TurnRewardView", "MultNetView"})
      prefabs[std::string("Prefabs/GUI/") + key] = "<node class='LoggingView'/>";
    prefabs["Prefabs/GUI/MakeSureView"] =
        "<node class='MakeSureView' sizeFitter='content' txtSizeFitter='desc'><text name='title'/>"
        "<scroll name='scrollRect' size='100 50'><node name='content' class='SizeFitter VerticalGroup'>"
        "<text name='desc' class='SizeFitter'/></node></scroll>"
        "<grid name='btnGrid' at='0 -100' width='100'><button name='cancelBtn' size='90' click='Close'><text "
        "name='cancelTxt'/></button>"
        "<button name='ok' size='90' click='Sure'><text name='okTxt'/></button></grid></node>";
    Prefab::Instantiate("Prefabs/GUI/UIRoot", SceneTree::Permanent());
    windows = WindowManager::Instance();
    // The log outlives a test, so what an earlier one wrote has to go before the first comparison.
    LoggingView::log.clear();
    hero = ::Make<ActorPlayer>(nullptr);
    hero->actorData = ::Make<ActorData>();
    // The hero gets a bare pointer into the fixture. pip is declared before hero, so it is
    // destroyed after the fixture's own reference to him.
    hero->actorData->cfgVo = &pip;
    ClientData::actorPlayer = hero;
    GameData::isMultPlayer = false;
  }
  void TearDown() override {
    ClientData::actorPlayer = nullptr;
    ScreenTest::TearDown();
  }
  // Press and release take a frame each, so that a second call is a new press and not a key still
  // held down.
  void Back() {
    Frame("1 key Escape down");
    Frame("1 key Escape up");
  }

  WindowManager* windows = nullptr;
  ActorVo pip;
  Ptr<ActorPlayer> hero;
};
}  // namespace

TEST_F(WindowTest, EveryOpeningShowsThenPassesParametersThenCallsBack) {
  auto opened = [](BaseView*) { LoggingView::log += " opened"; };
  windows->OpenWindow("ShopView", {"a"}, nullptr, opened);
  windows->OpenWindow("SettingView");
  windows->OpenWindow("ShopView", {"b"}, nullptr, opened);
  windows->CloseWindow("ShopView");
  windows->OpenWindow("ShopView", {"c"});
  // Shop logs " shown a opened" and settings " shown -". Opening the shop again while it is open
  // gives " b opened" without a second " shown". Closed and opened once more it gives " hidden
  // shown c", and no " opened", as that call passes no callback.
  EXPECT_EQ(LoggingView::log, " shown a opened shown - b opened hidden shown c");
  EXPECT_EQ(UIRoot::Instance->window->ChildCount(), 2);
  EXPECT_EQ(UIRoot::Instance->window->Child(1)->name, "node");
  EXPECT_TRUE(windows->HasWindow("ShopView"));
  EXPECT_EQ(windows->WindNum(), 2);
}

TEST_F(WindowTest, TheHeroStandsStillWhileAWindowHoldsHim) {
  // Errors are announced before the calls that raise them: one name has no prefab, the other has a
  // prefab without a view. Neither may raise the count or leave the hero held.
  ExpectError("NoSuchWindow");
  ExpectError("ItemView has no view");
  windows->OpenWindow("MainUI");
  EXPECT_TRUE(!hero->actorData->isForbid && windows->WindNum() == 0);
  windows->OpenWindow("SettingView");
  windows->OpenWindow("CDKeyView");
  windows->CloseWindow("SettingView");
  EXPECT_TRUE(!hero->actorData->isForbid && windows->WindNum() == 1);  // the other is in no table that holds him
  windows->OpenWindow("NoSuchWindow");
  EXPECT_TRUE(!hero->actorData->isForbid && windows->WindNum() == 1);
  prefabs["Prefabs/GUI/ItemView"] = "<node/>";  // no window at all
  windows->OpenWindow("ItemView");
  EXPECT_TRUE(!hero->actorData->isForbid && windows->WindNum() == 1);
  GameData::isMultPlayer = true;
  windows->OpenWindow("ShopView");
  EXPECT_FALSE(hero->actorData->isForbid);
  GameData::isMultPlayer = false;
  // The shop is already open from the multiplayer call, which didn't hold him. Opening it again
  // must look at the mode anew and hold him now.
  windows->OpenWindow("ShopView");
  EXPECT_TRUE(hero->actorData->isForbid);
  windows->CloseAllWindow();
  EXPECT_TRUE(!hero->actorData->isForbid && windows->WindNum() == 0 && !windows->HasWindow("MainUI"));
}

TEST_F(WindowTest, AWindowThatClosesLeavesTheHeroToTheSpellThatHoldsHim) {
  hero->SetForbid(true, false, this);
  windows->OpenWindow("SettingView");
  windows->CloseWindow("SettingView");
  EXPECT_TRUE(hero->actorData->isForbid);
  // Holds are kept apart by who asked for them. Settings take hold while the spell still has him,
  // then the spell lets go, and the shop comes and goes. He stays held until the settings close
  // too, so a single flag switched off by any closing window would fail here.
  windows->OpenWindow("SettingView");
  hero->SetForbid(false, false, this);
  windows->OpenWindow("ShopView");
  windows->CloseWindow("ShopView");
  EXPECT_TRUE(hero->actorData->isForbid);
  windows->CloseWindow("SettingView");
  EXPECT_FALSE(hero->actorData->isForbid);
}

TEST_F(WindowTest, MoveKeysCountFromTheHerosFirstMomentUntilHeIsCalledAwayOrAWindowOpens) {
  ClientData::actorData = hero->actorData;
  GameData::frameInfos.Clear();
  Node::Create("keys")->Add<PlayerControl>();
  Frame("1 key W down");
  PlayerControl::controlActor = hero;
  Frame();
  PlayerControl::LetGo();
  Frame();
  Frame("1 key D down");
  Frame("1 key D up");
  Frame("1 key W up");
  Frame("1 key W down");
  windows->OpenWindow("ShopView");
  Frame();
  Frame("1 key W up");
  std::string sent;
  for (const InputInfo& command : GameData::frameInfos.Entry(0).value.input_infos())
    sent += std::to_string(command.type()) + "," + std::to_string(command.values(0)) + " ";
  // The entries fall into three runs from 110,1 to 110,0. W, held since before there was a hero,
  // starts the first and LetGo ends it. D starts the second and its release ends it, though W is
  // still down. W pressed anew starts the third and the shop ends it. A key that stays down after
  // such an end starts nothing.
  EXPECT_EQ(sent, "110,1 111,0 110,0 110,1 111,80000 110,0 110,1 111,0 110,0 ");
  GameData::frameInfos.Clear();
  ClientData::actorData = nullptr;
  PlayerControl::controlActor = nullptr;
}

TEST_F(WindowTest, TheBackKeyClosesTheTopmostDialogAndOpensSettingsOverResults) {
  windows->OpenWindow("ShopView");
  windows->OpenWindow("SettingView");
  Back();
  EXPECT_TRUE(windows->HasWindow("ShopView") && !windows->HasWindow("SettingView"));
  Back();
  EXPECT_EQ(windows->WindNum(), 0);
  Back();
  windows->OpenWindow("SettingView");
  // The settings closed on this key a moment ago, when they were on top. Under a window that
  // ignores it they must stay, so the count remains two.
  windows->OpenWindow("CDKeyView");
  Back();
  EXPECT_EQ(windows->WindNum(), 2) << "one that it can't close covers the other";
  windows->CloseAllWindow();
  windows->OpenWindow("LevelResultView");
  Back();
  EXPECT_TRUE(windows->HasWindow("SettingView") && windows->HasWindow("LevelResultView"));
  Back();
  EXPECT_TRUE(hero->actorData->isForbid);  // the result still holds him
}

TEST_F(WindowTest, WindowsWaitForEachOtherWithTheirParameters) {
  windows->PushWindow("MultNetView");
  windows->PushWindow("GameScoreView", {"p1"});
  windows->PushWindow("TurnRewardView", {"p2"});
  // This name is already waiting with "p1". The second push must neither replace that parameter
  // nor come ahead of "p2".
  windows->PushWindow("GameScoreView", {"late"});
  EXPECT_EQ(windows->WindNum(), 1);
  // The first push opened its window at once and logged that, so the log is emptied to leave just
  // the handovers.
  LoggingView::log.clear();
  windows->CloseWindow("MultNetView");
  windows->CloseWindow("GameScoreView");
  EXPECT_EQ(LoggingView::log, " hidden shown p1 hidden shown p2");
  windows->PushWindow("GameScoreView", {"p3"});
  // Closing everything must empty the queue as well, or the closing of one window would bring up
  // the next and the count would not be zero.
  windows->CloseAllWindow();
  EXPECT_EQ(windows->WindNum(), 0);
  windows->OpenWindow("GameScoreView");  // taken out of the queue
  windows->CloseWindow("GameScoreView");
  EXPECT_EQ(windows->WindNum(), 0);
}

TEST_F(WindowTest, AnAnswerMayAskTheNextQuestion) {
  std::string told;
  MakeSureView::Open("t", "first", "ok", "no", true, [&] {
    // The dialog has to be closed before its answer is called. If it closed afterwards, it would
    // take the second question, opened here under the same name, down with it.
    told += windows->HasWindow("MakeSureView") ? "open" : "closed";
    MakeSureView::Open("t", "second", "ok", "", false);
  });
  Tap("50 -100");
  EXPECT_EQ(told, "closed");
  EXPECT_TRUE(windows->HasWindow("MakeSureView"));
  Time::Advance(0.5);  // he reads it
  Tap("0 -100");       // one button alone stands in the middle, and asks nothing more
  // Had the second dialog kept the first one's callback, this would read "closedclosed".
  EXPECT_EQ(told, "closed");
  EXPECT_FALSE(windows->HasWindow("MakeSureView"));
}

TEST_F(WindowTest, TheBackKeyAnswersNoWhereThatIsAnAnswer) {
  std::string told;
  // told is not cleared between the rounds. With a choice the key adds "no" and closes the dialog;
  // without one it must add nothing and leave the dialog open, so "no" is right both times.
  for (bool hasChoice : {true, false}) {
    MakeSureView::Open(
        "t", "?", "ok", "no", hasChoice, [&] { told += "yes"; }, [&] { told += "no"; });
    Back();
    EXPECT_EQ(told, "no");
    EXPECT_EQ(windows->HasWindow("MakeSureView"), !hasChoice);
  }
}

TEST_F(WindowTest, NoticesRiseOneAfterAnother) {
  prefabs["Prefabs/GUI/Notices"] =
      "<node name='n' class='NoticeMsg'><image name='noticeBg' active='0'/><text name='MsgTxt' active='0'/></node>";
  Node* notices = Prefab::Instantiate("Prefabs/GUI/Notices", UIRoot::Instance->msg);
  auto shown = [&] {
    std::string texts;
    // The letter sits behind 17 characters put before the message. substr throws if a text is
    // shorter than that.
    for (Node* label : notices->Children())
      if (label->IsActiveSelf()) texts += label->GetInChildren<Text>()->text.substr(17, 1);
    return texts;
  };
  Wait(1);
  // The first is up at once and the others follow within 0.35 s of each other. The three equal
  // ones in a row make one notice, so "c" is third and not fifth.
  for (const char* text : {"a", "b", "b", "b", "c"}) NoticeMsg::Show(text);
  EXPECT_EQ(shown(), "a");
  Wait(0.35f);
  EXPECT_EQ(shown(), "ab");
  Wait(0.35f);
  EXPECT_EQ(shown(), "abc");
  Wait(2);
  EXPECT_EQ(shown(), "");

  NoticeMsg::Show("fifteen letters and fifteen more");
  Wait(0.35f);
  // Each of these characters takes three bytes in UTF-8 and shown() picks a single byte, so the
  // checks below count notices and don't compare letters.
  NoticeMsg::Show("\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57\u5b57");
  Wait(2.1f);
  EXPECT_EQ(shown().size(), 2u) << "2.5 s to read either of them";
  Wait(0.4f);
  EXPECT_EQ(shown().size(), 1u);
  Wait(1);

  // The length buys reading time, so that "a" and "b" leave for want of room and not of age during
  // the six waits of 0.35 s.
  const std::string more = " is read for more than two seconds";
  for (const char* text : {"a", "b", "c", "d"}) NoticeMsg::Show(text + more), Wait(0.35f);
  NoticeMsg::Show("b" + more);
  EXPECT_EQ(shown(), "abcd") << "once, in its own place";
  for (const char* text : {"e", "f"}) NoticeMsg::Show(text + more), Wait(0.35f);
  EXPECT_EQ(shown(), "cdef") << "four at most";

  for (int i = 0; i < 10; i++)
    EventSystem::DispatchEvent(EventType::ShowMoneyMsg, Notice{std::to_string(i), ShowMsgColorType::Gold});
  EXPECT_EQ(UIRoot::Instance->scene->ChildCount(), 1);
  // Ten came in one go and one was up at first. About five after 0.4 s fits one more every 0.1 s.
  Wait(0.4f);
  EXPECT_NEAR(UIRoot::Instance->scene->ChildCount(), 5, 1);
}

TEST_F(WindowTest, AnotherLanguageChangesEveryLabelThatSaysAKey) {
  prefabs["Prefabs/GUI/ItemView"] =
      "<window class='BaseView'><text name='fixed' key='7'/><text name='set'/><text name='own' key='7'/></window>";
  NewLanguageCFG::items.Clear();
  NewLanguageCFG::items.Add({"7", "seven"});
  windows->OpenWindow("ItemView");
  Node* window = UIRoot::Instance->window->Child(0);
  auto label = [&](const char* name) { return window->Child(name)->Get<Text>(); };
  label("set")->ShowKey("7");
  // Text written directly takes the label away from its key, so the change of language must leave
  // this one alone.
  label("own")->text = "Zoë";
  Frame();
  EXPECT_EQ(label("fixed")->text + label("set")->text, "sevenseven");
  NewLanguageCFG::items.Clear();
  NewLanguageCFG::items.Add({"7", "sieben"});
  EventSystem::DispatchEvent(EventType::UpdateLanguage);
  // No frame runs after the event, so the labels are laid out by hand before their texts are read.
  for (const char* name : {"fixed", "set", "own"}) label(name)->Layout();
  EXPECT_EQ(label("fixed")->text + label("set")->text + label("own")->text, "siebensiebenZoë");
  NewLanguageCFG::items.Clear();
}
