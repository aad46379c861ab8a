// Worlds, their levels, rooms and monster groups.
#pragma once
#include "data/tables/table.h"

// The vessels a run passes through.
struct WorldVo {
  uint32_t Id = 0, Priority = 0;
  std::string Desc;
  std::string StartMusic, LoopMusic;  // once, then LoopMusic
  std::string LoopPuzzle;             // in puzzle and bonus levels
  std::string BossStartMusic, BossLoopMusic;
  uint32_t DropKey = 0;  // its cork
  std::string ChallengeAltarTips;
  std::string WorldName;  // text key
  std::string WorldIcon;  // big picture
  std::string ShowDrop;   // trinkets, "|" between
  COLUMNS(Id, Priority, Desc, StartMusic, LoopMusic, LoopPuzzle, BossStartMusic, BossLoopMusic, DropKey,
          ChallengeAltarTips, WorldName, WorldIcon, ShowDrop)
};
class WorldCFG : public Table<"World", WorldVo, &WorldVo::Id> {};

// Where every run ends: it has a boss and no levels.
constexpr uint32_t lastWorld = 99;

// How a sub-level of a world is built.
struct WorldLevelVo {
  uint32_t WorldId = 0;
  uint32_t Level = 0;  // 1, 2, 3; 99 the boss
  uint32_t ShowRewardAds = 0;
  std::string Desc;                                        // text key
  uint32_t ChestPoor = 0, ChestNormal = 0, ChestRare = 0;  // drops of its boxes
  uint32_t CrateDrop = 0;
  std::string BattleNum, EliteNum, PuzzleNum, BonusNum;          // rooms: least,most
  std::string BattleLevel, EliteLevel, PuzzleLevel, BonusLevel;  // type_count,… always | type_most_weight,… drawn
  std::string BattleRoom;                                        // monster groups of normal rooms, "," between
  std::string BattleCage;                                        // of cages: "|" between cages, "," between waves
  std::string EliteRoom, EliteCage;                              // the same for elite levels
  uint32_t HpBoost = 0, DmgBoost = 0;                            // permille
  COLUMNS(WorldId, Level, ShowRewardAds, Desc, ChestPoor, ChestNormal, ChestRare, CrateDrop, BattleNum, EliteNum,
          PuzzleNum, BonusNum, BattleLevel, EliteLevel, PuzzleLevel, BonusLevel, BattleRoom, BattleCage, EliteRoom,
          EliteCage, HpBoost, DmgBoost)
};
class WorldLevelCFG : public Table<"WorldLevel", WorldLevelVo, &WorldLevelVo::WorldId, &WorldLevelVo::Level> {};

// Wandering bosses.
struct WorldBossVo {
  uint32_t Id = 0;       // monster group
  uint32_t WorldId = 0;  // 0: everywhere
  COLUMNS(Id, WorldId)
};
class WorldBossCFG : public Table<"WorldBoss", WorldBossVo> {};

// Room layouts of each world.
struct WorldMapResVo {
  uint32_t World = 0;
  uint32_t Type = 0;    // RoomType
  uint32_t Level = 0;   // 1: may be drawn
  std::string ResName;  // room
  uint32_t Size = 0;
  COLUMNS(World, Type, Level, ResName, Size)
};
class WorldMapResCFG : public Table<"WorldMapRes", WorldMapResVo> {};

// Strength of monsters by place in the run.
struct LevelVo {
  uint32_t Level = 0;
  uint32_t MonsterHpBoost = 0, MonsterDmgBoost = 0;  // permille
  uint32_t LevelNum = 0;                             // sub-levels, the boss's included
  COLUMNS(Level, MonsterHpBoost, MonsterDmgBoost, LevelNum)
};
class LevelCFG : public Table<"Level", LevelVo, &LevelVo::Level> {};

// Monsters that are placed together.
struct MonsterGroupVo {
  uint32_t Id = 0, Level = 0;
  std::string Monsters;  // "," between; each is placed once at most
  COLUMNS(Id, Level, Monsters)
};
class MonsterGroupCFG : public Table<"MonsterGroup", MonsterGroupVo, &MonsterGroupVo::Id> {};

// Arenas of the multiplayer modes.
struct SceneVo {
  uint32_t Id = 0;
  uint32_t Type = 0;  // SceneConfigType
  uint32_t ScenceName = 0;
  std::string SceneResName;  // room in the folder Multi
  uint32_t Weather = 0;
  std::string StartMusic, LoopMusic, ParamValue1, ParamValue2;
  COLUMNS(Id, Type, ScenceName, SceneResName, Weather, StartMusic, LoopMusic, ParamValue1, ParamValue2)
};
class SceneCFG : public Table<"Scene", SceneVo> {};

// Figures of traps and other things in a room.
struct SceneItemParameterVo {
  uint32_t Id = 0;
  std::string ParamValue1, ParamValue2, ParamValue3, ParamValue4, ParamValue5, ParamValue6;
  COLUMNS(Id, ParamValue1, ParamValue2, ParamValue3, ParamValue4, ParamValue5, ParamValue6)
};
class SceneItemParameterCFG : public Table<"SceneItemParameter", SceneItemParameterVo, &SceneItemParameterVo::Id> {};

// Things of the second scene-object system.
struct MapItemVo {
  int32_t Id = 0;
  std::string Name;
  int32_t DefaultState = 0;
  std::string State;
  int32_t EndState = 0;
  std::string BaseAttr;
  int32_t SizeX = 0, SizeY = 0, IsRecord = 0, BulletCross = 0, IsMove = 0;
  COLUMNS(Id, Name, DefaultState, State, EndState, BaseAttr, SizeX, SizeY, IsRecord, BulletCross, IsMove)
};
class MapItemCFG : public Table<"MapItem", MapItemVo, &MapItemVo::Id> {};

// States of those things.
struct MapItemStateVo {
  int32_t Id = 0, ConditionType = 0;
  std::string ConditionValue, Prestate;
  int32_t ActTime = 0;
  std::string Anime;
  int32_t NextAct = 0, RepeatTimes = 0, IsPass = 0, BeAttack = 0;
  std::string EffectName;
  int32_t OffsetX = 0, OffsetY = 0, skill = 0, DirectX = 0, DirectY = 0, MoveCondition = 0;
  COLUMNS(Id, ConditionType, ConditionValue, Prestate, ActTime, Anime, NextAct, RepeatTimes, IsPass, BeAttack,
          EffectName, OffsetX, OffsetY, skill, DirectX, DirectY, MoveCondition)
};
class MapItemStateCFG : public Table<"MapItemState", MapItemStateVo, &MapItemStateVo::Id> {};
