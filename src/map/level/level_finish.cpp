// What a level gets when its rooms lie in their places: floors and doorways, exits, perhaps a wandering boss, and the
// scenes of its rooms.
#include "actors/body/battle_util.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/tables/cells.h"
#include "data/tables/world_tables.h"
#include "engine/log.h"
#include "map/doors/map_room_door.h"
#include "map/grid/map_grid.h"
#include "map/level/level_generator.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"

namespace {
// Two sample tiles for the later passes: a path tile for doorways and exits, another one for
// borders. Either stays null when no room has such a tile.
struct LevelTiles {
  Ptr<MapResourceItem> doorFloor, border;
};
LevelTiles LayFloors() {
  LevelTiles tiles;
  for (Ptr<MapRoom> room : MapManager::allRoomList) {
    const MapLayerItem& floor = *room->mapSceneAsset.Layer(MapEditorSortLayer::Floor1);
    for (size_t i = 0; i < size_t(floor.posList.Count()); i++) {
      Ptr<MapResourceItem>& first = floor.items[i]->isPath ? tiles.doorFloor : tiles.border;
      if (!first) first = floor.items[i];
      // A tile's position counts from its room's corner, so the room's offset turns it into a cell
      // of the level. Where two rooms claim one cell, the room earlier in the list keeps it.
      int key = floor.posList[i] + CellKey(room->offsetX, room->offsetY);
      if (!MapManager::mapGird.Contains(key)) MapManager::mapGird.Set(key, floor.items[i]);
    }
  }
  return tiles;
}

void OpenExits(LevelType levelType, Ptr<MapResourceItem> doorFloor) {
  MapManager::levelTypes.Add(levelType);
  List<LevelType> exits = BattleUtil::GetLeveType(MapManager::levelTypes);
  // With 4 sub-levels, the exits of number 3 lead to the boss alone, as number 4 is the boss room.
  if (MapManager::currSubLevel + 1 == MapManager::SubLevelCount()) exits = {LevelType::Boss};
  Ptr<MapRoom> room = BattleUtil::GetRoom(MapManager::allRoomList, int(RoomType::Door));
  if (room) room->OpenNextDoor(doorFloor, MapManager::mapGird, exits);
  else LogError("找不到传送房");
}

// Whether a wandering boss has taken a place in one of the rooms.
bool DrawWorldBoss(LevelType levelType) {
  // Each refusal from here on counts as no boss, and LeaveMap then raises the chance for the next
  // level.
  if (levelType != LevelType::Battle && levelType != LevelType::Elite) return false;
  if (LFloat(DrawChance()) >= GameData::worldBossAppearRate) return false;
  List<Ptr<MapRoom>> normals;
  for (Ptr<MapRoom> room : MapManager::allRoomList)
    if (room->roomType == RoomType::Normal) normals.Add(room);
  if (normals.IsEmpty()) return false;
  List<uint32_t> groups;
  // Rows with WorldId 0 fit every world.
  for (const WorldBossVo& row : WorldBossCFG::items)
    if (row.WorldId == 0 || row.WorldId == MapManager::currWorld) groups.Add(row.Id);
  uint32_t group = AnyOf(groups);
  if (!MonsterGroupCFG::items.ContainsKey(group)) return false;
  Ptr<MapRoom> room = AnyOf(normals);
  room->worldBossId = ToUInt(AnyOf(List(Split(MonsterGroupCFG::items[group].Monsters, ','))));
  return true;
}
}  // namespace

// The order matters: doors and exits need the path tile that LayFloors finds, and every room has
// its border and the shared grid before the first scene is made.
void LevelGenerator::CreateRoguelikeLevel(LevelType currLevelType) {
  const List<Ptr<MapRoom>>& rooms = MapManager::allRoomList;
  LevelTiles tiles = LayFloors();
  for (Ptr<MapRoom> room : rooms) room->OpenDoor(tiles.doorFloor, MapManager::mapGird);
  OpenExits(currLevelType, tiles.doorFloor);
  // Drawn before the scenes, so the chosen room has its worldBossId when its own is made.
  GameData::isAppearBoss = DrawWorldBoss(currLevelType);
  for (Ptr<MapRoom> room : rooms) {
    room->AddBoder(tiles.border, MapManager::mapGird);
    room->mapRoomGird = &MapManager::mapGird;
  }
  for (Ptr<MapRoom> room : rooms) room->CreateScene();
  for (Ptr<MapRoomDoor> door : MapManager::mapRoomDoorList) door->CreateDoor();
}
