/*
 * Starts the game inside a test, drives it picture by picture and takes it down again. The
 * constructor sets up platform, reader and lifetimes before it starts the game, and unless a test
 * wants the title it lets some pictures pass and then makes the player. EnterRoom or EnterHome
 * must follow before there is a hero to use. Every kind of picture ends in RunPicture, which also
 * folds the state of new logic frames into the hash. The destructor clears the world first and
 * closes the window last.
 */
#include "tests/real_game.h"

#include <SDL.h>

#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/commands/player_control.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/lifetimes.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "engine/animation/tween.h"
#include "engine/app.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/input.h"
#include "engine/routine.h"
#include "engine/screen.h"
#include "engine/storage/resources.h"
#include "map/level/map_manager.h"
#include "net/lan/lan_client.h"
#include "net/services/remote_data.h"
#include "startup/launch.h"
#include "startup/start.h"
#include "ui/windows/loading.h"

namespace {
constexpr int picturesToStart = 12, picturesToLoad = 600;

void OpenScreen(int width, int height) {
  if (!OpenWindow("test", width, height)) throw std::runtime_error("no window");
  // The size comes from the window itself, which need not have as many pixels as were asked for.
  Screen::SetPixels(WindowPixels());
}

// The same profile and run every time: what they draw by chance comes from the simulation's generator.
void BeginAsNewPlayer() {
  RemoteData::AccountId = "Account_1_test";
  GameLogic::StartBattle(1);
  LocalData::Init();
  LocalData::userData->set_nickname("Pip");
  LocalData::userData->add_flags(GameOldProto::GuideOver);
  GameData::isGuide = false;
}
}  // namespace

RealGame::RealGame(Views views, int width, int height, Begin begin) : views(views) {
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // or a signal would become an event that nobody reads
  if (views != Views::Watched) SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  if (views == Views::Drawn) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  // Views are compared by their order in the enum: Drawn and Watched have a window, None and
  // Unseen don't. The destructor relies on the same order.
  if (views >= Views::Drawn) OpenScreen(width, height);
  Prefab::SetReader(views == Views::None ? nullptr : ReadResource);
  LanClient::isUnplugged = true;
  BeginAnew(Lifetime::Battle);
  BeginAnew(Lifetime::Map);
  GameLogic::isPause.Set(true, this);
  if (Prefab::HasViews()) StartGame();
  else Node::Create("Launch", {}, SceneTree::Permanent())->Add<Launch>();
  if (begin == Begin::AtTitle) return;
  if (Loading::Instance) Loading::Instance->node->SetActive(false);  // or it would log in by itself
  for (int i = 0; i < picturesToStart; i++) Picture();
  BeginAsNewPlayer();
}

// Map, nodes, routines and tweens go while the graphics still exist. Without a window there is
// nothing more to release.
RealGame::~RealGame() {
  MapManager::Clear();
  SceneTree::Clear();
  ClearRoutines();
  Tween::Clear();
  Input::Clear();
  GameLogic::StartBattle(1);  // or the next game wouldn't know that there was one, and would never free it
  ClientData::actorData = nullptr;
  if (views < Views::Drawn) return;
  ReleaseGraphics();
  CloseWindow();
}

void RealGame::EnterRoom(const std::string& name, uint32_t seed) {
  MapManager::Clear();
  GameLogic::StartBattle(seed);
  ClientData::Init(true);
  MapManager::EnterTestRoom(name);
  // At most 600 pictures, ten seconds of game time, for the pause to end.
  for (int i = 0; i < picturesToLoad && GameLogic::isPause; i++) Picture();
  if (GameLogic::isPause) throw std::runtime_error("the room " + name + " was not built");
  GameLogic::isPause.Set(true, this);  // with and without a cover that fades, the battle begins at the same frame
  for (int i = 0; i < picturesToLoad && Loading::Instance && Loading::Instance->node->IsActive(); i++) Picture();
  GameLogic::isPause.Set(false, this);
  // Reset last, so that frames that passed while the room was loading don't count.
  hash = 0;
}

// Gives up after 600 pictures like EnterRoom, but leaves the hash as it is.
void RealGame::EnterHome(bool isInit) {
  MapManager::EnterHome(isInit);
  for (int i = 0; GameLogic::isPause || (Loading::Instance && Loading::Instance->node->IsActive()); i++) {
    if (i == picturesToLoad) throw std::runtime_error("the home was not built");
    Picture();
  }
}

Ptr<ActorPlayer> RealGame::Hero() const { return ClientData::actorPlayer; }

// The foe joins the room the hero is in, so there must be a hero already.
Ptr<ActorBase> RealGame::Spawn(uint32_t actorId, LVector2 pos) const {
  return ActorFactory::CreateActor(actorId, pos, CampType::Monster, CurrentRoom());
}

void RealGame::Picture(const std::string& happens) {
  InputScript script(happens);
  Picture(script, 1);
}

void RealGame::Picture(InputScript& script, int number) {
  // Input must come between BeginFrame and RunPicture to belong to this picture.
  Input::BeginFrame();
  script.Play(number);
  RunPicture();
}

void RealGame::Picture(const SDL_Event& event) {
  Input::BeginFrame();
  Input::Handle(event);
  RunPicture();
}

void RealGame::RunPicture() {
  int frame = GameLogic::gameLogicFrame;
  RunFrame(1 / 60.0, FrameDrawing::Skipped);
  // A picture without a new logic frame adds nothing. The factor makes the order count: states 5
  // and 7 give 5 * 31 + 7 = 162, but 7 and 5 give 222.
  if (GameLogic::gameLogicFrame != frame) hash = hash * 31 + GameLogic::stateHash;
}

void RealGame::Wait(float seconds) {
  // Cut off to whole pictures: 0.5 seconds are 30, and less than a sixtieth is none.
  for (int i = 0; i < int(seconds * 60); i++) Picture();
}

void RealGame::Run(int logicFrames) {
  for (int i = 0; i < logicFrames; i++) {
    int frame = GameLogic::gameLogicFrame;
    // Plays pictures until the frame number changes, however many that takes, up to 600.
    for (int waited = 0; GameLogic::gameLogicFrame == frame; waited++) {
      if (waited == picturesToLoad) throw std::runtime_error("the clock stands still");
      Picture();
    }
  }
}

void RealGame::SavePicture(const std::string& file) {
  // RunPicture skips the drawing, so the picture is drawn here before it is read. This needs a
  // window.
  DrawFrame();
  // Made absolute first, because a bare file name has an empty parent path.
  std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
  if (!SavePng(ReadWindow(), file)) throw std::runtime_error("cannot write " + file);
}
