/*
 * Starts either the baking of resources or the game, by the command line. Baking ends the program
 * with 0, or 1 when it is refused; an exception from either way is printed and gives 2. For the
 * game, the general options are parsed first, then a leading --room is taken, and anything left is
 * an error. The start itself runs inside RunApp.
 */
#include <iostream>

#include "core/simulation/game_logic.h"
#include "data/baking/bake_steps.h"
#include "data/baking/tables_bake.h"
#include "engine/app.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "net/game_version.h"
#include "net/lan/lan_client.h"
#include "net/room.h"
#include "startup/start.h"
#include "startup/test_room.h"
#include "ui/windows/loading.h"

constexpr const char* help = R"(three-elements [OPTION]...
  --room NAME           opens one room of assets/MapConfig/, with the developers' keys
  --offscreen           without a screen, a sound or a wait between two pictures
  --size WIDTHxHEIGHT   of the window: 1334x750
  --input FILE          plays touches and keys; tests/play/ has examples
  --picture FRAME:FILE  saves that picture as PNG; may be given several times
  --until FRAME         ends after that picture

three-elements --bake ASSETS RESOURCES [--strict | --release]
  --strict              refuses also missing pictures, sounds and translations
  --release             the same, and notes what a release must know of this one (see tools/release)
)";

int main(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    if (std::ranges::find(arguments, "--help") != arguments.end()) {
      std::cout << help;
      return 0;
    }
    if (arguments.size() >= 3 && arguments[0] == "--bake") {
      SetResourceFolder(arguments[2]);
      // Looked for only in the last place, so the two modes cannot be combined; a release is
      // strict by itself.
      bool isRelease = arguments.back() == "--release";
      Baker baker(arguments[1], arguments[2], isRelease || arguments.back() == "--strict");
      // A refused bake leaves before anything is noted for a release.
      if (!Bake(baker, BakeSteps())) return 1;
      if (isRelease) {
        GameVersion::NoteRelease(baker);
        NoteOwnedRows(baker);
      }
      return 0;
    }
    AppOptions options = AppOptions::Parse(arguments);
    options.isPaused = []() -> bool { return GameLogic::isPause; };
    std::string room;
    // Without a name the option stays in the list and is refused below as unknown.
    if (arguments.size() >= 2 && arguments[0] == "--room") {
      room = arguments[1];
      arguments.erase(arguments.begin(), arguments.begin() + 2);
    }
    if (!arguments.empty()) throw std::runtime_error("unknown option " + arguments[0]);
    return RunApp(options, "Three Elements", [&] {
      // The order matters: the game is started before the loading window is asked to refuse a
      // second one, and that refusal returns before the network client starts or a test room
      // opens.
      StartGame();
      if (!options.offscreen) {  // unwatched runs share a machine and its saves, and take the port only to use it
        if (!HoldPersistentFolder()) return Loading::Instance->RefuseSecondGame();
        Room::lanClient->Start();
      }
      if (!room.empty()) TestRoom::OpenAtStart(room);
    });
  } catch (const std::exception& error) {
    std::cerr << "three-elements: " << error.what() << "\n";
    return 2;
  }
}
