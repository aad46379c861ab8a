// What the pilot's own runs leave out: the way from the camp and back, with a player's windows and a player's commands.
#include <gtest/gtest.h>

#include "core/math/lrandom.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "tests/pilot/pilot.h"
#include "tests/pilot/profiles.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"

namespace {
void WalkOutOfCamp(RealGame& game) {
  game.Hero()->SetPosition({9.1_lf, 9.6_lf});
  game.Picture("1 key W down");
  for (int i = 0; i < 120 && MapManager::sceneType == SceneType::Home; i++) game.Picture();
  game.Picture("1 key W up");
}

// He is kept alive and far stronger than any player, so that the run is short.
void PlayUntilResult(RealGame& game) {
  constexpr uint32_t moreDamage = 20'000;
  constexpr int hourOfPictures = 60 * 60 * 60;
  Pilot pilot(Room::uid);
  for (int i = 0; !WindowManager::Instance()->HasWindow(WindowKey::LevelResultDetailView); i++) {
    ASSERT_LT(i, hourOfPictures) << pilot.Doing();
    Favour(*ClientData::actorData, moreDamage);
    pilot.Play();
    game.Picture();
  }
}
}  // namespace

TEST(Journey, FromTheCampToTheVictoryAndHomeAndOutAgain) {
  RealGame game(Views::Drawn);
  game.EnterHome();
  LRandom::SetSeed(1);  // the same run every time
  LocalData::NewBattleData(GameOldProto::Pass);
  WalkOutOfCamp(game);
  ASSERT_EQ(MapManager::sceneType, SceneType::Level);
  ASSERT_NO_FATAL_FAILURE(PlayUntilResult(game));
  game.Wait(2);
  game.SavePicture("build/journey/victory.png");
  ASSERT_TRUE(ShownNode("winObj"));
  uint32_t essence = ClientData::actorData->blueCoin;

  TapAt(game, ShownNode("closeBtn")->WorldPosition().XY());
  game.Wait(4);
  game.SavePicture("build/journey/home.png");
  ASSERT_EQ(MapManager::sceneType, SceneType::Home);
  EXPECT_EQ(LocalData::userData->worldkeys_size(), 4);
  EXPECT_TRUE(essence > 0 && LocalData::ElementEnergy() >= essence);

  WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);  // what the camp offers a winner
  WalkOutOfCamp(game);
  game.Wait(2);
  game.SavePicture("build/journey/again.png");
  EXPECT_EQ(MapManager::sceneType, SceneType::Level);
  EXPECT_TRUE(MapManager::currLevel == 1 && MapManager::currSubLevel == 1 && !GameLogic::isPause);
  EXPECT_TRUE(ClientData::actorData->blueCoin == 0 && !ClientData::actorData->isForbid);
}
