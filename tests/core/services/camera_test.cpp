/*
 * Checks how the camera follows a target. Both tests drive it picture by picture through Frame,
 * which advances time and then runs the scene's update, the tweens and the late update in that
 * order, and they read the result from the camera's world x.
 */
#include "core/services/camera_manager.h"

#include "engine/animation/tween.h"
#include "engine/time.h"
#include "tests/core/simulation/battle_fixture.h"

namespace {
struct CameraTest : testing::Test {
  CameraManager* camera = CameraManager::Instance();
  Node* hero = Node::Create("hero", {4, 2, 0});

  ~CameraTest() override {
    SceneTree::Clear();
    Tween::Clear();
  }
  void Frame() {
    Time::Advance(1 / 60.0);
    SceneTree::Update();
    Tween::Update();
    SceneTree::LateUpdate();
  }
  float X() { return camera->trans->WorldPosition().x; }
};
}  // namespace

TEST_F(CameraTest, JumpsToAnActorOnceHeHasAViewThenGlides) {
  Ptr<BaseObject> actor = Make<BaseObject>(nullptr);
  camera->SetTarget(actor);
  Frame();
  EXPECT_EQ(X(), 0);
  actor->view = hero;
  Frame();
  EXPECT_EQ(X(), 4);
  hero->position.x = 5;
  Frame();
  // One picture closes a fifth of the gap: 4 + (5 - 4) * 0.2 = 4.2.
  EXPECT_NEAR(X(), 4.2f, 1e-4);
  actor->view->Destroy();
  Frame();
  EXPECT_NEAR(X(), 4.2f, 1e-4);
  actor->Kill();
}

TEST_F(CameraTest, AShakeHoldsItThenLetsItGoOn) {
  camera->SetTarget(hero, true);
  bool done = false;
  camera->Shake(0.1f, 0.5f, 15, [&] { done = true; });
  // Begins while the first shake still runs, yet the first one's callback must still be called.
  camera->Shake(0.05f, 0.5f, 15, nullptr);
  hero->position.x = 5;
  for (int i = 0; i < 2; ++i) Frame();
  EXPECT_EQ(X(), 4);
  for (int i = 0; i < 6; ++i) Frame();
  EXPECT_TRUE(done);
  EXPECT_GT(X(), 4);
  EXPECT_NEAR(Length(camera->mainCamera->node->position.XY()), 0, 1e-5);
}
