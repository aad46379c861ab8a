// What a profile must be before the game plays with it.
#pragma once
#include "proto/game.pb.h"

// False for one that is damaged or cut off. A whole one may come from another version of the game: what this one can't
// use is dropped, and every count held within what the menus can show. Levels and points stay: they are cut where they
// are used, and count again in the version that knows them.
bool AdmitProfile(GameOldProto::UserData& profile);
// The same for a run. Missing worlds are drawn.
bool AdmitRun(GameOldProto::BattleData& run);

// For a member of a room, who tells of himself: nobody is stronger than the tables allow.
void HoldToTables(GameOldProto::PlayerInfo& member);
