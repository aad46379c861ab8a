// The run in its saved form: a new one, the one that is played, and its place on the level map.
#pragma once
#include "proto/game.pb.h"

namespace LocalData {
void NewBattleData(GameOldProto::GameMode gameMode);  // doesn't save
void PlaceRun();                                      // the level map stands where the run does
GameOldProto::BattleData RunningBattle();
}  // namespace LocalData
