// What the player buys and wears.
#pragma once
#include "data/table.h"

// A good on a shop shelf.
struct ShopVo {
  uint32_t ShopId = 0, ShopTag = 0, Type = 0, OnSale = 0, IsShow = 0;
  std::string SaleTime;
  uint32_t CostType = 0, Price = 0;
  std::string LabelDesc;
  uint32_t Num = 0;
  std::string Parameter, Image, ShopName, ShopDesc;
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
  std::string GoodsDrop, Rate;
  COLUMNS(World, GoodsDrop, Rate)
};
class BlackShopCFG : public Table<"BlackShop", BlackShopVo, &BlackShopVo::World> {};

// Looks of heroes; each brings a trick of its own.
struct DressVo {
  uint32_t Id = 0, ActorId = 0, Platform = 0, IsExchange = 0;
  std::string CostBall, UnlockDesc;
  uint32_t Element = 0, TriggerSkillType = 0, TriggerSkillId = 0, NpcId = 0;
  std::string ResName, BigIcon, SmallIcon, TalkIcon, ShowIcon;
  COLUMNS(Id, ActorId, Platform, IsExchange, CostBall, UnlockDesc, Element, TriggerSkillType, TriggerSkillId, NpcId,
          ResName, BigIcon, SmallIcon, TalkIcon, ShowIcon)
};
class DressCFG : public Table<"Dress", DressVo, &DressVo::Id> {};

// Trinkets, one row per level.
struct AccessoryVo {
  uint32_t Id = 0, Level = 0, MapName = 0, Desc = 0;
  std::string TreasureMapIcon;
  uint32_t Type = 0, Group = 0, IconType = 0, IsTreasure = 0, IsUnlock = 0, TreasureCost = 0, TimeCost = 0, IsCost = 0;
  std::string Parameter1, Parameter2, Parameter3, FxRes;
  uint32_t IsUpgradable = 0;
  std::string UpgradePrice, UpgradeMaterial;
  COLUMNS(Id, Level, MapName, Desc, TreasureMapIcon, Type, Group, IconType, IsTreasure, IsUnlock, TreasureCost,
          TimeCost, IsCost, Parameter1, Parameter2, Parameter3, FxRes, IsUpgradable, UpgradePrice, UpgradeMaterial)
};
class AccessoryCFG : public Table<"Accessory", AccessoryVo, &AccessoryVo::Id, &AccessoryVo::Level> {};

// Trinket slots of each hero and what unlocks them.
struct EquipSlotVo {
  uint32_t Id = 0;
  std::string Type, Param1, Param2;
  COLUMNS(Id, Type, Param1, Param2)
};
class EquipSlotCFG : public Table<"EquipSlot", EquipSlotVo, &EquipSlotVo::Id> {};

// Which elements a weapon carries.
struct WeaponVo {
  uint32_t Id = 0, ElementCount = 0, Weight = 0;
  std::string Elements;
  COLUMNS(Id, ElementCount, Weight, Elements)
};
class WeaponCFG : public Table<"Weapon", WeaponVo, &WeaponVo::Id> {};

// Attributes that a new weapon draws from.
struct WeaponAttrVo {
  uint32_t Type = 0;
  std::string Name;
  uint32_t AttrType = 0, AttrValue = 0, Weight = 0;
  COLUMNS(Type, Name, AttrType, AttrValue, Weight)
};
class WeaponAttrCFG : public Table<"WeaponAttr", WeaponAttrVo> {};

// Read at start-up; nothing uses it yet.
struct AltarVo {
  uint32_t Id = 0;
  std::string ResName, Value;
  COLUMNS(Id, ResName, Value)
};
class AltarCFG : public Table<"Altar", AltarVo, &AltarVo::Id> {};
