// sitting FOLDER STEP...
// One sitting of a player: starts at the title with the saves in FOLDER and does one thing after another. Says how he
// stands whenever he comes to a place. His steps:
//   1-2:fight  1-2:change  1-4:won   plays on until that moment of that level
//   die  retreat                     ends the run, and comes home
//   out                              to the next run
//   kill                             with no chance to save or tidy up
//   quit                             as by closing the window
//   on                               run after run, until somebody else ends it
#include <csignal>
#include <iostream>

#include "actors/body/actor_data.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/local_data.h"
#include "engine/app.h"
#include "engine/log.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "tests/pilot/pilot.h"
#include "tests/pilot/profiles.h"
#include "tests/ui/menu_play.h"

namespace {
constexpr int picturesToWait = 1200, hourOfPictures = 60 * 60 * 60, picturesIntoAFight = 200;
constexpr uint32_t moreDamage = 4000;

std::string Place() {
  if (MapManager::sceneType == SceneType::Home) return "home";
  return std::to_string(MapManager::currLevel) + "-" + std::to_string(MapManager::currSubLevel);
}

// All that he owns and all that he carries, as it stood at the last gate.
void TellHowHeStands() {
  const ActorData& hero = *ClientData::actorData;
  const GameOldProto::UserData& profile = LocalData::ProfileAtGate();
  std::cout << Place() << (MapManager::sceneType == SceneType::Boss ? " boss" : "") << ", world "
            << MapManager::currWorld << ", gold " << hero.goldCoin << ", essence " << hero.blueCoin << ", elements "
            << hero.elements.Count() << " at " << hero.ElementLevel << ", item " << hero.itemId << ", trinkets "
            << hero.accessorys.Count() << "; " << profile.nickname() << ", diamonds " << profile.diamond()
            << ", essence " << profile.elementenergy() << ", corks " << profile.worldkeys_size() << ", record "
            << profile.levelrecord() << ", weapons " << profile.weapons_size();
  for (const GameOldProto::ItemInfo& item : profile.iteminfos())
    std::cout << ", " << item.itemid() << "x" << item.itemnum();
  uint32_t kills = 0;
  for (const GameOldProto::MonsterKill& kill : profile.monsterkills()) kills += kill.killnum();
  const GameOldProto::Actor& saved = profile.actors(0).value();
  std::cout << ", kills " << kills << ", level " << saved.level() << " and " << saved.exp() << std::endl;
}

class Sitting {
 public:
  explicit Sitting(const std::string& folder) : game(Views::Unseen, 1334, 750, Begin::AtTitle) {
    SetPersistentFolder(folder);
    Await([] { return MapManager::sceneType != SceneType::Login || IsOpen(WindowKey::NickNameView); });
    if (MapManager::sceneType == SceneType::Login) BeNewPlayer();
    AwaitHero();
    LRandom::SetSeed(1);  // the same levels every time
  }

  void Do(const std::string& step) {
    if (step == "kill") std::raise(SIGKILL);
    if (step == "quit") Quit();
    if (step == "on") return PlayOn();
    if (step == "out") return SetOut();
    if (step == "die" || step == "retreat") return EndRun(step == "die");
    size_t colon = step.find(':');
    PlayUntil(step.substr(0, colon), step.substr(colon + 1));
  }

 private:
  void Picture() {
    game.Picture();
    if (!TakeLoggedErrors().empty()) std::_Exit(3);
    picturesHere++;
    if (MapManager::sceneType == SceneType::Login || std::exchange(place, Place()) == Place()) return;
    picturesHere = 0;
    TellHowHeStands();
  }
  void Await(const std::function<bool()>& met) {
    for (int i = 0; !met(); i++) i < picturesToWait ? Picture() : std::_Exit(4);
  }
  void AwaitHero() {
    Await([] { return ClientData::actorPlayer && !GameLogic::isPause && IsOpen(WindowKey::MainUI); });
  }

  void BeNewPlayer() {
    WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
    LocalData::userData->set_nickname("Pip");
    LocalData::userData->add_flags(GameOldProto::GuideOver);
    GameData::isGuide = false;
    LocalData::SaveUserData();
    MapManager::EnterHome(true);
  }

  void SetOut() {
    WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);  // what the camp offers
    LRandom::SetSeed(1);
    LocalData::NewBattleData(GameOldProto::Pass);
    MapManager::EnterRoguelike(false);
    AwaitHero();
  }

  void Fight() {
    if (ClientData::actorPlayer) {
      Favour(*ClientData::actorData, moreDamage);
      pilot.Play();
    }
    Picture();
  }

  void PlayUntil(const std::string& where, const std::string& moment) {
    for (int i = 0; !(Place() == where && IsTime(moment)); i++)
      i < hourOfPictures && !GameData::isGameOver ? Fight() : std::_Exit(5);
  }
  bool IsTime(const std::string& moment) const {
    if (moment == "change") return GameLogic::isPause;
    if (moment == "won") return MapManager::levelOver && LocalData::userData->worldkeys_size() > 0;
    return picturesHere > picturesIntoAFight && ClientData::actorData->mapRoom->HasLivingMonsters();
  }

  void EndRun(bool isDeath) {
    AwaitHero();
    if (isDeath) ClientData::actorPlayer->Die();
    else Windows::Open(WindowKey::SettingView);
    for (const char* button : {isDeath ? "retreatTxt" : "backBtn", isDeath ? "closeBtn" : "okBtn", "closeBtn"}) {
      if (MapManager::sceneType == SceneType::Home) break;
      Await([button] { return ShownNode(button) != nullptr; });
      TapOn(game, button);
    }
    AwaitHero();
  }

  void PlayOn() {
    for (;;) {
      if (MapManager::sceneType == SceneType::Home) SetOut();
      while (!GameData::isGameOver && MapManager::currLevel * 10 + MapManager::currSubLevel < 22) Fight();
      EndRun(false);
    }
  }

  [[noreturn]] static void Quit() {
    CloseGame();
    std::_Exit(TakeLoggedErrors().empty() ? 0 : 3);
  }

  RealGame game;
  Pilot pilot{Room::uid};
  std::string place;
  int picturesHere = 0;
};
}  // namespace

int main(int argc, char** argv) {
  if (argc < 3) return 2;
  Sitting sitting(argv[1]);
  for (int i = 2; i < argc; i++) sitting.Do(argv[i]);
  std::_Exit(6);  // a sitting ends with a kill or by quitting
}
