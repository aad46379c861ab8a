// What rests on what. README.md lists the folders in this order.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {
const std::vector<std::string> layers = {"engine", "proto",  "core",  "data",     "net",    "map",
                                         "actors", "skills", "scene", "monsters", "bosses", "ui"};

int LayerOf(const std::string& path) {
  auto found = std::find(layers.begin(), layers.end(), path.substr(0, path.find('/')));
  return found == layers.end() ? -1 : int(found - layers.begin());
}
}  // namespace

TEST(Headers, LookOnlyDownAndTheEngineSeesOnlyItself) {
  int looks = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator("src")) {
    std::string path = std::filesystem::relative(entry.path(), "src");
    int own = LayerOf(path);
    if (own < 0 || !(own == 0 || path.ends_with(".h")) || !entry.is_regular_file()) continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      constexpr std::string_view include = "#include \"";
      if (!line.starts_with(include)) continue;
      EXPECT_LE(LayerOf(line.substr(include.size())), own) << path << ": " << line;
      looks++;
    }
  }
  EXPECT_GT(looks, 500);
}
