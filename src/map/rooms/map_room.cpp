/*
 * Builds one room on the level's grid and answers where things lie in it. The asset comes first;
 * SetPos then claims door slots, OpenDoor and OpenNextDoor cut them into the shared grid, AddBoder
 * walls the empty cells around, and CreateScene hands the collected cells to the MapScene. Slots
 * and borderList count from the room, the grid and openList from the level; LevelCell leads from
 * the first to the second.
 */
#include "map/rooms/map_room.h"

#include "core/math/lrandom.h"
#include "core/simulation/draws.h"
#include "map/doors/map_room_door.h"
#include "map/doors/next_level_door.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_scene.h"

MapRoom::MapRoom(RoomType roomType, int offsetX, int offsetY) : roomType(roomType), offsetX(offsetX), offsetY(offsetY) {
  // Drawn again until the id is free, so no two listed rooms share one.
  do roomId = LRandom::Range(0, 10000);
  while (roomDic.Contains(roomId));
  roomDic.Set(roomId, this);
}

void MapRoom::LoadAsset(const MapSceneAsset& asset, bool mirror) {
  mapSceneAsset = asset;
  if (mirror) mirrorType = mapSceneAsset.MirrorMap();
  mapSizeX = mapSceneAsset.mapSizeX;
  mapSizeY = mapSceneAsset.mapSizeY;
}

// A reference, so that callers can add to the list itself. Any side but the first three gives
// rightPos, Side::None too, which is why SetPos turns that away first.
List<int>& MapRoom::UsedSlots(Side direct) {
  return direct == Side::Up ? upPos : direct == Side::Down ? downPos : direct == Side::Left ? leftPos : rightPos;
}

void MapRoom::SetPos(Side direct, int pos, Ptr<MapRoom> room) {
  if (direct == Side::None) return;
  // Only notes the slot; the grid stays as it is until OpenDoor carves all noted slots.
  UsedSlots(direct).Add(pos);
  mapRoomDoor.Add(Make<MapRoomDoor>(direct, MapRoomDoor::CellOf(*this, direct, pos), this, room));
}

bool MapRoom::Covers(LVector2 pos) const {
  LVector2 cell = MapManager::GetGrid(pos) - LevelCell({});
  return cell.x >= 0 && cell.y >= 0 && cell.x < mapSizeX && cell.y < mapSizeY;
}

Ptr<MapRoom> MapRoom::At(LVector2 pos) {
  for (auto& [id, room] : roomDic)
    if (room->Covers(pos)) return room;
  return nullptr;
}

bool MapRoom::ContainRoom(Ptr<MapRoom> room) const {
  for (Ptr<MapRoomDoor> door : mapRoomDoor)
    if (door->room2 == room) return true;
  return false;
}

void MapRoom::OpenDoor(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird) {
  openResourceItem = mapResourceItem;
  for (Side direct : allSides)
    for (int slot : UsedSlots(direct)) Carve(direct, slot, mapGird);
}

// From the side inwards, until the room's open ground is reached.
void MapRoom::Carve(Side direct, int slot, Gird& mapGird) {
  bool isAcross = IsUpOrDown(direct), fromFarSide = direct == Side::Up || direct == Side::Right;
  int depth = isAcross ? mapSizeY : mapSizeX;
  for (int step = 0; step < depth - fromFarSide; step++) {
    int line = fromFarSide ? depth - 1 - step : step;
    LVector2 cells[2];
    bool isOpen = true;
    for (int i = 0; i < 2; i++) {
      cells[i] = isAcross ? LVector2(offsetX + slot + i, offsetY + line) : LVector2(offsetX + line, offsetY + slot + i);
      // The tile is used without a test, so the room's floor must be on the grid before anything
      // is carved.
      isOpen &= mapGird.Get(MapManager::Key(cells[i]))->isPath;
    }
    // Stops only where both cells are open. If just one is, the line is still cut, so the corridor
    // stays two cells wide.
    if (isOpen) return;
    for (LVector2 cell : cells) {
      openList.Add(cell);
      mapGird.Set(MapManager::Key(cell), openResourceItem);
      MapManager::SetPathData(cell);
    }
  }
}

void MapRoom::OpenNextDoor(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird, const List<LevelType>& levelTypes) {
  openResourceItem = mapResourceItem;
  for (LevelType levelType : levelTypes) {
    List<int> slots = GetAvaliable(Side::Up);
    // A kind of level that finds no free slot on the upper side gets no gate.
    if (slots.IsEmpty()) continue;
    int slot = AnyOf(slots);
    Carve(Side::Up, slot, mapGird);
    isBossDoor = levelType == LevelType::Boss;
    nextDoorDirect.Add(Side::Up);
    // Takes the slot out of the choice for the next gate, since GetAvaliable looks at the used
    // ones.
    upPos.Add(slot);
    Make<NextLevelDoor>(this)->SetData(levelType, MapManager::GetPos(LevelCell({slot, mapSizeY - 1})));
  }
}

void MapRoom::AddBoder(Ptr<MapResourceItem> mapResourceItem, Gird& mapGird) {
  constexpr int width = 5;
  for (int x = -width; x < mapSizeX + width; x++)
    for (int y = -width; y < mapSizeY + width; y++) {
      // Cells that already have a tile are kept, so the floor and neighbouring rooms aren't walled
      // over. A room 20 cells wide at offset 100 is walled from cell 95 to 124.
      if (!IsOnMap(offsetX + x, offsetY + y) || mapGird.Get(offsetX + x, offsetY + y)) continue;
      mapGird.Set(offsetX + x, offsetY + y, mapResourceItem);
      borderList.Add({x, y});
    }
}

void MapRoom::CreateScene() {
  LFloat size = MapManager::textSize, half = LFloat::half;
  // The tree lies around the middle of the room: at offset 100 and 20 cells wide, that is (100 +
  // 10) * 0.2 = 22, with a width of 4.
  qTree = Make<QTree>(this, 0, (offsetX + mapSizeX * half) * size, (offsetY + mapSizeY * half) * size, mapSizeX * size,
                      mapSizeY * size);
  mapScene = Make<MapScene>();
  mapScene->mapRoom = this;
  mapScene->offsetX = offsetX;
  mapScene->offsetY = offsetY;
  mapScene->Clone(mapSceneAsset);
  // Comes before the walls and edges are generated, so that these are made with the corridors
  // already marked.
  mapScene->FlagDoor(openList, openResourceItem);
  mapScene->GenerateStoneWallAndEdge();
  mapScene->CreateScene(mapRoomGird, &borderList);
  mapScene->UpdateCollider();
  // Enters the room's open cells in the level's table, which CanPath and so NearestGround read.
  for (LVector2 cell : mapScene->walkableList) MapManager::SetPathData(LevelCell(cell));
  PlacePlayers();
}

LVector2 MapRoom::NearestGround(LVector2 pos) const {
  LVector2 nearest = pos;
  LFloat least = 1000;
  for (int x = 0; x < mapSizeX; x++)
    for (int y = 0; y < mapSizeY; y++) {
      LVector2 place = MapManager::GetPos(LevelCell({x, y}));
      // Only a strictly shorter distance wins, so of equally near cells the first is kept, the one
      // with the lowest x and then y. Ground 1000 units away or more isn't considered.
      if (!MapManager::CanPath(place) || LVector2::Distance(place, pos) >= least) continue;
      least = LVector2::Distance(place, pos);
      nearest = place;
    }
  return nearest;
}

LVector2 MapRoom::RandPos() const {
  const List<LVector2>& cells = mapScene->walkableList;
  // A cell, not a position: GetPos has to turn it into one. The list belongs to mapScene, so
  // CreateScene must have run.
  return LevelCell(AnyOf(cells));
}
