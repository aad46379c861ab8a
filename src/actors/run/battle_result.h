// The end of a battle, and what it brings home.
#pragma once
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "proto/game.pb.h"

class ActorBase;
class ActorData;

enum class LevelResultEnum { Victory, Fail };

namespace BattleUtil {
void CheckGameResult();  // of friends and rivals
// Counts once, and books the run.
void ShowResult(LevelResultEnum result, uint32_t level, uint32_t sublevel);
// Puts what was gathered into the profile and ends the run, but doesn't save. Returns the cutlery and parcels without a
// free place there.
List<uint32_t> BookRun(const GameOldProto::BattleData& run);
// Out of a shared battle before its end. What he has found is his, but in the arena nothing is.
void LeaveTogether();
void EndTogether(LevelResultEnum result, uint32_t level, uint32_t sublevel);
void CountSurviveTime();

void AddGoldCoin(Ptr<ActorBase> actor, uint32_t num);
void AddBlueCoin(Ptr<ActorBase> actor, uint32_t num);
uint32_t GetMonsterKillCount(const ActorData& actorData);
}  // namespace BattleUtil
