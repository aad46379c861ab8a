/*
 * Tells whether a room still waits and isn't full.
 */
#include "net/protocol.h"

#include "core/simulation/constants.h"

bool HasPlace(const GameOldProto::RoomInfo& room) {
  return room.room_status() == RoomStatus::Waiting && room.player_infos_size() < maxPlayer;
}
