// Friends play by the same rules and the same content, or their battles would part in silence.
#pragma once
#include "proto/game.pb.h"

class Baker;

struct GameVersion {
  static void Mark(GameOldProto::RoomInfo& room);
  static bool IsOwn(const GameOldProto::RoomInfo& room);
  // Whoever hosts without a mark speaks the same protocol, and may know none of what this game adds to it.
  static bool IsMarked(const GameOldProto::RoomInfo& room) { return !room.content_hash().empty(); }

  // Online only the number keeps games of other rules apart. Throws when the rules have changed since the last release
  // and the number hasn't grown; otherwise the next release is held against this one.
  static void NoteRelease(const Baker& baker);
};
