// Every effect that shows a reach is seen as wide as it says. RADII='Fx_foe.*' prints
// what those effects measure, and leaves their pictures in build/radii.
#include <gtest/gtest.h>

#include <regex>

#include "core/services/camera_manager.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

namespace {
constexpr int width = 960, height = 540;
constexpr float pixelsPerUnit = 220;
constexpr Vec2 nowhere{60, 60};  // far from the room

// How far out much of a circle differs from the plain ground, in world units.
float EdgeOf(const Pixels& picture, uint32_t ground) {
  // Goes inwards from 268 pixels, or 1.22 units, the farthest this window allows, to the first
  // circle where at least 29 of 72 directions differ from the ground. So single sparks farther out
  // don't count. An edge at 110 pixels gives 0.5.
  constexpr int directions = 72;
  auto isDrawn = [&](float x, float y) {
    uint32_t at = picture.At(int(picture.width / 2 + x), int(picture.height / 2 - y));
    int difference = 0;
    for (int shift : {0, 8, 16}) difference += std::abs(int(at >> shift & 255) - int(ground >> shift & 255));
    // The differences of the three colours are added, and up to 45 still passes for ground.
    return difference > 45;
  };
  for (int radius = std::min(picture.width, picture.height) / 2 - 2; radius > 4; radius--) {
    int drawn = 0;
    for (int i = 0; i < directions; i++) {
      float angle = float(i) * 6.2831853f / directions;
      drawn += isDrawn(float(radius) * std::cos(angle), float(radius) * std::sin(angle));
    }
    if (drawn * 5 > directions * 2) return float(radius) / pixelsPerUnit;
  }
  return 0;
}
}  // namespace

TEST(DrawnRadius, EachIsSeenAsWideAsItSays) {
  Yard yard(Views::Drawn, width, height);
  yard.Open();
  MainUI::Instance->node->alpha = 0;
  // What isn't the effect must go, or EdgeOf would measure it too.
  for (Node* scenery : SceneTree::Current()->Children()) scenery->SetActive(false);
  CameraManager& camera = *CameraManager::Instance();
  camera.canCameraMove = camera.skybox->isEnabled = false;
  camera.trans->SetWorldPosition({nowhere.x, nowhere.y, 0});
  camera.mainCamera->background = {0.45f, 0.45f, 0.45f, 1};
  std::set<std::string> names;
  for (const SkillVo& row : SkillCFG::items)
    for (const std::string* name : {&row.AimEffect, &row.PreEffect, &row.CastEffect, &row.HitEffect, &row.MissEffect,
                                    &row.MainEffect, &row.SubEffect, &row.BombEffect})
      names.insert(*name);
  names.erase("");
  names.insert("W3Boss_BombEx1");
  const char* wanted = std::getenv("RADII");
  for (const std::string& name : names) {
    if (wanted && !std::regex_match(name, std::regex(wanted))) continue;
    Node* effect = CreateEffect(name, LVector2(int(nowhere.x), int(nowhere.y)));
    ASSERT_TRUE(effect) << name;
    auto* drawn = effect->Get<DrawnRadius>();
    // Ten units are more than the picture holds, so an effect without a DrawnRadius can't end the
    // loop early. It is measured only when RADII is set.
    float radius = drawn ? drawn->radius : 10, widest = 0, last = 0;
    // What falls from the sky takes five seconds.
    for (int picture = 0; (drawn || wanted) && picture < 330 && (picture < 50 || widest < radius * 0.9f); picture++) {
      yard.Picture();
      // Measures every fourth picture up to 48, then again from 300 to 328 if nine tenths of the
      // radius are still not reached.
      if (picture % 4 || (picture > 50 && picture < 300)) continue;
      // Half the height in units, about 1.23, which gives the 220 pixels per unit that EdgeOf
      // divides by.
      camera.mainCamera->size = height / pixelsPerUnit / 2;
      DrawFrame();
      Pixels screen = ReadWindow();
      // The corner gives the ground's colour, so the effect must not reach it.
      last = EdgeOf(screen, screen.At(2, 2));
      widest = std::max(widest, last);
      if (wanted && picture == 16) SavePng(screen, "build/radii/" + name + ".png");
    }
    // A peak of 1.1 that settles at 1 counts as 1; one that fades to 0.2 counts as 1.1.
    if (last > widest * 0.7f) widest = last;  // what stays comes with a swing
    if (wanted) std::printf("%-24s %5.3f %5.3f\n", name.c_str(), drawn ? radius : 0, widest);
    if (drawn) {
      EXPECT_NEAR(widest, radius, radius / 10) << name;
    }
    effect->Destroy();
  }
}
