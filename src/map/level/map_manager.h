// The loaded map, and where the run stands. Who enters a map finds the way in beside this file: home_entry.h,
// level_flow.h, shared_maps.h, single_rooms.h. What lies on its cells stands in map/grid/map_grid.h.
#pragma once
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"
#include "map/level/level_state.h"

class MapRoom;
class MapRoomDoor;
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

// Empties the loaded map. Every entry begins with it.
void Clear();
void RemoveAllRooms();  // with their doors
}  // namespace MapManager
