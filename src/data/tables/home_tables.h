// Characters at home, sounds named by the code, tuning values, modes and ranks.
#pragma once
#include "data/tables/sounds.h"
#include "data/tables/table.h"

// Characters at home and at altars and markets.
struct NpcVo {
  uint32_t Id = 0;
  std::string ResName;
  std::string Icon;              // big picture
  std::string DialogBg;          // in the atlas MainTexture
  std::string Color, Name;       // of the text, RRGGBB
  std::string Bubble, Dialogue;  // text key; empty: silent
  uint32_t EventType = 0;        // what happens beside it
  std::string EventValue;
  COLUMNS(Id, ResName, Icon, DialogBg, Color, Name, Bubble, Dialogue, EventType, EventValue)
};
class NpcCFG : public Table<"Npc", NpcVo, &NpcVo::Id> {};

// Sounds that the code names by number.
struct AudioVo {
  std::string Id;
  std::string Value;  // sound by name
  COLUMNS(Id, Value)
};
class AudioCFG : public Table<"Audio", AudioVo, &AudioVo::Id> {};

// Tuning values. Each reader parses its own; there are no defaults.
struct ParameterVo {
  std::string Id, Value;
  COLUMNS(Id, Value)
};
class ParameterCFG : public Table<"Parameter", ParameterVo, &ParameterVo::Id> {};

// Modes offered in the multiplayer window.
struct MutiModeConfigVo {
  uint32_t ModeId = 0;
  std::string Title, Desc, ModeIcon;  // text keys
  COLUMNS(ModeId, Title, Desc, ModeIcon)
};
class MutiModeConfigCFG : public Table<"MutiModeConfig", MutiModeConfigVo> {};

// Rewards by place on the daily board; the first band that fits pays.
struct RankRewardVo {
  uint32_t RankMax = 0;                               // best place
  uint32_t RankMin = 0, RewardId = 0, RewardNum = 0;  // worst place
  COLUMNS(RankMax, RankMin, RewardId, RewardNum)
};
class RankRewardCFG : public Table<"RankReward", RankRewardVo> {};

// Read at start-up, though no rule asks for it.
struct NotificationVo {
  uint32_t Id = 0;
  std::string Title, Text;
  COLUMNS(Id, Title, Text)
};
class NotificationCFG : public Table<"Notification", NotificationVo> {};

// Read at start-up, though no rule asks for it.
struct MonsterBookVo {
  uint32_t Id = 0, MonsterType = 0;
  COLUMNS(Id, MonsterType)
};
class MonsterBookCFG : public Table<"MonsterBook", MonsterBookVo> {};
