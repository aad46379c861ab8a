#include "map/level/map_manager.h"

#include "core/services/handlers_may_fail.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/memory.h"
#include "data/tables/hero_tables.h"
#include "engine/graphics/atlas.h"
#include "engine/heap.h"
#include "engine/prefab.h"
#include "engine/routine.h"
#include "engine/singleton.h"
#include "engine/text/letter_pictures.h"
#include "net/online/network_helper.h"

namespace {
// Read behind the cover: in the middle of a fight each page would be a jolt.
std::vector<std::string> AtlasesOf(const std::string& scene) {
  std::string world = std::to_string(MapManager::currWorld);
  std::vector<std::string> atlases = {"Camp", "Texture/Wheel", "Texture/CardBack"};
  if (scene == "Map")
    atlases = {"Tiles" + world, "Land" + world, "Far" + world, "Household", "Props", "Figures", "Common"};
  atlases.insert(atlases.end(), {"Effects", "MainTexture", "ItemIcon", "MainTexture2", "HeadIcon", "Title"});
  if (scene == "Map") return atlases;
  for (const PlayerVo& hero : PlayerCFG::items) {  // the portraits in the camp's windows
    std::string id = std::to_string(hero.Id);
    for (const std::string& name : {"Hero" + id + "001", "Hero" + id + "001_Show", "UI_RIDecoLeft" + id})
      atlases.push_back("Texture/BigIcon/" + name);
  }
  return atlases;
}

// Who waits for the scene.
class SceneLoading : public Singleton<SceneLoading> {};

Routine LoadThenBuild(std::string name, std::function<void()> callback) {
  auto isLoaded = std::make_shared<bool>(false);  // the answer may come when a later entry has ended this routine
  SceneTree::Load(name, [isLoaded] { *isLoaded = true; });
  co_await Until([&isLoaded] { return *isLoaded; });
  bool isNewWorld = Prefab::HasViews() && ExpectPictures(AtlasesOf(name));
  BattleMemory::FreeOld();  // before the new pictures take their memory, and not only with the first frame
  ReturnFreeMemory();
  co_await WaitReal(0.2f);
  if (isNewWorld) {
    DropLetterPictures();
    UnloadUnexpectedPictures();
  }
  co_await WaitReal(0.2f);
  GameLogic::isPause.Set(false, &MapManager::allRoomList);
  HandlersMayFail duringBuild;
  callback();
}
}  // namespace

void MapManager::LoadScene(const std::string& resName, std::function<void()> callback) {
  NetworkHelper::ClearMultPlayer();
  StopRoutines(SceneLoading::Instance());  // of two entries in a row only the last one builds its map
  StartRoutine(SceneLoading::Instance(), LoadThenBuild(resName, std::move(callback)));
}
