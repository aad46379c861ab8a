// What a profile must be before the game plays with it.
#pragma once
#include "proto/game.pb.h"

// False for one that is damaged or cut off. In a whole one every hero stands once afterwards, and the chosen one is a
// hero that this version of the game knows; all else that it doesn't know stays in the profile.
bool AdmitProfile(GameOldProto::UserData& profile);

// For a profile from outside: drops what has no row, and holds every count within what the menus can show.
void DropUnknown(GameOldProto::UserData& profile);

// For a member of a room, who tells of himself: nobody is stronger than the tables allow.
void HoldToTables(GameOldProto::PlayerInfo& member);
