// How it feels to steer: the real interface under a thumb, the real clock, and the hero's view.
#include "engine/input.h"
#include "engine/prefab.h"
#include "engine/storage/resources.h"
#include "engine/ui/pointer.h"
#include "tests/actors/hero_in_room.h"
#include "ui/battle/main_ui.h"

namespace {
struct FeelTest : HeroInRoom {
  FeelTest() {
    Prefab::SetReader(ReadResource);
    player->view = Node::Create("hero");
    Node* screen = Node::Create("screen", SceneTree::Permanent());
    screen->space = Space::Interface;
    Prefab::Instantiate("Prefabs/GUI/MainUI", screen)->SetSize({1334, 750});
  }
  ~FeelTest() override { SceneTree::Clear(); }
  // One picture of a sixtieth of a second. Touches are handed out before the scene and the logic
  // run, so a touch can count in the picture it comes in.
  float Picture(const std::string& happens = "") {
    Time::Advance(1 / 60.0);
    Input::BeginFrame();
    InputScript(happens).Play(1);
    DispatchTouches();
    SceneTree::Update();
    GameLogic::UpdateLogic();
    return player->view->position.x;
  }
};
}  // namespace

TEST_F(FeelTest, TheHeroRunsAtTheFirstTouchInEqualSteps) {
  for (int wait = 0; wait < 4; wait++) {  // touches between any two logic frames
    // 10, 11, 12 and 13 pictures shift the touch against the logic frames.
    for (int i = 0; i < 10 + wait; i++) Picture();
    float stood = player->view->position.x;
    int pictures = 1;
    // Counts the picture of the touch as the first. The assertion ends the loop if he doesn't move
    // at all.
    for (float x = Picture("1 down 1 -260 -150"); x == stood; x = Picture()) ASSERT_LE(++pictures, 5);
    // The limit is 0.0827 seconds: four pictures (0.0667) pass, five (0.0833) fail.
    EXPECT_LE(pictures / 60.0, 2 * 0.033 + 1 / 60.0);
    float before = Picture(), step = Picture() - before;
    for (int i = 0; i < 30; i++) {
      float last = player->view->position.x;
      EXPECT_NEAR(Picture() - last, step, step * 0.02f);
    }
    Picture("1 up 1");
  }
}
