// Presses whatever can be pressed while runs go on, are lost and are given up.
#include <random>

#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "map/level/map_manager.h"
#include "tests/ui/menus/at_the_menus.h"

namespace {
// Plays at random but repeatably, and keeps the story of its presses so that a failure tells how
// it came about.
class PressesInARun : public AtTheMenus {
 protected:
  // Gives 0 to below - 1; below must not be 0, which is why PressAny leaves early when it finds no
  // button.
  int Draw(size_t below) { return int(chance() % below); }

  void BeginRun() {
    game.EnterHome();
    LocalData::SetDiamond(uint32_t(Draw(300)));
    MapManager::EnterRoguelike(false);
    game.Wait(2);
    story = "";
  }

  void PressAny() {
    std::vector<Node*> buttons;
    UIRoot::Instance->window->Visit([&](Node* node) {
      if ((node->Get<Button>() || node->Get<Toggle>()) && node->IsActive() && IsReachable(node))
        buttons.push_back(node);
    });
    if (buttons.empty()) return;
    Node* button = buttons[size_t(Draw(buttons.size()))];
    story += " " + button->GetInParents<BaseView>()->uiKey + "/" + button->name;
    // Taps the place and does not call the button, so whatever lies on top gets the touch.
    TapAt(game, button->WorldPosition().XY());
  }

  void DoAnything() {
    // Three of the twelve draws are the key, the fall and the wait; the other nine press
    // something. A fall is told in the story even if he is dead or the game paused, when it does
    // nothing.
    int what = Draw(12);
    if (what > 2) return PressAny();
    story += std::array{" back key", " fall", " wait"}[size_t(what)];
    if (what == 0) PressBackKey();
    else if (what == 2) game.Wait(float(Draw(4)));
    else if (!hero().isDead && !GameLogic::isPause) game.Hero()->Die();
  }

  // He fights on, is offered a revival or sees how the run went.
  void ExpectAWayOn() {
    SCOPED_TRACE(story);
    // The offer is open exactly while he is dead and the run not yet over.
    EXPECT_EQ(IsOpen(WindowKey::LevelResultView), hero().isDead && !GameData::isGameOver);
    EXPECT_TRUE(Windows::IsAnyOpen() || !(hero().isForbid || GameData::isGameOver));
    bool mustWait = false;
    for (const char* window : {WindowKey::SettingView, WindowKey::ItemBagView, WindowKey::PostcardView})
      mustWait |= IsOpen(window);
    EXPECT_EQ(GameLogic::isPause, mustWait);
  }

  // The fixed seed gives the same draws each time.
  std::mt19937 chance{4};
  std::string story;
};
}  // namespace

TEST_F(PressesInARun, AlwaysLeaveAWayOn) {
  int runs = 0;
  // Stops at the first failure, before later presses bury its story.
  for (int i = 0; i < 800 && !HasFailure(); i++) {
    if (MapManager::sceneType != SceneType::Level) BeginRun(), runs++;
    DoAnything();
    game.Wait(0.2f);
    if (MapManager::sceneType == SceneType::Level) ExpectAWayOn();
  }
  // Shows that runs also end, as a new one begins only outside a level.
  EXPECT_GT(runs, 5);
}
