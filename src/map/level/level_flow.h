// A run, from gate to gate.
#pragma once
#include <cstdint>

#include "map/level/level_state.h"

namespace MapManager {
// A run begins, or goes on, where it stands.
void EnterRoguelike(bool UpdateNew);
void EnterRoguelikeLevel(uint32_t world, uint32_t level, uint32_t levelStep, LevelType levelType);
void EnterRoguelikeBoss(uint32_t world, uint32_t level, uint32_t levelStep);
// Through an exit: to the next sub-level, the next level, or the end of the run.
void EnterRoguelikeNextLevel();
// The game is closed, or may be: what he has found in a run that can't go on later is kept.
void PutAway();
// Keeps the best place that a run has reached.
void SaveRecord();
}  // namespace MapManager
