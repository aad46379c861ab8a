// Heroes and how they grow.
#pragma once
#include "data/tables/table.h"

struct HeroPrice {
  enum : uint32_t { NotObtainable, Free, Diamonds, ElementEnergy = 4 };
};

// Playable heroes: price, greeting, place at home.
struct PlayerVo {
  uint32_t Id = 0;
  std::string Dialogue;             // text key
  uint32_t UnlockType = 0;          // HeroPrice
  std::string UnlockValue, Talent;  // price
  uint32_t IsShow = 0;
  std::string HeroSFX;          // greetings: first|last row of Audio
  uint32_t PosX = 0, PosY = 0;  // place at home, 1/1000 world unit
  COLUMNS(Id, Dialogue, UnlockType, UnlockValue, Talent, IsShow, HeroSFX, PosX, PosY)
};
class PlayerCFG : public Table<"Player", PlayerVo, &PlayerVo::Id> {};

// Experience from one hero level to the next; the row's position is the level.
struct PlayerLevelVo {
  uint32_t Level = 0, Exp = 0;
  COLUMNS(Level, Exp)
};
class PlayerLevelCFG : public Table<"PlayerLevel", PlayerLevelVo> {};

// Talents; the n-th row has id n.
struct TalentNodeVo {
  uint32_t Id = 0;
  uint32_t Name = 0, Desc = 0;    // text keys
  std::string Icon, IconDisable;  // in the atlas ItemIcon
  uint32_t MaxLevel = 0, Sort = 0;
  std::string PreUnlockIds;  // talents needed first, "," between
  COLUMNS(Id, Name, Desc, Icon, IconDisable, MaxLevel, Sort, PreUnlockIds)
};
class TalentNodeCFG : public Table<"TalentNode", TalentNodeVo> {};

// Price of each talent point.
struct TalentPointVo {
  uint32_t Id = 0, Cost = 0;
  COLUMNS(Id, Cost)
};
class TalentPointCFG : public Table<"TalentPoint", TalentPointVo, &TalentPointVo::Id> {};

// What a talent is worth at each of its levels.
struct TalentTreeVo {
  uint32_t Id = 0, TalentLevel = 0, Value = 0;
  uint32_t Type = 0;
  bool IsPermille() const { return Type == 1; }  // Value
  COLUMNS(Id, TalentLevel, Value, Type)
};
class TalentTreeCFG : public Table<"TalentTree", TalentTreeVo, &TalentTreeVo::Id, &TalentTreeVo::TalentLevel> {};

// Read at start-up, though no rule asks for it.
struct HeroNameVo {
  uint32_t Gender = 0, Name = 0;
  COLUMNS(Gender, Name)
};
class HeroNameCFG : public Table<"HeroName", HeroNameVo> {};

// Read at start-up, though no rule asks for it.
struct DailySignVo {
  uint32_t Day = 0;
  std::string Reward;
  uint32_t IsHighlight = 0;
  COLUMNS(Day, Reward, IsHighlight)
};
class DailySignCFG : public Table<"DailySign", DailySignVo, &DailySignVo::Day> {};

// Read at start-up, though no rule asks for it.
struct ActivityVo {
  uint32_t Id = 0, IsOnline = 0, DeadTime = 0, ActivityType = 0, ActivityCount = 0, ParamValue1 = 0;
  std::string ParamValue2, ParamValue3, Title, TabName, Desc, Notice, Discount, ExtraLabel, EventPic;
  COLUMNS(Id, IsOnline, DeadTime, ActivityType, ActivityCount, ParamValue1, ParamValue2, ParamValue3, Title, TabName,
          Desc, Notice, Discount, ExtraLabel, EventPic)
};
class ActivityCFG : public Table<"Activity", ActivityVo, &ActivityVo::Id> {};
