// An interface without a window: prefabs from texts, fingers and keys as in an input script.
#pragma once
#include <gtest/gtest.h>

#include "engine/animation/tween.h"
#include "engine/input.h"
#include "engine/prefab.h"
#include "engine/routine.h"
#include "engine/storage/resources.h"
#include "engine/time.h"
#include "engine/ui/pointer.h"

class ScreenTest : public testing::Test {
 protected:
  void SetUp() override {
    Input::Clear();
    Time::Advance(1);  // nobody still presses what the last test has shown
    Prefab::SetReader([this](const std::string& path) -> std::optional<std::string> {
      auto found = prefabs.find(path);
      if (found != prefabs.end()) return found->second;
      return path.starts_with("Prefabs/GUI/") ? std::nullopt : ReadResource(path);
    });
  }
  void TearDown() override {
    SceneTree::Clear();
    ClearRoutines();
    Tween::Clear();
    Input::Clear();
  }

  // A screen full of widgets.
  Node* Make(const std::string& content) {
    prefabs["Prefabs/GUI/Test"] = "<node space=\"interface\" class=\"ScreenRoot\">" + content + "</node>";
    return Prefab::Instantiate("Prefabs/GUI/Test", SceneTree::Permanent());
  }

  // One picture in which something happens, written as in an input script. Places count from the middle of the screen.
  void Frame(const std::string& happens = "") {
    Time::Advance(1 / 60.0);
    Input::BeginFrame();
    InputScript(happens).Play(1);
    DispatchTouches();
    SceneTree::Update();
    Tween::Update();
    UpdateRoutines();
    SceneTree::LateUpdate();
    ++Time::frameCount;
    SceneTree::FreeDestroyed();
  }
  void Wait(float seconds) {
    for (int i = 0; i < int(seconds * 60); i++) Frame();
  }
  void Tap(const std::string& place) {
    Frame("1 down 1 " + place);
    Frame("1 up 1");
  }

  std::map<std::string, std::string> prefabs;
};
