// sitting FOLDER LEVEL-SUBLEVEL fight|won|change
// One sitting of a player: starts at the title with the saves in FOLDER, plays on, and is killed at the given moment,
// with no chance to save or tidy up. Says how the run stands whenever it comes to a level, and at last what he owns.
#include <csignal>
#include <iostream>

#include "actors/body/actor_data.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "engine/log.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/pilot/pilot.h"
#include "tests/pilot/profiles.h"
#include "tests/real_game.h"
#include "ui/framework/window_manager.h"

namespace {
constexpr int picturesToLogIn = 300, hourOfPictures = 60 * 60 * 60, picturesIntoAFight = 600;

std::string Place() { return std::to_string(MapManager::currLevel) + "-" + std::to_string(MapManager::currSubLevel); }

void TellRun() {
  const ActorData& hero = *ClientData::actorData;
  std::cout << Place() << (MapManager::sceneType == SceneType::Boss ? " boss" : "") << ", world "
            << MapManager::currWorld << ", gold " << hero.goldCoin << ", essence " << hero.blueCoin
            << ", element level " << hero.ElementLevel << ", item " << hero.itemId << ", trinkets "
            << hero.accessorys.Count() << std::endl;
}

void TellProfile() {
  const GameOldProto::UserData& profile = *LocalData::userData;
  std::cout << profile.nickname() << ", diamonds " << profile.diamond() << ", corks " << profile.worldkeys_size()
            << ", record " << profile.levelrecord() << ", level " << ClientData::GetActor(profile.actorid())->level()
            << std::endl;
}

// A new player gives his name, skips the tutorial and sets out.
void LogIn(RealGame& game) {
  for (int i = 0; i < picturesToLogIn && MapManager::sceneType == SceneType::Login; i++) game.Picture();
  LRandom::SetSeed(1);  // the same levels every time
  if (MapManager::sceneType != SceneType::Login) return;
  WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
  LocalData::userData->set_nickname("Pip");
  LocalData::userData->add_flags(GameOldProto::GuideOver);
  GameData::isGuide = false;
  game.EnterHome();
  LRandom::SetSeed(1);
  LocalData::NewBattleData(GameOldProto::Pass);
  MapManager::EnterRoguelike(false);
}

bool IsTime(const std::string& moment, int picturesHere) {
  if (moment == "change") return GameLogic::isPause;
  if (moment == "won") return MapManager::levelOver && LocalData::userData->worldkeys_size() > 0;
  return picturesHere > picturesIntoAFight && ClientData::actorData->mapRoom->HasLivingMonsters();
}
}  // namespace

int main(int argc, char** argv) {
  if (argc != 4) return 2;
  constexpr uint32_t moreDamage = 4000;
  RealGame game(Views::Unseen, 1334, 750, Begin::AtTitle);
  std::filesystem::remove_all(PersistentFolder());  // nobody would do it after the kill
  SetPersistentFolder(argv[1]);
  LogIn(game);
  TellProfile();
  Pilot pilot(ClientData::actorData->uid);
  std::string place;
  for (int picture = 0, cameAt = 0; picture < hourOfPictures && !GameData::isGameOver; picture++) {
    if (!TakeLoggedErrors().empty()) break;
    if (std::exchange(place, Place()) != Place()) TellRun(), cameAt = picture;
    if (place == argv[2] && IsTime(argv[3], picture - cameAt)) {
      TellProfile();
      std::raise(SIGKILL);
    }
    Favour(*ClientData::actorData, moreDamage);
    pilot.Play();
    game.Picture();
  }
  return 1;
}
