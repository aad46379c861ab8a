/*
 * Joins two rooms at a doorway two cells wide. It places the triggers and the picture, passes
 * entering and leaving on to the rooms, and answers whether two positions are connected through
 * the opening. For a cage it bars two cells and frees them when the fight is over. It listens to
 * events from its construction until Kill, which must be called to end that.
 */
#include "map/doors/map_room_door.h"

#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "map/doors/door_lock.h"
#include "map/doors/door_side.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"

MapRoomDoor::MapRoomDoor(Side direct, LVector2 cell, Ptr<MapRoom> room1, Ptr<MapRoom> room2)
    : direct(direct), room1(room1), room2(room2), logicPosition(MapManager::GetPos(cell)) {
  EventSystem::AddEvent(EventType::CageOver, {this, &MapRoomDoor::OnCageOver});
  EventSystem::AddEvent(EventType::EnterRoom, {this, &MapRoomDoor::OnEnterRoom});
}

void MapRoomDoor::Kill() {
  EventSystem::RemoveEvent(EventType::CageOver, {this, &MapRoomDoor::OnCageOver});
  EventSystem::RemoveEvent(EventType::EnterRoom, {this, &MapRoomDoor::OnEnterRoom});
}

LVector2 MapRoomDoor::CellOf(const MapRoom& room, Side direct, int slot) {
  // Up and Right give the first cell beyond the room, Down and Left its own first row or column.
  // For a room at (20, 30), 12 by 10, slot 5 is (25, 40) above and (25, 30) below.
  if (IsUpOrDown(direct)) return {room.offsetX + slot, room.offsetY + (direct == Side::Up ? room.mapSizeY : 0)};
  return {room.offsetX + (direct == Side::Right ? room.mapSizeX : 0), room.offsetY + slot};
}

// Each cage knows only of its own bars.
bool MapRoomDoor::IsBarred() const { return room1->IsShut() || room2->IsShut(); }

// From the middle of the border between the two rooms: x along it, y across.
LVector2 MapRoomDoor::Way(LVector2 pos) const {
  constexpr LFloat half = MapManager::textSize / 2;
  LVector2 way = pos - logicPosition;
  if (!IsUpOrDown(direct)) std::swap(way.x, way.y);
  // The position is the centre of the first of two cells, so the middle of the opening is half a
  // cell further along, and the border half a cell back.
  return way + LVector2(-half, half);
}

bool MapRoomDoor::SharesSill(LVector2 a, LVector2 b) const {
  constexpr LFloat cell = MapManager::textSize;
  auto isOnSill = [&](LVector2 way) { return LMath::Abs(way.x) <= cell && LMath::Abs(way.y) <= cell; };
  return !IsBarred() && (isOnSill(Way(a)) || isOnSill(Way(b)));
}

// Tells whether the straight line from a to b passes through the opening.
bool MapRoomDoor::Joins(LVector2 a, LVector2 b) const {
  if (SharesSill(a, b)) return true;
  if (IsBarred()) return false;
  LVector2 from = Way(a), to = Way(b);
  if ((from.y < 0) == (to.y < 0)) return true;  // one of them has come through, and isn't listed there yet
  // The signs of y differ here, so the divisor can't be zero. In cells, from (-2, -1) to (4, 3)
  // the line crosses at -2 + 6 * 1/4 = -0.5, within the one cell allowed to either side.
  LFloat crossing = from.x + (to.x - from.x) * (from.y / (from.y - to.y));
  return LMath::Abs(crossing) <= MapManager::textSize;
}

MapRoomDoor::Cells MapRoomDoor::LockedCells() const {
  LVector2 cell = MapManager::GetGrid(logicPosition);
  // Above and on the right the door's cell lies beyond the border; one step back sets the bars
  // inside the room.
  if (direct == Side::Up) cell.y -= 1;
  if (direct == Side::Right) cell.x -= 1;
  return {cell, cell + (IsUpOrDown(direct) ? LVector2(1, 0) : LVector2(0, 1))};
}

void MapRoomDoor::CreateCageLock() {
  auto [first, second] = LockedCells();
  for (LVector2 cell : {first, second}) {
    // Both the path data and the obstacles are changed, and OnCageOver has to undo both for the
    // same cells.
    MapManager::SetPathData(cell, false);
    MapManager::mapObstacles.Add(MapManager::Key(cell));
  }
  isOpen = false;
  constexpr Vec2 viewOffsets[] = {{-0.3f, -1.3f}, {-0.3f, 0.5f}, {0.3f, 0}, {-1.3f, 0}};  // cells
  Vec2 shift = viewOffsets[int(direct) - 1] * MapManager::textSize.ToFloat();
  Vec3 at = logicPosition.ToVector3();
  auto place = [&](const Prefab* prefab) {
    if (!prefab) return;
    Node* lock = prefab->Instantiate(nullptr);
    lock->position = {at.x + shift.x, at.y + shift.y, 0};
    // The stakes wait for the same room as OnCageOver, so picture and passage open on one event.
    lock->Get<DoorLock>()->cage = room1;
  };
  ResourceManager::Instance()->LoadMapItem(IsUpOrDown(direct) ? "Door/RoomLock_H" : "Door/RoomLock_V", place);
}

bool MapRoomDoor::HasBarsOn(LVector2 cell) const {
  auto [first, second] = LockedCells();
  return !isOpen && (cell == first || cell == second);
}

void MapRoomDoor::OnCageOver(const EventData& cage) {
  if (cage.data.Get<Ptr<MapRoom>>() != room1) return;
  auto [first, second] = LockedCells();
  for (LVector2 cell : {first, second}) {
    MapManager::SetPathData(cell);
    MapManager::mapObstacles.Remove(MapManager::Key(cell));
  }
  isOpen = true;
}

void MapRoomDoor::OnEnterRoom(const EventData& event) { LeaveRoom(event.data.Get<Ptr<MapRoom>>()); }

LVector2 MapRoomDoor::FogPoint() const {
  return logicPosition + (IsUpOrDown(direct) ? LVector2(0.1_lf, 0) : LVector2(0, 0.3_lf));
}

// Takes the room that was entered; the one across the door is left. A room that isn't on this door
// changes nothing.
void MapRoomDoor::LeaveRoom(Ptr<MapRoom> room) {
  if (room == room1) room2->Leave(FogPoint());
  else if (room == room2) room1->Leave(FogPoint());
}

void MapRoomDoor::EnterRoom(Ptr<MapRoom> room) {
  room->Enter(logicPosition);
  for (Ptr<MapRoom> other : {room1, room2})
    if (other != room) other->Leave(FogPoint());
}

void MapRoomDoor::CreateDoor() {
  for (Ptr<MapRoom> room : {room1, room2})
    for (bool isArea : {false, true}) Make<DoorSide>(room)->SetData(this, room, isArea);
  // Treats the hero's present room as just entered, so that the room across starts out as left.
  LeaveRoom(ClientData::actorData->mapRoom);
  LoadAssets();
}

void MapRoomDoor::LoadAssets() {
  std::string name = (IsUpOrDown(direct) ? "Door/MapDoorH" : "Door/MapDoorV") + std::to_string(MapManager::currWorld);
  ResourceManager::Instance()->LoadMapItem(name, [this](const Prefab* step) {
    if (!step) return;
    // Grid positions are cell centres, so half a cell less gives the corner from which the picture
    // is laid.
    LVector2 corner = MapManager::GetPos(MapManager::GetGrid(logicPosition) - LVector2(LFloat::half, LFloat::half));
    step->Instantiate(nullptr)->position = corner.ToVector3();
  });
}
