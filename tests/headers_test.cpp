// What rests on what. README.md lists the folders in this order.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {
const std::vector<std::string> layers = {"engine", "proto", "core",     "data",   "net", "map",    "actors",
                                         "skills", "scene", "monsters", "bosses", "ui",  "startup"};

// The sources of core that still know what they move, and how far they look.
const std::map<std::string, std::string> lookouts = {
    {"core/contacts/collider2d.cpp", "map"},    {"core/contacts/ephysics2d.cpp", "actors"},
    {"core/contacts/qtree.cpp", "map"},         {"core/services/camera_manager.cpp", "actors"},
    {"core/simulation/base_object.cpp", "map"}, {"core/simulation/game_logic.cpp", "actors"},
};

int LayerOf(const std::string& path) {
  auto found = std::find(layers.begin(), layers.end(), path.substr(0, path.find('/')));
  return found == layers.end() ? -1 : int(found - layers.begin());
}

// The highest layer that a file may include.
int ReachOf(const std::string& path) {
  if (auto lookout = lookouts.find(path); lookout != lookouts.end()) return LayerOf(lookout->second);
  bool isFree = path.ends_with(".cpp") && LayerOf(path) > LayerOf("core");
  return isFree ? int(layers.size()) : LayerOf(path);
}
}  // namespace

TEST(Headers, LookOnlyDownAndSoDoTheSourcesOfEngineAndCore) {
  int looks = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    std::string path = std::filesystem::relative(entry.path(), "src");
    if (LayerOf(path) < 0 || !entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      constexpr std::string_view include = "#include \"";
      if (!line.starts_with(include)) continue;
      EXPECT_LE(LayerOf(line.substr(include.size())), ReachOf(path)) << path << ": " << line;
      looks++;
    }
  }
  EXPECT_GT(looks, 500);
}
