// Friends play by the same rules and the same content, or their battles would part in silence.
#pragma once
#include "proto/game.pb.h"

struct GameVersion {
  static void Mark(GameOldProto::RoomInfo& room);
  static bool IsOwn(const GameOldProto::RoomInfo& room);
  // Whoever hosts without a mark speaks the same protocol, and may know none of what this game adds to it.
  static bool IsMarked(const GameOldProto::RoomInfo& room) { return !room.content_hash().empty(); }
};
