// From one scene to the next, behind the cover.
#pragma once
#include <functional>
#include <string>

namespace MapManager {
// Puts "Scenes/" + resName in the place of the present scene; the callback builds the map in it, some pictures later.
void LoadScene(const std::string& resName, std::function<void()> callback);
}  // namespace MapManager
