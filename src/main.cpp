#include <iostream>

#include "core/simulation/game_logic.h"
#include "core/start.h"
#include "core/test_room.h"
#include "data/baking/bake_steps.h"
#include "data/baking/tables_bake.h"
#include "engine/app.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "net/lan/lan_client.h"
#include "net/room.h"
#include "ui/windows/loading.h"

int main(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    if (arguments.size() >= 3 && arguments[0] == "--bake") {
      SetResourceFolder(arguments[2]);
      bool isRelease = arguments.back() == "--release";
      Baker baker(arguments[1], arguments[2], isRelease || arguments.back() == "--strict");
      if (!Bake(baker, BakeSteps())) return 1;
      if (isRelease) NoteOwnedRows(baker);
      return 0;
    }
    AppOptions options = AppOptions::Parse(arguments);
    options.isPaused = []() -> bool { return GameLogic::isPause; };
    std::string room;
    if (arguments.size() >= 2 && arguments[0] == "--room") {
      room = arguments[1];
      arguments.erase(arguments.begin(), arguments.begin() + 2);
    }
    if (!arguments.empty()) throw std::runtime_error("unknown option " + arguments[0]);
    return RunApp(options, "Three Elements", [&] {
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
