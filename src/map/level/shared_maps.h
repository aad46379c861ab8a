#pragma once

namespace MapManager {
// Any world's boss, with friends or as the event of the home; an arena for the last survivor.
void EnterMultBattleBoss();
void EnterMultChickenBattle();
}  // namespace MapManager
