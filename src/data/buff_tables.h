// Buffs, and how elements meet weaknesses, immunities and each other.
#pragma once
#include "data/table.h"

// Everything an actor can carry for a while, good or bad.
struct BuffVo {
  uint32_t Id = 0, Group = 0, Type = 0;
  int32_t ConflictType = 0;
  uint32_t RemoveType = 0, DmgType = 0, IsCtrl = 0;
  std::string Display1, Display2, Display3, ScrDisplay;
  uint32_t DisplayType = 0, DurationCanChange = 0, Duration = 0, Interval = 0, ParamValue1 = 0, ParamValue2 = 0;
  std::string ParamValue3, ParamValue4, ParamValue5;
  COLUMNS(Id, Group, Type, ConflictType, RemoveType, DmgType, IsCtrl, Display1, Display2, Display3, ScrDisplay,
          DisplayType, DurationCanChange, Duration, Interval, ParamValue1, ParamValue2, ParamValue3, ParamValue4,
          ParamValue5)
};
class BuffCFG : public Table<"Buff", BuffVo, &BuffVo::Id> {};

// Which buffs immunity to an element keeps away.
struct BuffAttributeVo {
  uint32_t Attr = 0;
  std::string BuffId;
  COLUMNS(Attr, BuffId)
};
class BuffAttributeCFG : public Table<"BuffAttribute", BuffAttributeVo, &BuffAttributeVo::Attr> {};

// What happens when a new buff meets one already carried; the first row that fits wins.
struct BuffConflictVo {
  uint32_t BuffType1 = 0, BuffType2 = 0, Type = 0, BuffId = 0;
  COLUMNS(BuffType1, BuffType2, Type, BuffId)
};
class BuffConflictCFG : public Table<"BuffConflict", BuffConflictVo> {};

// Read at start-up; nothing uses it yet.
struct BlessBuffVo {
  uint32_t BuffId = 0, Type = 0, ParamType = 0, ParamValue = 0;
  std::string BuffIcon, Name, Desc;
  uint32_t Weight = 0;
  std::string FoodIcon;
  uint32_t BuffGroup = 0;
  COLUMNS(BuffId, Type, ParamType, ParamValue, BuffIcon, Name, Desc, Weight, FoodIcon, BuffGroup)
};
class BlessBuffCFG : public Table<"BlessBuff", BlessBuffVo, &BlessBuffVo::BuffId> {};

// How much an element's damage is worth against a weakness or an immunity.
struct AttributeConflictVo {
  uint32_t Atribute1 = 0, Type = 0, Atribute2 = 0, DamageBonus = 0;
  COLUMNS(Atribute1, Type, Atribute2, DamageBonus)
};
class AttributeConflictCFG : public Table<"AttributeConflict", AttributeConflictVo, &AttributeConflictVo::Atribute1,
                                          &AttributeConflictVo::Type, &AttributeConflictVo::Atribute2> {};

// Names of weapon attributes.
struct AttrNameVo {
  uint32_t AttrType = 0;
  std::string Name, Desc;
  COLUMNS(AttrType, Name, Desc)
};
class AttrNameCFG : public Table<"AttrName", AttrNameVo, &AttrNameVo::AttrType> {};

// What each element level of a run adds to the hero.
struct ZarnithLevelVo {
  uint32_t Level = 0, HpAddRate = 0, DamageAddRate = 0;
  COLUMNS(Level, HpAddRate, DamageAddRate)
};
class ZarnithLevelCFG : public Table<"ZarnithLevel", ZarnithLevelVo, &ZarnithLevelVo::Level> {};

// Read at start-up; nothing uses it yet.
struct EnvironmentVo {
  uint32_t Id = 0, Value = 0;
  COLUMNS(Id, Value)
};
class EnvironmentCFG : public Table<"Environment", EnvironmentVo, &EnvironmentVo::Id> {};
