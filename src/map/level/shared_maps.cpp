/*
 * Sets up two maps of a single room, one around a boss and one as an arena. Both entries take the
 * same path: they clear the old map, point the current table rows at fixed entries, load the "Map"
 * scene, and in its callback draw a table row of the wanted type, build a room from that row's
 * asset and open the main window behind the loading fade. The state is set before LoadScene
 * because the callback runs later, and CreateScene reads sceneType in it.
 */
#include "map/level/map_manager.h"

#include "actors/body/battle_feedback.h"
#include "actors/commands/lock_step_util.h"
#include "core/services/windows.h"
#include "core/simulation/constants.h"
#include "core/simulation/draws.h"
#include "data/tables/world_tables.h"
#include "map/rooms/map_room.h"

namespace {
// Leaves space around the room: AddBoder reaches 5 cells outwards, so the walls begin at cell 95.
constexpr int sharedRoomOffset = 100;

// They count as the first level of the first world. With the rows of its own last run, each phone would give the
// monsters other health.
void PrepareSharedMap(SceneType sceneType, uint32_t row) {
  MapManager::Clear();
  MapManager::sceneType = sceneType;
  MapManager::currWorld = MapManager::currLevel = MapManager::currSubLevel = 1;
  MapManager::currWorldVo = &WorldCFG::items[1];
  MapManager::currLevelVo = &LevelCFG::items[1];
  // The key joins world 1 with the caller's row: 99, the value of RoomType::Boss, for the boss
  // map, and 1 for the arena.
  MapManager::currWorldLevelVo = &WorldLevelCFG::items[TableKey(1, row)];
}

// Gathers pointers to the rows of this type, then draws one of them. Both callers dereference the
// result at once, so the table needs at least one row of the type.
template <class Rows>
auto DrawOfType(const Rows& rows, uint32_t type) {
  List<decltype(&*rows.begin())> candidates;
  for (const auto& row : rows)
    if (row.Type == type) candidates.Add(&row);
  return AnyOf(candidates);
}

void OpenSharedMap(const std::string& startMusic, const std::string& loopMusic, std::function<void()> then = {}) {
  // Captured by value, so the names and the follow-up are still there whenever the fade runs this.
  Windows::FadeLoading([=] {
    Windows::Open(WindowKey::MainUI);
    BattleFeedback::Music(startMusic, loopMusic);
    if (then) then();
  });
}
}  // namespace

void MapManager::EnterMultBattleBoss() {
  constexpr uint32_t bossType = uint32_t(RoomType::Boss);
  PrepareSharedMap(SceneType::Boss, bossType);
  LoadScene("Map", [] {
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Boss, sharedRoomOffset, sharedRoomOffset);
    allRoomList.Add(room);
    const WorldMapResVo* lair = DrawOfType(WorldMapResCFG::items, bossType);
    room->mapResName = lair->ResName;
    CreateScene(room, MapSceneAsset::Load(lair->ResName));
    const WorldVo& world = WorldCFG::items[lair->World];
    // The music of a scene row goes first if one is set by now; otherwise it comes from the world
    // that the drawn lair belongs to.
    if (currSceneVo) OpenSharedMap(currSceneVo->StartMusic, currSceneVo->LoopMusic);
    else OpenSharedMap(world.BossStartMusic, world.BossLoopMusic);
  });
}

void MapManager::EnterMultChickenBattle() {
  PrepareSharedMap(SceneType::MultBattle, 1);
  LoadScene("Map", [] {
    currSceneVo = DrawOfType(SceneCFG::items, SceneConfigType::Challenge);
    Ptr<MapRoom> room = Make<MapRoom>(RoomType::Chicken, sharedRoomOffset, sharedRoomOffset);
    CreateScene(room, MapSceneAsset::Load("Multi/" + currSceneVo->SceneResName));
    allRoomList.Add(room);
    // ReadyToNext is passed on as the last step, after window and music, since the arena holds its
    // fighters until the players count as ready.
    OpenSharedMap(currSceneVo->StartMusic, currSceneVo->LoopMusic, LockStepUtil::ReadyToNext);
  });
}
