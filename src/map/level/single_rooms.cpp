/*
 * Builds a map that consists of one room. CreateScene copies the asset into the room, lays its
 * floor on the level's grid, walls the outside and lets the room build its scene; EnterTestRoom
 * clears the map, loads the scene and calls it with a named asset. The caller must set sceneType
 * first, since it decides whether there is a border.
 */
#include "map/level/map_manager.h"

#include "actors/body/battle_feedback.h"
#include "core/services/windows.h"
#include "core/simulation/game_data.h"
#include "data/tables/world_tables.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"

void MapManager::CreateScene(Ptr<MapRoom> room, const MapSceneAsset& asset) {
  room->LoadAsset(asset, false);
  const MapLayerItem& floor = *room->mapSceneAsset.Layer(MapEditorSortLayer::Floor1);
  Ptr<MapResourceItem> border;
  for (size_t i = 0; i < size_t(floor.posList.Count()); i++) {
    // The asset counts from the room's corner: its cell (3, 4) in a room at 100, 100 becomes cell
    // (103, 104) of the level.
    mapGird.Set(floor.posList[i] + CellKey(room->offsetX, room->offsetY), floor.items[i]);
    // The first floor tile that can't be walked on becomes the border; if there is none, it stays
    // null.
    if (!border && !floor.items[i]->isPath) border = floor.items[i];
  }
  if (sceneType != SceneType::Home) room->AddBoder(border, mapGird);
  // Must be set before the room's CreateScene, which hands this pointer on to its MapScene.
  room->mapRoomGird = &mapGird;
  room->CreateScene();
}

void MapManager::EnterTestRoom(const std::string& name) {
  Clear();
  sceneType = SceneType::TestMode;
  currWorldLevelVo = &WorldLevelCFG::items[TableKey(1, 1)];  // names the chests
  LoadScene("Map", [name] {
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
