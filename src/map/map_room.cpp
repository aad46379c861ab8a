/*
 * Gives each new room a random id that no listed room has, and lists it.
 */
#include "map/map_room.h"
#include "core/lrandom.h"

MapRoom::MapRoom(RoomType roomType, int offsetX, int offsetY) : roomType(roomType), offsetX(offsetX), offsetY(offsetY) {
  do roomId = LRandom::Range(0, 10000);
  while (roomDic.Contains(roomId));
  roomDic.Set(roomId, this);
}
