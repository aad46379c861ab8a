// The first map after the start, and coming home: to the camp on the windowsill, or, for a new player, to the tutorial.
#pragma once

namespace MapManager {
// The first map after the start: the home, or the run under way. The title stays until it stands.
void LoginEnter();
void EnterHome(bool isInit);
}  // namespace MapManager
