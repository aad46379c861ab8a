#pragma once

namespace MapManager {
// The first map after the start: the home, or the run under way. The title stays until it stands.
void LoginEnter();
void EnterHome(bool isInit);
}  // namespace MapManager
