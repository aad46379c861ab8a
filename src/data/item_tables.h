// Items, what drops them and what they turn into.
#pragma once
#include "data/table.h"

struct ItemType {
  enum : uint32_t {
    NoDefind, Money, Element, Item, Accessory, AutoPickUp, Key, ElementBall, SkillRecipe, Dress, Gift, ElementEnergy, Actor,
    Emoji, Ticket, HuoDong, UpAccessory, Package, Moli, Package2 = 20, Weapon, RewardOfferTask, RewardOfferItem, Hp_Energy
  };
};

// Everything that can be dropped, picked up, owned or given.
struct ItemVo {
  uint32_t Id = 0, Name = 0, Description = 0, Type = 0, SubType = 0, IsAdd = 0;
  std::string ItemRecources, ItemIcon, DropIcon, ParamValue, ParamValue2;
  COLUMNS(Id, Name, Description, Type, SubType, IsAdd, ItemRecources, ItemIcon, DropIcon, ParamValue, ParamValue2)
};
class ItemCFG : public Table<"Item", ItemVo, &ItemVo::Id> {};

// What an item costs in a run and how it recharges.
struct ItemUseVo {
  uint32_t Id = 0, IsCost = 0, ColdDown = 0, Price = 0, StoryPrice = 0, ChargePrice = 0, ChargeNum = 0, MaxNum = 0;
  std::string RandPrice;
  COLUMNS(Id, IsCost, ColdDown, Price, StoryPrice, ChargePrice, ChargeNum, MaxNum, RandPrice)
};
class ItemUseCFG : public Table<"ItemUse", ItemUseVo, &ItemUseVo::Id> {};

// What falls when a monster dies or a box opens.
struct DropVo {
  uint32_t Id = 0, Type1 = 0, Type2 = 0;
  std::string ResName, BoxOpenEffect;
  uint32_t DropMap = 0;
  std::string Reward, Num, Weights;
  COLUMNS(Id, Type1, Type2, ResName, BoxOpenEffect, DropMap, Reward, Num, Weights)
};
class DropCFG : public Table<"Drop", DropVo, &DropVo::Id> {};

// Drops of actors that replace the ones in their own row.
struct DropBossVo {
  uint32_t ActorId = 0;
  std::string Reward;
  COLUMNS(ActorId, Reward)
};
class DropBossCFG : public Table<"DropBoss", DropBossVo, &DropBossVo::ActorId> {};

// Entries of parcels and chests; each is rolled on its own.
struct ChestConfigVo {
  uint32_t Id = 0, Type = 0, Rate = 0;
  std::string ItemID, Count;
  COLUMNS(Id, Type, Rate, ItemID, Count)
};
class ChestConfigCFG : public Table<"ChestConfig", ChestConfigVo, &ChestConfigVo::Id> {};

// Parcel slots of the profile.
struct ChestSlotVo {
  uint32_t Id = 0, ParaValue = 0;
  COLUMNS(Id, ParaValue)
};
class ChestSlotCFG : public Table<"ChestSlot", ChestSlotVo, &ChestSlotVo::Id> {};

// What a gift item holds.
struct GiftVo {
  uint32_t Id = 0, Type = 0;
  std::string Reward;
  COLUMNS(Id, Type, Reward)
};
class GiftCFG : public Table<"Gift", GiftVo, &GiftVo::Id> {};

// Read at start-up; nothing uses it yet.
struct CardRewardVo {
  uint32_t Id = 0;
  std::string Reward;
  COLUMNS(Id, Reward)
};
class CardRewardCFG : public Table<"CardReward", CardRewardVo, &CardRewardVo::Id> {};

// Choices offered when the hero rises a level in a run.
struct LevelRewardVo {
  uint32_t Id = 0;
  std::string Name;
  uint32_t Type = 0, Group = 0, Weight = 0, Num = 0;
  std::string Icon;
  COLUMNS(Id, Name, Type, Group, Weight, Num, Icon)
};
class LevelRewardCFG : public Table<"LevelReward", LevelRewardVo> {};

// Orders: kill and bring something, get a reward.
struct RewardOfferVo {
  uint32_t Id = 0, Show = 0, Type = 0, ItemId = 0, ItemNum = 0, TaskValueId = 0;
  std::string Reward, Desc;
  uint32_t KillAddRate = 0, BaseRate = 0;
  COLUMNS(Id, Show, Type, ItemId, ItemNum, TaskValueId, Reward, Desc, KillAddRate, BaseRate)
};
class RewardOfferCFG : public Table<"RewardOffer", RewardOfferVo, &RewardOfferVo::Id> {};
