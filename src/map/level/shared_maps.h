// The maps of one room that friends meet in: the hunt for a boss, and the arena of the last survivor.
#pragma once

namespace MapManager {
// Any world's boss, with friends or as the event of the home; an arena for the last survivor.
void EnterMultBattleBoss();
void EnterMultChickenBattle();
}  // namespace MapManager
