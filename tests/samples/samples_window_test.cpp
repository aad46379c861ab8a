// The sample scene with figures, played with two thumbs.
#include <SDL.h>

#include "engine/animation/animator.h"
#include "engine/app.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/screen.h"
#include "engine/storage/resources.h"
#include "tests/screen.h"

// Plays four seconds of recorded touches and notes whether each thing has happened at least once,
// since the end state alone wouldn't tell.
TEST(Samples, TheHeroRunsAndStrikesAtOnceAndTheMonsterAnswers) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  ASSERT_TRUE(OpenWindow("test", 1334, 750));
  Screen::SetPixels(WindowPixels());
  // The figures scene comes from the samples, all else from the assets.
  Prefab::SetReader([](const std::string& path) {
    return ReadFile(path == "Scenes/figures" ? "tests/samples/figures.xml" : "assets/" + path + ".xml");
  });
  SceneTree::Load("figures", nullptr);
  // A figure flashes only briefly after a hit, so this must be asked in every picture.
  auto struck = [](const char* name) { return SceneTree::FindNode(name)->GetInChildren<Figure>()->flash > 0; };
  InputScript thumbs(ReadFile("tests/samples/figures.txt").value());
  float start = SceneTree::FindNode("hero")->position.x, farthest = start;
  bool heroStruck = false, monsterStruck = false, mirrored = false;
  for (int picture = 1; picture <= 240; ++picture) {
    Input::BeginFrame();
    thumbs.Play(picture);
    RunFrame(1 / 60.0);
    Node* hero = SceneTree::FindNode("hero");
    farthest = std::max(farthest, hero->position.x);
    // Facing left is a turn of 180 degrees that is approached gradually, so anything above 170
    // counts as turned.
    mirrored |= hero->euler.y > 170;
    heroStruck |= struck("hero"), monsterStruck |= struck("monster");
  }
  EXPECT_GT(farthest, start + 0.3f);
  EXPECT_TRUE(mirrored);
  EXPECT_TRUE(heroStruck);
  EXPECT_TRUE(monsterStruck);
  SceneTree::Clear();
  // The scene goes before the graphics and the window, so that the next test starts from nothing.
  Input::Clear();
  ReleaseGraphics();
  CloseWindow();
}
