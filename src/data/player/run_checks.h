// What a saved run must be before the game plays it.
#pragma once
#include "proto/game.pb.h"

// False for one that is damaged. In one of another version, what this one doesn't know rests, and missing worlds are
// drawn.
bool AdmitRun(GameOldProto::BattleData& run);
// As it stands in a file, with what rests.
GameOldProto::BattleData AsSaved(GameOldProto::BattleData run);
