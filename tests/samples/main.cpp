// Shows a scene of this folder as the game would: ./play --sample figures
#include <iostream>

#include "engine/app.h"
#include "engine/prefab.h"
#include "engine/storage/resources.h"

namespace {
// Only scenes come from this folder: "Scenes/figures" loses its first 7 characters and becomes
// tests/samples/figures.xml. Everything else is read as in the game.
std::optional<std::string> ReadSample(const std::string& path) {
  if (!path.starts_with("Scenes/")) return ReadResource(path);
  return ReadFile("tests/samples/" + path.substr(7) + ".xml");
}
}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    AppOptions options = AppOptions::Parse(arguments);
    if (arguments.size() != 2 || arguments[0] != "--sample")
      throw std::runtime_error("--sample wants the name of a scene in tests/samples");
    // Set before the app runs, because the scene is loaded through this reader. A failure ends
    // with a message and exit code 2.
    Prefab::SetReader(ReadSample);
    return RunApp(options, arguments[1], [&] { SceneTree::Load(arguments[1], nullptr); });
  } catch (const std::exception& error) {
    std::cerr << "samples: " << error.what() << "\n";
    return 2;
  }
}
