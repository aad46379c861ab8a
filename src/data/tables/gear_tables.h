// What heroes wear and carry: looks, trinkets, weapons.
#pragma once
#include "data/tables/table.h"

struct DressTrigger {
  enum : uint32_t { VictimAtHit = 1, Attack, Press, HeroAtHit };  // who casts it, and when
};

// Looks of heroes; each brings a trick of its own.
struct DressVo {
  uint32_t Id = 0, ActorId = 0, Platform = 0;
  uint32_t IsExchange = 0;        // 1: for essence, see CostBall
  std::string CostBall;           // item_count
  std::string UnlockDesc;         // text key
  uint32_t Element = 0;           // that sets off its trick; 0: none
  uint32_t TriggerSkillType = 0;  // DressTrigger
  uint32_t TriggerSkillId = 0, NpcId = 0;
  std::string ResName;                       // figure
  std::string BigIcon, SmallIcon, TalkIcon;  // portrait
  std::string ShowIcon;                      // whole figure in windows
  COLUMNS(Id, ActorId, Platform, IsExchange, CostBall, UnlockDesc, Element, TriggerSkillType, TriggerSkillId, NpcId,
          ResName, BigIcon, SmallIcon, TalkIcon, ShowIcon)
};
class DressCFG : public Table<"Dress", DressVo, &DressVo::Id> {};

// Trinkets, one row per level.
struct AccessoryVo {
  uint32_t Id = 0;
  uint32_t Level = 0;              // from 0
  uint32_t MapName = 0, Desc = 0;  // text keys
  std::string TreasureMapIcon;     // while it is locked
  uint32_t Type = 0;               // what it does
  uint32_t Group = 0;              // one of each group can be worn
  uint32_t IconType = 0;           // 1 health, 2 energy, 3 damage, 4 guard, 5 luck
  uint32_t IsTreasure = 0, IsUnlock = 0;
  uint32_t TreasureCost = 0;  // diamonds to unlock it at once
  uint32_t TimeCost = 0;      // seconds to unlock it
  uint32_t IsCost = 0;
  std::string Parameter1, Parameter2, Parameter3;  // read by its type
  std::string FxRes;                               // when it acts
  uint32_t IsUpgradable = 0;                       // 1: the next level has a row
  std::string UpgradePrice;                        // 1 diamonds or 4 essence, _count
  std::string UpgradeMaterial;                     // item_count, "|" between
  COLUMNS(Id, Level, MapName, Desc, TreasureMapIcon, Type, Group, IconType, IsTreasure, IsUnlock, TreasureCost,
          TimeCost, IsCost, Parameter1, Parameter2, Parameter3, FxRes, IsUpgradable, UpgradePrice, UpgradeMaterial)
};
class AccessoryCFG : public Table<"Accessory", AccessoryVo, &AccessoryVo::Id, &AccessoryVo::Level> {};

// Trinket slots of each hero and what unlocks them.
struct EquipSlotVo {
  uint32_t Id = 0;
  std::string Type, Param1, Param2;  // five entries, "|" between
  COLUMNS(Id, Type, Param1, Param2)
};
class EquipSlotCFG : public Table<"EquipSlot", EquipSlotVo, &EquipSlotVo::Id> {};

// Which elements a weapon carries.
struct WeaponVo {
  uint32_t Id = 0, ElementCount = 0;
  uint32_t Weight = 0;   // in draws
  std::string Elements;  // "," between
  COLUMNS(Id, ElementCount, Weight, Elements)
};
class WeaponCFG : public Table<"Weapon", WeaponVo, &WeaponVo::Id> {};

struct WeaponAttrType {
  enum : uint32_t { NotForThreeElements = 1, ForAll, NotForTwoElements };
};

// Attributes that a new weapon draws from.
struct WeaponAttrVo {
  uint32_t Type = 0;  // WeaponAttrType
  std::string Name;
  uint32_t AttrType = 0, AttrValue = 0, Weight = 0;
  COLUMNS(Type, Name, AttrType, AttrValue, Weight)
};
class WeaponAttrCFG : public Table<"WeaponAttr", WeaponAttrVo> {};
