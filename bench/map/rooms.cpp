// A level of twelve rooms of 40 x 30 cells, built as a run without pictures and as a player sees it.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/graphics/atlas.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/window.h"
#include "engine/graphics/world_camera.h"
#include "engine/screen.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "map/rooms/room_file.h"

namespace {
// A room is written as text and parsed once, and the timed part builds twelve rooms from that one
// asset. Build clears the level before and lays the rooms out four by three. BuildLevel stops
// there, while BuildLevelAndShowIt also opens a window, adds a camera and draws a frame. Both
// clear the node tree with the timing paused, so each pass starts from an empty one.
std::string LargeRoom() {
  std::string text = "tiles World1\nmap\n";
  for (int y = 0; y < 30; ++y) {
    text += "  ";
    for (int x = 0; x < 40; ++x) {
      bool isFrame = x < 2 || y < 2 || x > 37 || y > 27;
      // The first rule that fits wins: the frame, two cells thick, then scattered blocks. Cell (5,
      // 4) gives 55, a multiple of 11, and so '#'; cell (8, 9) misses that rule, but 2 + 3 is a
      // multiple of 5 and gives '~'.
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

void Build(const MapSceneAsset& asset) {
  MapManager::Clear();
  MapManager::sceneType = SceneType::Level;
  for (int i = 0; i < 12; ++i) {
    // The steps equal a room's size, so neighbours touch without overlapping: room 5 starts at
    // (140, 130).
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Normal, 100 + i % 4 * 40, 100 + i / 4 * 30);
    MapManager::CreateScene(room, asset);
  }
}

void BuildLevel(benchmark::State& state) {
  auto refuse = [](int, int, const std::string& text) { throw std::runtime_error(text); };
  MapSceneAsset asset = ReadRoom(LargeRoom(), &TileSet::Get, refuse).asset;
  for (auto _ : state) {
    Build(asset);
    state.PauseTiming();
    SceneTree::Clear();
    state.ResumeTiming();
  }
}
BENCHMARK(BuildLevel)->Unit(benchmark::kMillisecond);

// With its textures read anew and everything sent to the graphics card.
void BuildLevelAndShowIt(benchmark::State& state) {
  auto refuse = [](int, int, const std::string& text) { throw std::runtime_error(text); };
  MapSceneAsset asset = ReadRoom(LargeRoom(), &TileSet::Get, refuse).asset;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (!OpenWindow("rooms", 1334, 750)) return state.SkipWithError("no window");
  Screen::SetPixels(WindowPixels());
  for (auto _ : state) {
    Build(asset);
    auto* camera = Node::Create("camera")->Add<WorldCamera>();
    // The middle of the level: cells 100 to 260 by 100 to 190, at 0.2 units each, reach from (20,
    // 20) to (52, 38).
    camera->node->position = {36, 29, -100};
    SceneTree::Update();
    DrawFrame();
    // Reading the pixels back waits for the painting, which so counts in the time.
    ReadWindow();
    state.PauseTiming();
    SceneTree::Clear();
    UnloadPictures();
    state.ResumeTiming();
  }
  // Graphics objects need the window's context, so they go before the window.
  ReleaseGraphics();
  CloseWindow();
}
BENCHMARK(BuildLevelAndShowIt)->Unit(benchmark::kMillisecond);
}  // namespace
BENCHMARK_MAIN();
