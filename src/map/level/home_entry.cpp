/*
 * Chooses the first map after the start and builds the home in stages. LoginEnter resumes a run or
 * calls EnterHome, which clears the old map, makes the room and the fresh battle record, and asks
 * for the scene. BuildHome runs as the callback of that load: it creates the scene, then places
 * the heroes. OpenHome follows as the callback of the fade, opening the main window and deciding
 * which greetings appear. The tutorial takes the same path, but has a single hero at a fixed place
 * and leaves OpenHome early.
 */
#include "map/level/map_manager.h"

#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/camera_manager.h"
#include "core/services/resource_manager.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/tables.h"
#include "engine/random.h"
#include "map/level/home_greeting.h"
#include "map/level/level_state.h"
#include "map/rooms/map_room.h"
#include "net/online/message_handler.h"
#include "net/online/network_helper.h"
#include "scene/home/npc.h"

namespace {
constexpr LVector2 tutorialBirthPlace{5.972_lf, 8.579_lf};

Ptr<ActorPlayer> PlaceLocalHero(LVector2 pos, Ptr<MapRoom> room) {
  Ptr<ActorPlayer> hero = ActorFactory::CreatePlayer(ClientData::actorData, pos, CampType::Camp1, room);
  ClientData::actorPlayer = hero;
  PlayerControl::TakeOver(hero);
  CameraManager::Instance()->canCameraMove = true;
  CameraManager::Instance()->SetTarget(hero);
  return hero;
}

// Arrows lead to the first weapon, and later to the place of the first key.
void LeadTheWay(Node& hero) {
  // The arrow to the smith goes first: a player without a random weapon gets it even if he holds
  // keys. The other needs a key in hand and none used so far.
  const GameOldProto::UserData& profile = *LocalData::userData;
  if (profile.randomweaponcount() == 0) Prefab::Instantiate("Prefabs/Home/WayToSmith", &hero);
  else if (profile.usedworldkeys().empty() && !profile.worldkeys().empty())
    Prefab::Instantiate("Prefabs/Home/WayToStone", &hero);
}

void PlacePlayedHero(const PlayerVo& row, Ptr<MapRoom> room) {
  Ptr<ActorPlayer> hero = PlaceLocalHero(HomePlaceOf(row), room);
  hero->UpdateHp();
  if (!hero->view) return;
  JoinCamp(*hero->view, row.Id);
  LeadTheWay(*hero->view);
}

// One that the player owns wears what he last wore, for he may be taken over as he stands.
void PlaceWaitingHero(const PlayerVo& row) {
  ResourceManager::Instance()->LoadAvatar(ClientData::DressOf(row.Id).ResName, [&](const Prefab* prefab) {
    // The load can hand over no prefab; the hero is then simply absent from the camp.
    if (!prefab) return;
    Node* figure = prefab->Instantiate(nullptr);
    figure->position = HomePlaceOf(row).ToVector3();
    figure->Add<AnimationManager>();
    JoinCamp(*figure, row.Id);
  });
}

void LineUpHeroes(Ptr<MapRoom> room) {
  for (const PlayerVo& row : PlayerCFG::items) {
    // This test comes first, so the played hero is placed even if his row isn't marked to be
    // shown, and he never stands there twice.
    if (row.Id == ClientData::actorData->cfgId) PlacePlayedHero(row, room);
    else if (row.IsShow) PlaceWaitingHero(row);
  }
}

void StartBattle() { GameLogic::StartBattle(uint32_t(RandomInt(0, 1000000))); }

void OpenHome(bool isInit) {
  Windows::Open(WindowKey::MainUI);
  BattleFeedback::Music(AudioCFG::items[Sounds::HomeStartMusic].Value, AudioCFG::items[Sounds::HomeMusic].Value);
  if (GameData::isGuide) return;
  MapManager::HasCheckNewDay = 2;
  LocalData::CheckNewDay();
  // An update question ends the greeting here: this visit isn't counted and no other window is
  // pushed.
  if (HomeGreeting::AskForUpdate()) return;
  NetworkHelper::CreateMultPlayer();
  MessageHandler::SendMove();
  // Counted before PushPopUp, which reads the new number. The first visit after the start counts
  // too, though it pushes nothing.
  LocalData::userData->set_pingjiacount(LocalData::userData->pingjiacount() + 1);
  if (!isInit) HomeGreeting::PushPopUp();
}

void BuildHome(const std::string& name, Ptr<MapRoom> room, bool isInit) {
  SkillManager::ShowEffect(0, 0, "Camp_XmasWorldCamera", 100000);
  MapManager::CreateScene(room, MapSceneAsset::Load(name));
  room->CreateAppoint();
  if (!GameData::isGuide) LineUpHeroes(room);
  else if (Node* figure = PlaceLocalHero(tutorialBirthPlace, room)->view) AddBody(*figure);
  Windows::FadeLoading([isInit] { OpenHome(isInit); });
}
}  // namespace

void MapManager::LoginEnter() {
  StartBattle();
  LocalData::PlaceRun();
  // A run still at level 1, sublevel 1 counts as not begun and leads home. EnterHome calls
  // StartBattle again for its own map.
  if (currLevel == 1 && currSubLevel == 1) return EnterHome(true);
  ClientData::Init(false);  // the record that was made with the saves belongs to no battle
  // The boss comes once currSubLevel reaches SubLevelCount(): with a count of 5, sublevel 4 is
  // still a normal level and 5 is the boss.
  if (currSubLevel < SubLevelCount()) EnterRoguelikeLevel(currWorld, currLevel, currSubLevel, currLevelType);
  else EnterRoguelikeBoss(currWorld, currLevel, currSubLevel);
}

void MapManager::EnterHome(bool isInit) {
  Clear();
  sceneType = SceneType::Home;
  StartBattle();
  CameraManager::Instance()->ShowSkyBox(!GameData::isGuide);  // the tutorial's desk hides it
  CameraManager::Instance()->SetCameraGray(false);
  Ptr<MapRoom> room = Make<MapRoom>(RoomType::None, 20, 20);
  // The new record must stand before either save below, or the old battle would be written.
  LocalData::NewBattleData(GameOldProto::Pass);
  if (isInit) LocalData::SaveLater();
  else LocalData::SaveBattleData();
  ClientData::Init(false);
  HasCheckNewDay = 1;
  std::string name = GameData::isGuide ? "GuideScene" : "HomeScene";
  // The callback holds copies, the room's pointer included, because it may run after EnterHome has
  // returned.
  LoadScene(name, [name, room, isInit] { BuildHome(name, room, isInit); });
}
