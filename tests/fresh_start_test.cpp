// Whatever a test leaves behind, the next one begins like a program of its own: they hold in any order.
#include "core/game_data.h"
#include "data/cfg_files.h"
#include "data/client_data.h"
#include "data/language_manager.h"
#include "engine/node.h"

namespace {
class FreshStart : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    SceneTree::Clear();
    for (BaseCFG* table : CfgFiles::files) table->Clear();
    NewLanguageCFG::items.Clear();
    NewLanguageCFG::language = Language::Max;
    GameData::actorDatas.Clear();
    ClientData::actorData = nullptr;
    ClientData::actorPlayer = nullptr;
  }
};

[[maybe_unused]] const bool isAppended = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new FreshStart);
  return true;
}();
}  // namespace
