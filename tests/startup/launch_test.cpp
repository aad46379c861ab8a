/*
 * Bakes the real tables into a temporary folder, empties those in memory and lets a Launch node
 * read them back, picture by picture. Announced notes the picture in which the game is declared
 * ready, so the tests can tell when, and whether, the start was completed.
 */
#include "startup/launch.h"

#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_logic.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cfg_files.h"
#include "data/tables/tables.h"
#include "data/tables/text_keys.h"
#include "engine/prefab.h"
#include "engine/routine.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "engine/time.h"
#include "tests/expect_error.h"
#include "tests/folder.h"

namespace {
struct LaunchTest : testing::Test {
  TestFolder folder;
  std::string resources = ResourceFolder();
  int announcedAt = 0;  // picture, counted from 1
  int picture = 0;

  void SetUp() override {
    Baker baker("assets", folder.path);
    BakeTexts(baker);
    BakeTables(baker);
    SetResourceFolder(folder.path);
    Preferences::DeleteAll();
    // Whatever is in the tables later can then only have come from the launch.
    for (BaseCFG* table : CfgFiles::files) table->Clear();
    EventSystem::AddEvent(EventType::GameInitComplete, {this, &LaunchTest::Announced});
    Node::Create("Launch")->Add<Launch>();
  }
  // The folder of resources is shared by the whole program, so it is put back.
  void TearDown() override {
    EventSystem::RemoveEvent(EventType::GameInitComplete, {this, &LaunchTest::Announced});
    SceneTree::Clear();
    ClearRoutines();
    Preferences::DeleteAll();
    SetResourceFolder(resources);
  }
  void Announced() { announcedAt = picture; }

  void Run(int pictures) {
    for (int i = 0; i < pictures; i++) {
      // Counted before the update, so an announcement in the first picture is noted as 1.
      picture++;
      Time::Advance(1.0 / 60);
      SceneTree::Update();
      UpdateRoutines();
      ++Time::frameCount;
    }
  }
};
}  // namespace

TEST_F(LaunchTest, ReadsEverythingThenAnnouncesTheGame) {
  int frame = GameLogic::gameLogicFrame;
  Run(2);
  EXPECT_TRUE(ActorCFG::items.empty());
  Run(1);
  EXPECT_EQ(ActorCFG::items[1].MaxHp, 1000u);
  // A text that was not read would come back as its own key.
  EXPECT_NE(LanguageManager::GetText(Texts::Cancel), Texts::Cancel);
  Run(5);
  EXPECT_EQ(announcedAt, 5);
  EXPECT_GT(GameLogic::gameLogicFrame, frame) << "the clock ticks meanwhile";
}

TEST_F(LaunchTest, ABrokenTableStopsTheStart) {
  ExpectError("Config/Item: the file is cut short");
  // SetUp has baked the file but nothing has read it yet.
  std::filesystem::resize_file(folder.path + "/Config/Item", 100);
  Run(8);
  EXPECT_FALSE(ActorCFG::items.empty());
  EXPECT_TRUE(WorldCFG::items.empty()) << "tables behind the broken one stay empty";
  // Pictures count from 1, so 0 means never announced.
  EXPECT_EQ(announcedAt, 0);
}
