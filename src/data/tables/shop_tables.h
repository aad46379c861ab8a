// What the player buys and wears.
#pragma once
#include "data/tables/table.h"

enum class ShopTag : uint32_t { Diamond, Element, Service, SkillRecipe, ExChange, Other = 99 };  // a shelf
struct GoodType {
  enum : uint32_t { Item = 1, UnknownTrinket, Notice, Exchange };
};
struct PaidBy {
  enum : uint32_t { Diamonds = 2, Advert };
};

// A good on a shop shelf.
struct ShopVo {
  uint32_t ShopId = 0;
  uint32_t ShopTag = 0;  // ShopTag
  uint32_t Type = 0;     // GoodType
  uint32_t OnSale = 0, IsShow = 0;
  std::string SaleTime;
  uint32_t CostType = 0;  // PaidBy; for an exchange the item paid with
  uint32_t Price = 0;
  std::string LabelDesc;  // text key of a ribbon
  uint32_t Num = 0;
  std::string Parameter;  // item; for an advert the hours until the next
  std::string Image;      // in the atlas ItemIcon
  std::string ShopName;   // text key
  std::string ShopDesc;
  COLUMNS(ShopId, ShopTag, Type, OnSale, IsShow, SaleTime, CostType, Price, LabelDesc, Num, Parameter, Image, ShopName,
          ShopDesc)
};
class ShopCFG : public Table<"Shop", ShopVo, &ShopVo::ShopId> {};

// Contents of packs.
struct ChargeVo {
  uint32_t ShopId = 0, Type = 0;
  std::string Price;
  uint32_t Num = 0, Bonus = 0, BlueNum = 0;
  std::string Actors, RewardWeapons, RewardItems, ProductId;
  COLUMNS(ShopId, Type, Price, Num, Bonus, BlueNum, Actors, RewardWeapons, RewardItems, ProductId)
};
class ChargeCFG : public Table<"Charge", ChargeVo, &ChargeVo::ShopId> {};

// What the market of a world draws its goods from.
struct BlackShopVo {
  uint32_t World = 0;
  std::string GoodsDrop;  // drops, "," between
  std::string Rate;       // rising thresholds of 10000, "," between
  COLUMNS(World, GoodsDrop, Rate)
};
class BlackShopCFG : public Table<"BlackShop", BlackShopVo, &BlackShopVo::World> {};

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

// Read at start-up, though no rule asks for it.
struct AltarVo {
  uint32_t Id = 0;
  std::string ResName, Value;
  COLUMNS(Id, ResName, Value)
};
class AltarCFG : public Table<"Altar", AltarVo, &AltarVo::Id> {};
