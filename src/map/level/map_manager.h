// The loaded map: where the run stands, its rooms, and one level-wide grid of cells, each 0.2 units wide.
#pragma once
#include <optional>

#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/measures.h"
#include "core/simulation/memory.h"
#include "engine/singleton.h"
#include "map/grid/cell_table.h"
#include "map/level/level_state.h"
#include "map/rooms/map_resource_item.h"

class MapRoom;
class MapRoomDoor;
struct LevelVo;
struct MapSceneAsset;
struct SceneVo;
struct WorldLevelVo;
struct WorldVo;

class MapManager : public Singleton<MapManager> {
 public:
  static inline int HasCheckNewDay = 0;  // 1 while the home is loaded, 2 once it is shown

  // Where the run stands. Each of its levels lies in a world of its own and ends with a boss room as its last
  // sub-level; the last level is the final boss alone, in world 99.
  static inline auto& currWorld = PerBattle<uint32_t>(1);
  static inline auto& currLevel = PerBattle<uint32_t>(1);
  static inline auto& currSubLevel = PerBattle<uint32_t>(1);
  static inline auto& currLevelType = PerBattle<LevelType>(LevelType::None);
  static inline auto& currWorldVo = PerMap<Ptr<const WorldVo>>();
  static inline auto& currLevelVo = PerMap<Ptr<const LevelVo>>();
  static inline auto& currWorldLevelVo = PerMap<Ptr<const WorldLevelVo>>();
  static inline auto& worlds = PerBattle<List<uint32_t>>();  // the run's world of each level
  // Those that the run has played, oldest first; twice: when built, when left.
  static inline auto& levelTypes = PerBattle<List<LevelType>>();
  static uint32_t SubLevelCount();          // of the current level
  static uint32_t GetGiftId(int giftType);  // the chest of this size in the current sub-level

  // The loaded map.
  static inline auto& sceneType = PerMap<SceneType>(SceneType::Login);
  static inline auto& currSceneVo = PerMap<Ptr<const SceneVo>>();  // chosen by the last-survivor battle
  static inline auto& levelOver = PerMap<bool>();
  static inline auto& allRoomList = PerMap<List<Ptr<MapRoom>>>();
  static inline auto& mapRoomDoorList = PerMap<List<Ptr<MapRoomDoor>>>();

  // The first map after the start: the home, or the run under way. The title stays until it stands.
  static void LoginEnter();
  static void EnterHome(bool isInit);
  static void EnterTestRoom(const std::string& name = "Test");
  // A run begins, or goes on, where it stands.
  static void EnterRoguelike(bool UpdateNew);
  static void EnterRoguelikeLevel(uint32_t world, uint32_t level, uint32_t levelStep, LevelType levelType);
  static void EnterRoguelikeBoss(uint32_t world, uint32_t level, uint32_t levelStep);
  // Through an exit: to the next sub-level, the next level, or the end of the run.
  static void EnterRoguelikeNextLevel();
  // Any world's boss, with friends or as the event of the home; an arena for the last survivor.
  static void EnterMultBattleBoss();
  static void EnterMultChickenBattle();
  static bool IsBetweenGates();  // in a level of a run that isn't over
  // The game is closed, or may be: what he has found in a run that can't go on later is kept.
  static void PutAway();
  // Keeps the best place that a run has reached.
  static void SaveRecord();
  // Empties the loaded map. Every entry begins with it.
  static void Clear();
  static void RemoveAllRooms();  // with their doors
  // Puts "Scenes/" + resName in the place of the present scene; the callback builds the map in it, some pictures later.
  static void LoadScene(const std::string& resName, std::function<void()> callback);
  // Builds a map of one room.
  static void CreateScene(Ptr<MapRoom> room, const MapSceneAsset& asset);

  // A cell is a vector of whole numbers; positions around (0, 0) up to one cell away on either side fall into cell 0.
  static constexpr LFloat textSize = cellSide;
  static constexpr int Key(LVector2 cell) { return CellKey(cell.x.ToInt(), cell.y.ToInt()); }
  static constexpr LVector2 GetGrid(LFloat x, LFloat y) { return {(x / textSize).ToInt(), (y / textSize).ToInt()}; }
  static constexpr LVector2 GetGrid(LVector2 pos) { return GetGrid(pos.x, pos.y); }
  static constexpr LVector2 GetPos(LVector2 cell) {
    return {(cell.x + LFloat::half) * textSize, (cell.y + LFloat::half) * textSize};
  }

  // What lies on each cell, by key.
  static inline auto& mapGird = PerMap<CellTable<Ptr<MapResourceItem>>>();  // the floor tile
  static inline auto& mapObstacles = PerMap<CellList>();
  static inline auto& mapWater = PerMap<CellList>();
  static inline auto& mapDeepWater = PerMap<CellList>();
  static inline auto& mapPoisonWater = PerMap<CellList>();
  static inline auto& mapLava = PerMap<CellList>();
  static inline auto& mapMud = PerMap<CellList>();
  static inline auto& mapHole = PerMap<CellList>();

  static void SetPathData(LVector2 cell, bool path = true);
  static void ClearPath();
  static bool IsPath(LVector2 cell) { return mapPathData.Get(cell.x.ToInt(), cell.y.ToInt()); }
  static bool CanPath(LVector2 pos) { return IsPath(GetGrid(pos)); }
  static bool IsHole(LVector2 pos);
  static bool CanStandHole(LVector2 pos);                                    // something carries him over the hole
  static bool CanWalk(LVector2 pos) { return CanPath(pos) || IsHole(pos); }  // onto a hole, and then he falls
  static bool OnWater(LVector2 cell) { return mapWater.Contains(Key(cell)); }
  static bool OnMud(LVector2 cell) { return mapMud.Contains(Key(cell)); }
  static bool OnLava(LVector2 cell) { return mapLava.Contains(Key(cell)); }
  static bool OnPoisonWater(LVector2 cell) { return mapPoisonWater.Contains(Key(cell)); }

  // A random walkable position in the square of this half width. There may be none: whoever places something names the
  // position that it takes then.
  static LVector2 FindPosByRange(LVector2 pos, LFloat maxRange, LVector2 otherwise = LVector2::zero);
  // A random cell of that square, below its upper edges; after 100 misses one that can't be walked.
  static LVector2 FindGridByRange(LVector2 pos, int maxRange);
  // The centre of a random walkable cell around pos, never of its own one; pos itself if there is none.
  static LVector2 FindDropPos(LVector2 pos, int range);
  // A walkable position away from the target, beyond the distance; originPos if it is far enough or can't flee.
  static LVector2 FindEscapePos(LVector2 originPos, LVector2 targetPos, LFloat distance, LFloat range);
  // The outward normal of the cell edge through which a mover came to pos.
  static LVector2 GetNormal(LVector2 direct, LVector2 pos);

  // The centres from the cell after the start to the end cell. None when there is no way, or when it takes more than a
  // short walk inside a room.
  static std::optional<List<LVector2>> FindPath(LVector2 startCell, LVector2 endCell);

 private:
  static inline auto& mapPathData = PerMap<CellTable<bool>>();  // the walkable cells
  static void RemoveAllObjects();
};
