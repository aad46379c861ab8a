// The loaded map, where the run stands, and the ways into each map. What lies on the map's cells, and where one can
// walk, stands in map/grid/map_grid.h.
#pragma once
#include <functional>
#include <string>

#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"
#include "map/level/level_state.h"

class MapRoom;
class MapRoomDoor;
struct MapSceneAsset;
struct LevelVo;
struct SceneVo;
struct WorldLevelVo;
struct WorldVo;

namespace MapManager {
inline int HasCheckNewDay = 0;  // 1 while the home is loaded, 2 once it is shown

// Where the run stands. Each of its levels lies in a world of its own and ends with a boss room as its last
// sub-level; the last level is the final boss alone, in world 99.
inline auto& currWorld = PerBattle<uint32_t>(1);
inline auto& currLevel = PerBattle<uint32_t>(1);
inline auto& currSubLevel = PerBattle<uint32_t>(1);
inline auto& currLevelType = PerBattle<LevelType>(LevelType::None);
inline auto& currWorldVo = PerMap<Ptr<const WorldVo>>();
inline auto& currLevelVo = PerMap<Ptr<const LevelVo>>();
inline auto& currWorldLevelVo = PerMap<Ptr<const WorldLevelVo>>();
inline auto& worlds = PerBattle<List<uint32_t>>();  // the run's world of each level
// Those that the run has played, oldest first; twice: when built, when left.
inline auto& levelTypes = PerBattle<List<LevelType>>();
inline auto& shownRooms = PerBattle<List<std::string>>();  // that a player was in, up to the last gate

// The loaded map.
inline auto& sceneType = PerMap<SceneType>(SceneType::Login);
inline auto& currSceneVo = PerMap<Ptr<const SceneVo>>();  // chosen by the last-survivor battle
inline auto& levelOver = PerMap<bool>();
inline auto& allRoomList = PerMap<List<Ptr<MapRoom>>>();
inline auto& mapRoomDoorList = PerMap<List<Ptr<MapRoomDoor>>>();

uint32_t SubLevelCount();          // of the current level
uint32_t GetGiftId(int giftType);  // the chest of this size in the current sub-level
bool IsBetweenGates();             // in a level of a run that isn't over

// The first map after the start: the home, or the run under way. The title stays until it stands.
void LoginEnter();
// To the camp on the windowsill or, for a new player, to the tutorial.
void EnterHome(bool isInit);

// A run begins, or goes on, where it stands.
void EnterRoguelike(bool UpdateNew);
void EnterRoguelikeLevel(uint32_t world, uint32_t level, uint32_t levelStep, LevelType levelType);
void EnterRoguelikeBoss(uint32_t world, uint32_t level, uint32_t levelStep);
// Through an exit: to the next sub-level, the next level, or the end of the run.
void EnterRoguelikeNextLevel();
// The game is closed, or may be: what he has found in a run that can't go on later is kept.
void PutAway();
// Keeps the best place that a run has reached.
void SaveRecord();

// Any world's boss, with friends or as the event of the home; an arena for the last survivor.
void EnterMultBattleBoss();
void EnterMultChickenBattle();
void EnterTestRoom(const std::string& name = "Test");

// The parts of every entry. It begins with an empty map; the callback builds the next one in "Scenes/" + resName, some
// pictures later and behind the cover.
void Clear();
void RemoveAllRooms();  // with their doors
void LoadScene(const std::string& resName, std::function<void()> callback);
void CreateScene(Ptr<MapRoom> room, const MapSceneAsset& asset);  // a map of one room
}  // namespace MapManager
