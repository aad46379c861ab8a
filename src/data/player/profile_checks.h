// What a profile must be before the game plays with it.
#pragma once
#include "proto/game.pb.h"

// False for one that is damaged or cut off. A whole one may come from another version of the game: what this one
// doesn't know rests, and every count is held within what the menus can show. Levels and points stay: they are cut
// where they are used, and count again in the version that knows them.
bool AdmitProfile(GameOldProto::UserData& profile);
void LetUnknownParcelsRest(GameOldProto::UserData& profile);  // with their places; also found in a run that ends here
// As it stands in a file or a copy, with what rests.
GameOldProto::UserData AsSaved(GameOldProto::UserData profile);

// For a member of a room, who tells of himself: nobody is stronger than the tables allow.
void HoldToTables(GameOldProto::PlayerInfo& member);
