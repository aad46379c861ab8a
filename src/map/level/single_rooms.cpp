// Maps that are one room: the home, and the room where things are tried out.
#include "actors/body/battle_feedback.h"
#include "core/services/camera_manager.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/hero_tables.h"
#include "data/tables/world_tables.h"
#include "engine/graphics/atlas.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "engine/text/letter_pictures.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/online/network_helper.h"

namespace {
// Read behind the cover: in the middle of a fight each page would be a jolt.
std::vector<std::string> AtlasesOf(const std::string& scene) {
  std::string world = std::to_string(MapManager::currWorld);
  std::vector<std::string> atlases = {"Camp", "Texture/Wheel", "Texture/CardBack"};
  if (scene == "Map")
    atlases = {"Tiles" + world, "Land" + world, "Far" + world, "Household", "Props", "Figures", "Common"};
  atlases.insert(atlases.end(), {"Effects", "MainTexture", "ItemIcon", "MainTexture2", "HeadIcon", "Title"});
  if (scene == "Map") return atlases;
  for (const PlayerVo& hero : PlayerCFG::items) {  // the portraits in the camp's windows
    std::string id = std::to_string(hero.Id);
    for (const std::string& name : {"Hero" + id + "001", "Hero" + id + "001_Show", "UI_RIDecoLeft" + id})
      atlases.push_back("Texture/BigIcon/" + name);
  }
  return atlases;
}

Routine LoadThenBuild(std::string name, std::function<void()> callback) {
  auto isLoaded = std::make_shared<bool>(false);  // the answer may come when a later entry has ended this routine
  SceneTree::Load(name, [isLoaded] { *isLoaded = true; });
  co_await Until([&isLoaded] { return *isLoaded; });
  bool isNewWorld = Prefab::HasViews() && ExpectPictures(AtlasesOf(name));
  co_await WaitReal(0.2f);
  if (isNewWorld) {
    DropLetterPictures();
    UnloadUnexpectedPictures();
  }
  co_await WaitReal(0.2f);
  callback();
}

void StartBattle() {
  GameLogic::isPause = GameLogic::isStartPause = false;
  GameLogic::StartBattle(uint32_t(RandomInt(0, 1000000)));
}

}  // namespace

void MapManager::LoadScene(const std::string& resName, std::function<void()> callback) {
  NetworkHelper::ClearMultPlayer();
  StopRoutines(Instance());  // of two entries in a row only the last one builds its map
  StartRoutine(Instance(), LoadThenBuild(resName, std::move(callback)));
}

void MapManager::CreateScene(Ptr<MapRoom> room, const MapSceneAsset& asset) {
  room->LoadAsset(asset, false);
  const MapLayerItem& floor = *room->mapSceneAsset.Layer(MapEditorSortLayer::Floor1);
  Ptr<MapResourceItem> border;
  for (size_t i = 0; i < size_t(floor.posList.Count()); i++) {
    mapGird.Set(floor.posList[i] + CellKey(room->offsetX, room->offsetY), floor.items[i]);
    if (!border && !floor.items[i]->isPath) border = floor.items[i];
  }
  if (sceneType != SceneType::Home) room->AddBoder(border, mapGird);
  room->mapRoomGird = &mapGird;
  room->CreateScene();
}

void MapManager::LoginEnter() {
  StartBattle();
  if (currLevel == 1 && currSubLevel == 1) return EnterHome(true);
  if (currSubLevel < SubLevelCount()) EnterRoguelikeLevel(currWorld, currLevel, currSubLevel, currLevelType);
  else EnterRoguelikeBoss(currWorld, currLevel, currSubLevel);
}

void MapManager::EnterTestRoom(const std::string& name) {
  Clear();
  sceneType = SceneType::TestMode;
  currWorldLevelVo = &WorldLevelCFG::items[TableKey(1, 1)];  // names the chests
  LoadScene("Map", [name] {
    GameLogic::isPause = false;
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Test, 100, 100);
    allRoomList.Add(room);
    room->mapResName = name;
    CreateScene(room, MapSceneAsset::Load(name));
    Windows::FadeLoading([] {
      Windows::Open(WindowKey::MainUI);
      if (GameData::isDeveloper) Windows::Open(WindowKey::TestView);
      const SceneVo& scene = currSceneVo ? *currSceneVo : SceneCFG::items[0];
      BattleFeedback::Music(scene.StartMusic, scene.LoopMusic);
    });
  });
}
