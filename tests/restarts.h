// A player who closes the game and starts it again: only what it has saved is left.
#pragma once
#include <gtest/gtest.h>

#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "tests/ui/menu_play.h"

class Restarts : public testing::Test {
 protected:
  // The program is closed and started again.
  void Start() {
    game.reset();
    game.emplace(Views::Unseen, 1334, 750, Begin::AtTitle);
    // Each RealGame has a folder of its own, so the saves are pointed at the fixture's folder,
    // which outlasts the restarts.
    SetPersistentFolder(folder.path);
    if (!hasName) MakeName();
    ASSERT_TRUE(Eventually([] { return MapManager::sceneType != SceneType::Login && IsHeroFree(); }));
  }

  // Needed at the first start only; saving the profile lets later starts find the name.
  void MakeName() {
    hasName = true;
    ASSERT_TRUE(Eventually([] { return IsOpen(WindowKey::NickNameView); }));
    Windows::CloseAll();
    Profile().set_nickname("Pip");
    Profile().add_flags(GameOldProto::GuideOver);
    GameData::isGuide = false;
    LocalData::SaveUserData();
    MapManager::EnterHome(true);
  }

  static bool IsHeroFree() { return ClientData::actorPlayer && !GameLogic::isPause && IsOpen(WindowKey::MainUI); }

  // In the place of a relay.
  static GameProtocol::FrameInfo& NextFrame() { return GameData::frameInfos.GetOrAdd(GameLogic::gameLogicFrame); }
  static void Command(int code, int value) {
    InputInfo& command = *NextFrame().add_input_infos();
    command.set_player_id(Room::uid);
    command.set_type(code);
    command.add_values(value);
  }
  void Picture() {
    // Each logic frame needs an entry, even an empty one, since no relay sends any.
    if (GameData::isMultPlayer) NextFrame();
    game->Picture();
  }
  bool Eventually(const std::function<bool()>& met) {
    // Up to 1200 pictures, twenty seconds of game time; the condition is asked once more at the
    // end.
    for (int i = 0; i < 1200 && !met(); i++) Picture();
    return met();
  }
  void Wait(float seconds) {
    for (int i = 0; i < int(seconds * 60); i++) Picture();
  }

  // Declared before the game, so it is destroyed after it.
  TestFolder folder;
  std::optional<RealGame> game;
  bool hasName = false;
};
