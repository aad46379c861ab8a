// A level of twelve rooms of 40 x 30 cells, built as a run without pictures and as a player sees it.
#include <benchmark/benchmark.h>

#include "engine/graphics/atlas.h"
#include "map/map_manager.h"
#include "map/map_room.h"
#include "map/map_scene.h"
#include "map/room_file.h"

namespace {
// One room is written as text and parsed once, and the timed loop makes twelve scenes from the
// asset. Each scene goes through the same steps in a fixed order, from its offsets and its room to
// the clone of the asset and the colliders. MapManager::Clear counts in the time, the clearing of
// the node tree does not.
std::string LargeRoom() {
  std::string text = "tiles World1\nmap\n";
  for (int y = 0; y < 30; ++y) {
    text += "  ";
    for (int x = 0; x < 40; ++x) {
      bool isFrame = x < 2 || y < 2 || x > 37 || y > 27;
      // The first rule that fits wins, so the frame stays closed whatever the patterns say. Cell
      // (20, 10) fits none of the others, and 30 is a multiple of 3, so it becomes ','.
      text += isFrame                     ? '#'
              : (x * 7 + y * 5) % 11 == 0 ? '#'
              : (x / 4 + y / 3) % 5 == 0  ? '~'
              : (x + y) % 3               ? '.'
                                          : ',';
    }
    text += '\n';
  }
  return text;
}

void BuildLevel(benchmark::State& state) {
  auto refuse = [](int, int, const std::string& text) { throw std::runtime_error(text); };
  MapSceneAsset asset = ReadRoom(LargeRoom(), &TileSet::Get, refuse).asset;
  MapManager::sceneType = SceneType::Level;
  for (auto _ : state) {
    MapManager::Clear();
    for (int i = 0; i < 12; ++i) {
      Ptr<MapScene> scene = Make<MapScene>();
      // Set before the room, which takes the same offsets: scene 7 lies at (220, 130).
      scene->offsetX = 100 + i % 4 * 40, scene->offsetY = 100 + i / 4 * 30;
      scene->mapRoom = Make<MapRoom>(RoomType::Normal, scene->offsetX, scene->offsetY);
      scene->Clone(asset);
      scene->GenerateStoneWallAndEdge();
      scene->CreateScene(nullptr, nullptr);
      scene->UpdateCollider();
    }
    state.PauseTiming();
    SceneTree::Clear();
    state.ResumeTiming();
  }
}
BENCHMARK(BuildLevel)->Unit(benchmark::kMillisecond);
}  // namespace
BENCHMARK_MAIN();
