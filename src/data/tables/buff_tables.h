// Buffs, and how elements meet weaknesses, immunities and each other.
#pragma once
#include "data/tables/table.h"

// Everything an actor can carry for a while, good or bad.
struct BuffVo {
  uint32_t Id = 0;
  uint32_t Group = 0;  // an actor carries one buff of each group
  uint32_t Type = 0;   // what it does
  int32_t ConflictType = 0;
  uint32_t RemoveType = 0;  // RemoveBuffType
  uint32_t DmgType = 0;
  uint32_t IsCtrl = 0;                        // 2 and 3: control, one of each at a time; bosses refuse them
  std::string Display1;                       // while it lasts
  std::string Display2, Display3;             // when it ticks or ends
  std::string ScrDisplay;                     // over the screen of whoever carries it
  uint32_t DisplayType = 0;                   // of Display1
  uint32_t DurationCanChange = 0;             // 1: trinkets may lengthen it
  uint32_t Duration = 0;                      // ms
  uint32_t Interval = 0;                      // ms between ticks
  uint32_t ParamValue1 = 0, ParamValue2 = 0;  // read by its type
  std::string ParamValue3, ParamValue4, ParamValue5;
  bool ActsWithTheHit() const { return DmgType == 1; }
  bool ShowsOnce() const { return DisplayType == 2; }
  COLUMNS(Id, Group, Type, ConflictType, RemoveType, DmgType, IsCtrl, Display1, Display2, Display3, ScrDisplay,
          DisplayType, DurationCanChange, Duration, Interval, ParamValue1, ParamValue2, ParamValue3, ParamValue4,
          ParamValue5)
};
class BuffCFG : public Table<"Buff", BuffVo, &BuffVo::Id> {};

// Which buffs immunity to an element keeps away.
struct BuffAttributeVo {
  uint32_t Attr = 0;   // element
  std::string BuffId;  // "," between
  COLUMNS(Attr, BuffId)
};
class BuffAttributeCFG : public Table<"BuffAttribute", BuffAttributeVo, &BuffAttributeVo::Attr> {};

// What happens when a new buff meets one already carried; the first row that fits wins.
struct BuffConflictVo {
  uint32_t BuffType1 = 0;  // the new one
  uint32_t BuffType2 = 0;  // the one carried
  uint32_t Type = 0, BuffId = 0;
  bool AreReplaced() const { return Type == 1; }  // both, by BuffId; else the new one is refused
  COLUMNS(BuffType1, BuffType2, Type, BuffId)
};
class BuffConflictCFG : public Table<"BuffConflict", BuffConflictVo> {};

// Read at start-up, though no rule asks for it.
struct BlessBuffVo {
  uint32_t BuffId = 0, Type = 0, ParamType = 0, ParamValue = 0;
  std::string BuffIcon, Name, Desc;
  uint32_t Weight = 0;
  std::string FoodIcon;
  uint32_t BuffGroup = 0;
  COLUMNS(BuffId, Type, ParamType, ParamValue, BuffIcon, Name, Desc, Weight, FoodIcon, BuffGroup)
};
class BlessBuffCFG : public Table<"BlessBuff", BlessBuffVo, &BlessBuffVo::BuffId> {};

struct AttributeConflictType {
  enum : uint32_t { Weakness = 1, Immunity };
};

// How much an element's damage is worth against a weakness or an immunity.
struct AttributeConflictVo {
  uint32_t Atribute1 = 0;  // element
  uint32_t Type = 0;       // AttributeConflictType
  uint32_t Atribute2 = 0;
  uint32_t DamageBonus = 0;  // permille
  COLUMNS(Atribute1, Type, Atribute2, DamageBonus)
};
class AttributeConflictCFG : public Table<"AttributeConflict", AttributeConflictVo, &AttributeConflictVo::Atribute1,
                                          &AttributeConflictVo::Type, &AttributeConflictVo::Atribute2> {};

// Names of weapon attributes.
struct AttrNameVo {
  uint32_t AttrType = 0;
  std::string Name;
  std::string Desc;  // text key
  COLUMNS(AttrType, Name, Desc)
};
class AttrNameCFG : public Table<"AttrName", AttrNameVo, &AttrNameVo::AttrType> {};

// What each element level of a run adds to the hero.
struct ZarnithLevelVo {
  uint32_t Level = 0;
  uint32_t HpAddRate = 0, DamageAddRate = 0;  // permille
  COLUMNS(Level, HpAddRate, DamageAddRate)
};
class ZarnithLevelCFG : public Table<"ZarnithLevel", ZarnithLevelVo, &ZarnithLevelVo::Level> {};

// Read at start-up, though no rule asks for it.
struct EnvironmentVo {
  uint32_t Id = 0, Value = 0;
  COLUMNS(Id, Value)
};
class EnvironmentCFG : public Table<"Environment", EnvironmentVo, &EnvironmentVo::Id> {};
