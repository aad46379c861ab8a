// Friends play by the same rules and the same content, or their battles would part in silence.
#pragma once
#include "proto/game.pb.h"

struct GameVersion {
  static void Mark(GameOldProto::RoomInfo& room);
  static bool IsOwn(const GameOldProto::RoomInfo& room);
};
