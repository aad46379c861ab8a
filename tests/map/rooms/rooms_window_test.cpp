// Rooms as they reach the screen. The pictures stay in build/rooms/.
#include <SDL.h>

#include <filesystem>
#include <regex>

#include "actors/hero/actor_player.h"
#include "core/math/lrandom.h"
#include "core/services/camera_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "engine/animation/tween.h"
#include "engine/app.h"
#include "engine/graphics/frame.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/window.h"
#include "engine/graphics/world_camera.h"
#include "engine/input.h"
#include "engine/routine.h"
#include "engine/screen.h"
#include "engine/storage/resources.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "map/rooms/room_file.h"
#include "startup/start.h"
#include "tests/folder.h"
#include "ui/windows/loading.h"

namespace {
// Draws rooms and whole game scenes into an offscreen window and judges the pixels read back from
// it. Open has to come first, because Draw, StartGame and the frame loops work on that window and
// its size. Draw swaps the scene for a single room and also keeps its picture, while the game
// tests run real frames instead. Map, scene, routines, tweens and input are global state, so
// TearDown clears them for the next test.
class RoomsOnScreen : public testing::Test {
 protected:
  void SetUp() override {
    // SDL reads these hints when it starts video and audio, so they have to be set before Open
    // makes a window.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    Prefab::SetReader(ReadResource);
    std::filesystem::create_directories("build/rooms");
  }
  // The scene and the graphics go while the window still exists, and the window goes last. The
  // scene type is a static that Draw changes, so it is put back as well.
  void TearDown() override {
    MapManager::Clear();
    SceneTree::Clear();
    ClearRoutines();
    Tween::Clear();
    Input::Clear();
    ReleaseGraphics();
    CloseWindow();
    MapManager::sceneType = SceneType::Login;
  }
  void Open(int width, int height) {
    ASSERT_TRUE(OpenWindow("test", width, height));
    Screen::SetPixels(WindowPixels());
  }

  // The whole room without its fog, so many units high.
  Pixels Draw(const MapSceneAsset& asset, const std::string& file, float height) {
    MapManager::Clear();
    // The list is copied first, so that destroying a node can't disturb the walk over its
    // siblings.
    for (Node* earlier : std::vector(SceneTree::Current()->Children())) earlier->Destroy();
    MapManager::sceneType = SceneType::Level;
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Normal, 100, 100);
    MapManager::CreateScene(room, asset);
    room->mapScene->roomMask->node->SetActive(false);
    // Drifting particles would get into the pictures and into the comparison of pixels.
    for (ParticleSystem* air : SceneTree::Current()->GetAll<ParticleSystem>()) air->node->SetActive(false);
    auto* camera = Node::Create("camera")->Add<WorldCamera>();
    // The height is in world units, 0.2 to a cell. Half of it is scaled by the ratio of the
    // smallest screen height to the present one.
    camera->size = height / 2 * Screen::smallest.y / Screen::Size().y;
    // The room's corner lies at cell 100, 100. A room 65 cells wide therefore has its middle at
    // (100 + 32.5) * 0.2 = 26.5.
    camera->node->position = {(100 + room->mapSizeX / 2.f) * 0.2f, (100 + room->mapSizeY / 2.f) * 0.2f, -100};
    SceneTree::Update();
    DrawFrame();
    Pixels picture = ReadWindow();
    EXPECT_TRUE(SavePng(picture, "build/rooms/" + file + ".png"));
    return picture;
  }

  TestFolder folder;
};

// 256 patches of a ground, one for each way in which a cell's eight neighbours may continue it.
struct Neighbours {
  // 16 by 16 patches of 4 cells make 64, and one more empty row and column close the last patches
  // off, which gives 65.
  static constexpr int blocks = 16, size = blocks * 4 + 1;
  // In each patch of 4 by 4 cells, row 0 and column 0 stay empty and keep it apart from the next.
  // The middle of the remaining 3 by 3 is always ground, and the patch's number says, bit by bit,
  // which of the eight around it are ground too. Cell (5, 1) is place 0 of patch 1, whose bit 0 is
  // set: ground. Cell (7, 3) is place 8, bit 7 of the same patch: empty.
  static bool IsGround(int x, int y) {
    int column = x % 4, row = y % 4;
    if (x < 0 || y < 0 || x >= size - 1 || y >= size - 1 || column == 0 || row == 0) return false;
    if (column == 2 && row == 2) return true;
    // The middle is place 4 and has no bit, so the places after it move down by one and fit into
    // eight bits.
    int place = (row - 1) * 3 + column - 1, bit = place - (place > 4);
    return (y / 4 * blocks + x / 4) >> bit & 1;
  }
  static std::string Room(const std::string& tiles, char letter) {
    std::string text = "tiles " + tiles + "\nmap\n";
    // The highest row is written first, since y grows upwards while text runs down.
    for (int y = size - 1; y >= 0; --y) {
      text += "  ";
      for (int x = 0; x < size; ++x) text += IsGround(x, y) ? letter : '.';
      text += "\n";
    }
    return text;
  }
};

// The greatest difference in one of the three lower bytes; the fourth is ignored. 0x102030 against
// 0x10205A gives 42.
int Difference(uint32_t a, uint32_t b) {
  int most = 0;
  for (int shift : {0, 8, 16}) most = std::max(most, std::abs(int(a >> shift & 255) - int(b >> shift & 255)));
  return most;
}
}  // namespace

TEST_F(RoomsOnScreen, GroundHasNoSeamsWhateverLiesAroundIt) {
  // Each cell gets exactly 20 pixels, so the window is 65 * 20 = 1300 wide and high, and cell
  // borders fall between pixels.
  constexpr int cell = 20, side = Neighbours::size * cell;
  Open(side, side);
  const std::pair<const char*, char> sheets[] = {{"World1", '#'}, {"World1", '~'}, {"World1", ','}, {"World2", '#'},
                                                 {"World2", '~'}, {"World2", ','}, {"World3", ','}, {"World4", '#'},
                                                 {"World4", '~'}, {"World7", '~'}, {"World8", '#'}, {"World9", ','}};
  for (auto [tiles, letter] : sheets) {
    int shift = letter == '#';  // cells by which it is drawn higher
    // A room text that can't be read ends the test with the reader's message.
    auto refuse = [](int, int, const std::string& text) { throw std::runtime_error(text); };
    MapSceneAsset asset = ReadRoom(Neighbours::Room(tiles, letter), &TileSet::Get, refuse).asset;
    std::string name = std::string(tiles) + (letter == '#' ? "_walls" : letter == '~' ? "_water" : "_patches");
    Pixels picture = Draw(asset, name, Neighbours::size * 0.2f);
    int worst = 0;
    // Both loops begin at 1 because each cell is compared with the one to its left and the one
    // below. Ground drawn a cell higher loses the top row, which would lie outside the picture.
    for (int y = 1; y < Neighbours::size - shift; ++y)
      for (int x = 1; x < Neighbours::size; ++x)
        for (bool isAcross : {true, false}) {
          if (!Neighbours::IsGround(x, y) || !Neighbours::IsGround(x - isAcross, y - !isAcross)) continue;
          // Picture rows count downwards. Cell row 1 begins at pixel 1300 - 2 * 20 = 1260, or at
          // 1240 when it is drawn one cell higher.
          int steps = 0, left = x * cell, top = side - (y + shift + 1) * cell;
          for (int i = 0; i < cell; ++i)
            steps += isAcross ? Difference(picture.At(left - 1, top + i), picture.At(left, top + i)) > 40
                              : Difference(picture.At(left + i, top + cell - 1), picture.At(left + i, top + cell)) > 40;
          worst = std::max(worst, steps);
        }
    EXPECT_LE(worst, 3) << name << ": pixels of a cell's side that don't go on in the next cell";
  }
}

TEST_F(RoomsOnScreen, TheFogOpensAndTheHeroRunsUnderTheThumbAndAroundWater) {
  Open(667, 375);
  StartGame();
  auto run = [](float seconds) {
    for (float passed = 0; passed < seconds; passed += 1 / 30.f) RunFrame(1 / 30.f);
  };
  run(0.5f);  // texts and tables
  GameData::isGuide = false;
  MapManager::EnterTestRoom();
  run(0.6f);
  auto light = [](const Pixels& picture) {
    int64_t sum = 0;
    for (uint32_t color : picture.data) sum += (color & 255) + (color >> 8 & 255) + (color >> 16 & 255);
    return sum;
  };
  while (Loading::Instance->node->IsActive()) run(0.05f);
  int64_t foggy = light(ReadWindow());
  run(3);
  Pixels open = ReadWindow();
  SavePng(open, "build/rooms/first_steps.png");
  // The opened view has to be more than a tenth brighter than the one taken as soon as the loading
  // screen had gone.
  EXPECT_GT(light(open), foggy * 11 / 10);

  Ptr<ActorPlayer> hero = ClientData::actorPlayer;
  LVector2 start = hero->logicPosition;
  InputScript("1 down 1 -200 -90").Play(1);
  run(0.8f);
  EXPECT_GT((hero->logicPosition - start).Magnitude(), 0.3_lf);
  EXPECT_TRUE(MapManager::CanPath(hero->logicPosition));
  // The finger from the script would otherwise go on steering him during the walk below.
  Input::Clear();

  for (Ptr<BaseObject> object : GameData::baseObjects)
    if (auto foe = As<ActorBase>(object); foe && foe != hero) foe->Kill();
  hero->SetMoveState(false);
  hero->SetPosition(MapManager::GetPos({118, 107}));
  LVector2 wanted = MapManager::GetPos({125, 107});  // behind the pond
  hero->movement->MoveTo(wanted);
  // The check in each frame catches a path that cuts across the water, which a look at the end
  // alone would miss.
  for (int i = 0; i < 400 && !hero->movement->arrive; ++i) {
    RunFrame(1 / 30.f);
    ASSERT_TRUE(MapManager::CanPath(hero->logicPosition));
  }
  EXPECT_LT(LVector2::Distance(hero->logicPosition, wanted), 0.06_lf);
  // The camera gets a second to catch up with him before the two are compared.
  run(1);
  Vec3 camera = CameraManager::Instance()->trans->WorldPosition();
  EXPECT_NEAR(camera.x, hero->logicPosition.x.ToFloat(), 0.05f);
}

// For looking at them: ROOMS=W3_ window_tests --gtest_also_run_disabled_tests --gtest_filter=*EveryRoom
TEST_F(RoomsOnScreen, DISABLED_EveryRoom) {
  Open(1200, 800);
  StartGame();
  for (int i = 0; i < 15; ++i) RunFrame(1 / 30.f);  // tables, and a hero whom altars can ask
  SceneTree::Permanent()->SetActive(false);         // the title and the game's own camera
  std::regex wanted(std::getenv("ROOMS") ? std::getenv("ROOMS") : "");
  for (const auto& file : std::filesystem::recursive_directory_iterator("assets/MapConfig")) {
    // The name is the path below the folder without its extension, and ROOMS may match any part of
    // it.
    std::string name = file.path().lexically_relative("assets/MapConfig").replace_extension();
    if (file.path().extension() != ".room" || !std::regex_search(name, wanted)) continue;
    const MapSceneAsset& room = MapSceneAsset::Load(name);
    // The window is 3 to 2, so the width sets the height too. A room of 60 by 30 cells gets
    // max(33, 41) = 41 cells, and 61.5 fit across.
    Draw(room, file.path().stem(), 0.2f * float(std::max(room.mapSizeY + 3, room.mapSizeX * 2 / 3 + 1)));
  }
}
