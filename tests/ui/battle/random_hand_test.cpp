// A hand that does anything at all with the sticks, the buttons and the keys while things happen to the hero. Once it
// has let go of everything, so has the game.
#include <random>

#include "actors/body/scene_event_type.h"
#include "actors/run/drop_util.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/game_data.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/main_ui.h"
#include "ui/world/player_head_bar.h"

namespace {
// Draw is the one source of chance and the generator starts from a fixed seed, so a failure comes
// back with the same steps. The sets hold what is down at the moment: they keep the script
// sensible and tell LetGo what to release.
class RandomHand : public testing::Test {
 protected:
  // Gives 0 to below - 1. A zero would divide by zero.
  int Draw(size_t below) { return int(chance() % below); }
  ActorData& Record() { return *game.Hero()->actorData; }

  void Do(const std::string& what) {
    story += " | " + what;
    game.Picture("1 " + what);
  }

  std::string AnyPlace() {
    MainUI& screen = *MainUI::Instance;
    Node* controls[] = {screen.moveJoystick->joystick, screen.attackJoystick->node, screen.skillItems[0]->node,
                        screen.skillItems[1]->node,    screen.skillItems[2]->node,  screen.dialogBtn,
                        screen.carryItemObj->node};
    Vec2 place = controls[Draw(std::size(controls))]->WorldPosition().XY();
    // One touch in five ignores the controls and lands anywhere from -650 to 649 across and -370
    // to 369 up.
    if (Draw(5) == 0) place = {float(Draw(1300) - 650), float(Draw(740) - 370)};
    // Shifts each axis by -40 to 39, so that edges and gaps are hit too: 570 with a draw of 55
    // becomes 585.
    return std::to_string(int(place.x) + Draw(80) - 40) + " " + std::to_string(int(place.y) + Draw(80) - 40);
  }

  void MoveFinger() {
    std::string finger = std::to_string(1 + Draw(2));
    // A finger that is up can only go down. One that is down moves or lifts with equal odds.
    if (!fingers.contains(finger)) Do("down " + finger + " " + AnyPlace()), fingers.insert(finger);
    else if (Draw(2)) Do("move " + finger + " " + AnyPlace());
    else Do("up " + finger), fingers.erase(finger);
  }

  void StrikeKey() {
    const char* all[] = {"W", "A", "S", "D", "E", "Q", "1", "2", "3"};
    std::string key = all[Draw(std::size(all))];
    // The erase is test and release in one: it returns 1 if the key was held, and 0 if it has to
    // go down now.
    if (keys.erase(key)) Do("key " + key + " up");
    else Do("key " + key + " down"), keys.insert(key);
  }

  // What others do to him, and what he finds.
  void LetSomethingHappen() {
    // Drawn out here and copied into the lambda, so the story names the event before it happens.
    int what = Draw(6);
    story += " | event " + std::to_string(what);
    ActionManager::Instance().DelayDo(0.01_lf, [this, what] { Happen(what); });  // in a logic frame, as in play
    game.Run(1);
  }
  void Happen(int what) {
    ActorPlayer& hero = *game.Hero();
    // The first three events toggle: the same number again lifts what it set. The fixture is the
    // holder, so LetGo can end them all with FreeFrom(this).
    if (what == 0) hero.SetFrozen(!Record().isFrozen.IsHeldBy(this), this);
    if (what == 1) hero.SetDizzy(!Record().isDizzy.IsHeldBy(this), this);
    if (what == 2) hero.SetForbid(!Record().isForbid.IsHeldBy(this), false, this);
    if (what == 3) EventSystem::DispatchEvent(EventType::UpdateElement);  // a friend has bought one
    if (what == 4) DropUtil::CreateDropItem(20001 + uint32_t(Draw(5)), 1, hero.logicPosition, game.CurrentRoom());
    if (what == 5) EventSystem::DispatchEvent(EventType::SwitchSkillBtn, Draw(2) == 0 ? Value(OtherSkill{3}) : Value());
  }

  // He has hit the button of the settings.
  void CloseWindow() {
    Do("key Escape down");
    Do("key Escape up");
  }

  // The sets are cleared after the loops, as erasing inside would break the iteration. The event
  // without a value withdraws a skill offered by event 5, and the wait lets what is still running
  // end before ExpectRest looks.
  void LetGo() {
    for (const std::string& finger : fingers) Do("up " + finger);
    for (const std::string& key : keys) Do("key " + key + " up");
    fingers.clear();
    keys.clear();
    game.Hero()->FreeFrom(this);
    EventSystem::DispatchEvent(EventType::SwitchSkillBtn);
    game.Wait(4);
  }

  void ExpectRest() {
    SCOPED_TRACE(story);
    MainUI& screen = *MainUI::Instance;
    EXPECT_FALSE(Record().moveState || Record().attackState || game.Hero()->skillBase);
    EXPECT_FALSE(Record().isForbid || Record().isFrozen || Record().isDizzy || Record().isStay);
    for (Joystick* stick : {screen.moveJoystick.Get(), screen.attackJoystick.Get()}) {
      EXPECT_FALSE(stick->touchPresent || stick->pressDown->IsActiveSelf());
      EXPECT_EQ(stick->joystickPoint->position, Vec3());
    }
    // The cast is to a reference, so another kind of bar throws instead of giving null.
    EXPECT_FALSE(dynamic_cast<PlayerHeadBar&>(*game.Hero()->headBar).power->node->IsActiveSelf()) << "the charge";
    // Drops fall at his feet, so he may rightly end beside one. Then the pickup button has the
    // place of the attack stick, and a flask may still offer its exchange.
    bool standsAtSomething = Record().sceneEventType != SceneEventType::None;
    EXPECT_EQ(screen.attackJoystick->node->IsActive(), !standsAtSomething);
    EXPECT_EQ(screen.pickupBtn->IsActive(), standsAtSomething);
    for (MainUISkillItem* flask : screen.skillItems) {
      EXPECT_EQ(flask->elementPress->node->IsActiveSelf(), ClientData::elements.Contains(flask->element));
      EXPECT_FALSE(flask->elementCd->node->IsActiveSelf());
      EXPECT_TRUE(standsAtSomething || !flask->replaceObj->IsActiveSelf()) << "nobody asks any more";
    }
  }

  RealGame game{Views::Unseen};
  std::mt19937 chance{3};
  std::set<std::string> fingers, keys;
  std::string story;
};
}  // namespace

TEST_F(RandomHand, LeavesNothingHeldOrShown) {
  // Stops at the first failed round, since the next would begin with what that one left behind.
  for (int round = 0; round < 60 && !HasFailure(); round++) {
    if (round % 10 == 0) {
      game.EnterRoom("Test", uint32_t(round));
      Record().elements = {1, 2, 3};
      // Held by the game and not by the fixture, so FreeFrom(this) in LetGo isn't aimed at it.
      Record().isImmune.Set(true, &game);  // he falls into no hole
      EventSystem::DispatchEvent(EventType::UpdateElement);
    }
    story.clear();
    for (int i = 0; i < 60; i++) {
      if (Windows::IsAnyOpen()) CloseWindow();
      // Of ten draws five go to a finger, three to a key, one to an event and one to a pause of 0
      // to 0.9 seconds.
      int what = Draw(10);
      if (what < 5) MoveFinger();
      else if (what < 8) StrikeKey();
      else if (what < 9) LetSomethingHappen();
      else game.Wait(float(Draw(10)) / 10);
      Record().currHp = Record().maxHp;
      Record().currMp = Record().maxMp;
    }
    LetGo();
    // Lifting a finger in LetGo can itself press the settings button.
    if (Windows::IsAnyOpen()) CloseWindow();
    ExpectRest();
  }
}
