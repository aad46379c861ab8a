// Fixed codes that tables, messages and rules share.
#pragma once
#include <cstdint>

// Kinds of rows of the scene table.
struct SceneConfigType {
  static constexpr uint32_t Challenge = 1, BattleBoss = 2;
};

// What a skill leaves on the ground.
struct DisplayType {
  static constexpr const char *None = "0", *Fire = "1", *Water = "2", *Cold = "3";
};

struct AttrAddType {
  static constexpr uint32_t AddMaxHpByNum = 1, AddMaxHpByPercent = 2, AddMaxMpByNum = 3, AddMaxMpByPercent = 4,
                            RecoverHpByNum = 5, RecoverHpByPercent = 6, RecoverMpByNum = 7, RecoverMpByPercent = 8,
                            AddDamageByNum = 9, AddDamageByPercent = 10, AddMoveSpeedByNum = 11,
                            AddMoveSpeedByPercent = 12;
};

struct LevelDifficulty {
  static constexpr uint32_t Normal = 0, Nightmare = 1, Hell = 2;
};

struct RoomMode {
  static constexpr uint32_t Story = 1;       // a run of levels, together
  static constexpr uint32_t Chicken = 2;     // the last survivor wins, the border closes in
  static constexpr uint32_t BattleBoss = 3;  // one boss
};

struct RoomStatus {
  static constexpr int32_t Waiting = 0, Ready = 1, Running = 2, Over = 3;
};

// Names of a skill's effects.
struct MagicResType {
  static constexpr const char *AimEffect = "AimEffect", *PreEffect = "PreEffect", *CastEffect = "CastEffect",
                              *HitEffect = "HitEffect", *MissEffect = "MissEffect", *MainEffect = "MainEffect",
                              *SubEffect = "SubEffect", *BombEffect = "BombEffect", *Capacity = "Capacity",
                              *CapacityFull = "CapacityFull", *Level1Effect = "Level1Effect",
                              *Level2Effect = "Level2Effect", *Level3Effect = "Level3Effect",
                              *AimLevel1Effect = "AimLevel1Effect", *AimLevel2Effect = "AimLevel2Effect",
                              *AimLevel3Effect = "AimLevel3Effect";
};

enum class ShowMsgColorType { Normal = 1, Gold = 2, ElementEnergy = 3 };
