#include <gtest/gtest.h>

#include "actors/body/actor_data.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/lifetimes.h"
#include "data/player/client_data.h"
#include "data/tables/cfg_files.h"
#include "data/tables/language_manager.h"
#include "engine/log.h"
#include "engine/node.h"
#include "engine/prefab.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "net/lan/lan_client.h"
#include "tests/expect_error.h"
#include "tests/folder.h"

namespace {
std::vector<std::string> expectedErrors;

// Whatever a test leaves behind, the next one begins like a program of its own: they hold in any order. Each draws the
// same every time; GTEST_RANDOM_SEED in the environment lets all draw something else.
class FreshStart : public testing::EmptyTestEventListener {
  std::optional<TestFolder> folder;  // no test reads or writes the saves and preferences of whoever runs it

  void OnTestProgramEnd(const testing::UnitTest&) override { folder.reset(); }
  void OnTestStart(const testing::TestInfo&) override {
    SceneTree::Clear();
    ClearRoutines();
    unsetenv("TEST_FOLDER");
    folder.emplace();
    setenv("TEST_FOLDER", folder->path.c_str(), 1);
    setenv("LANG", "C", 1);  // the game speaks the device's language
    unsetenv("LANGUAGE");
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    for (BaseCFG* table : CfgFiles::files) table->Clear();
    NewLanguageCFG::items.Clear();
    NewLanguageCFG::language = Language::Max;
    GameData::isDeveloper = false;
    GameLogic::StartBattle(1);
    BeginAnew(Lifetime::Map);
    ClientData::actorData = nullptr;
    SeedRandom(uint64_t(GTEST_FLAG_GET(random_seed)));
    Time::scale = 1;
    Screen::SetPixels(Screen::smallest);
    Prefab::SetReader(nullptr);
    CfgFiles::Read(CfgFiles::Named("Audio"));  // rules ask for sounds by their keys, whatever tables a test has
    TakeLoggedErrors();
  }
};

class NoSwallowedError : public testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    std::vector<std::string> errors = TakeLoggedErrors();
    for (const std::string& words : std::exchange(expectedErrors, {}))
      if (!std::erase_if(errors, [&](const std::string& error) { return error.find(words) != error.npos; }))
        ADD_FAILURE() << "the expected error was not logged: " << words;
    for (const std::string& error : errors) ADD_FAILURE() << "an error was logged: " << error;
  }
};
}  // namespace

void ExpectError(const std::string& words) {
  if (std::ranges::find(expectedErrors, words) == expectedErrors.end()) expectedErrors.push_back(words);
}

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  CfgFiles::Init();
  LanClient::isUnplugged = true;
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  listeners.Append(new FreshStart);
  listeners.Append(new NoSwallowedError);
  int result = RUN_ALL_TESTS();
  bool foundNone = testing::UnitTest::GetInstance()->test_to_run_count() == 0 && !getenv("GTEST_TOTAL_SHARDS");
  if (foundNone) std::cerr << "no test has such a name\n";
  return foundNone ? 1 : result;
}
