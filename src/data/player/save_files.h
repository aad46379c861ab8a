// The two files of a player's saves, and what becomes of them. An older or newer game may have written them, and
// another computer may put its own in their place at any time, one before the other: a save keeps a copy of whatever it
// would otherwise lose.
#pragma once
#include "proto/game.pb.h"

// What the player should know about his saves.
enum class SaveNotice { None, CannotRead, CannotWrite, DamagedProfile, DamagedRun, RunAlone, OtherComputer };

// What a player finds who comes back.
struct SavedGame {
  GameOldProto::UserData profile;
  GameOldProto::BattleData run;
};

struct SaveFiles {
  struct Found {
    std::optional<GameOldProto::UserData> profile;
    std::optional<GameOldProto::BattleData> run;  // that was saved with it
  };
  static Found Read();
  static bool AreReadable();  // or nothing is saved over them

  // Both, or only the profile while its run can't be, or neither. True once all of it is on the disk.
  static bool Write(const SavedGame& saves);

  static inline SaveNotice notice = SaveNotice::None;  // until he has read it
};
