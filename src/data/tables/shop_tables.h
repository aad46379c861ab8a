// What the player buys.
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

// Read at start-up, though no rule asks for it.
struct AltarVo {
  uint32_t Id = 0;
  std::string ResName, Value;
  COLUMNS(Id, ResName, Value)
};
class AltarCFG : public Table<"Altar", AltarVo, &AltarVo::Id> {};
