// How a run goes on from level to level.
#pragma once
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "map/level/level_state.h"
#include "proto/game.pb.h"

class ActorBase;

namespace BattleUtil {
void Reset(GameOldProto::GameMode gameMode);  // draws the worlds of a run that has just begun
List<uint32_t> GetRandWorlds();               // one for each level but the last: world 1, then others by chance
List<LevelType> GetLeveType(const List<LevelType>& levelTypes);
int GetBonusRate(const List<LevelType>& levelTypes);  // of 10,000
int GetEliteRate(const List<LevelType>& levelTypes);
void DoorEnterNext(Ptr<ActorBase> actor, LevelType levelType);
void CheckLevelResult(Ptr<ActorBase> actor);  // a boss has fallen
}  // namespace BattleUtil
