/*
 * Gives a door its two kinds of trigger, a strip and an area, and acts when an actor touches one.
 * The strip makes its door the hero's latest and enters the room; the area then starts what the
 * room holds, but only for a hero whose latest door is this one. Any actor is also registered in
 * the room.
 */
#include "map/doors/door_side.h"

#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "core/contacts/collider2d.h"
#include "map/doors/map_room_door.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"

namespace {
constexpr LFloat cell = MapManager::textSize;
}  // namespace

void DoorSide::SetData(Ptr<MapRoomDoor> door, Ptr<MapRoom> room, bool isArea) {
  mapRoomDoor = door;
  mapRoom = room;
  isCreate = isArea;
  isStatic = true;
  SetPosition(door->logicPosition);
  layer = LayerType::Terrain;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  LVector2 place = MapManager::GetGrid(door->logicPosition);
  LFloat half = LFloat::half, width = room->mapSizeX, height = room->mapSizeY;
  LFloat toMiddleX = (room->offsetX + width * half - place.x - half) * cell;
  LFloat toMiddleY = (room->offsetY + height * half - place.y - half) * cell;
  // Offsets count from the door's cell. In a room 10 high, a door above lies at row 10, so two
  // cells back is row 8, the second from the top; a door below lies at row 0, and one cell on is
  // row 1.
  if (isCreate) m_collider2DBase->SetSize((width - 4) * cell, (height - 4) * cell, toMiddleX, toMiddleY);
  else if (IsUpOrDown(door->direct))
    m_collider2DBase->SetSize((width - 2) * cell, cell, toMiddleX, place.y == room->offsetY ? cell : -2 * cell);
  else m_collider2DBase->SetSize(cell, (height - 2) * cell, place.x == room->offsetX ? cell : -2 * cell, toMiddleY);
}

void DoorSide::ColliderEnter(Ptr<Collider2DBase> other) {
  Ptr<ActorBase> actor = As<ActorBase>(other->owner);
  if (!actor) return;
  if (Ptr<ActorPlayer> hero = As<ActorPlayer>(actor)) LetIn(*hero);
  BattleUtil::EnterRoom(actor, mapRoom);
}

void DoorSide::LetIn(ActorPlayer& hero) {
  if (!isCreate) {
    hero.mapRoomDoor = mapRoomDoor;
    mapRoomDoor->EnterRoom(mapRoom);
  } else if (hero.mapRoomDoor == mapRoomDoor) {
    mapRoom->EnterCreate(&hero);
  }
}
