// Items, what drops them and what they turn into.
#pragma once
#include "data/tables/table.h"

struct ItemType {
  // clang-format off
  enum : uint32_t {
    NoDefind, Money, Element, Item, Accessory, AutoPickUp, Key, ElementBall, SkillRecipe, Dress, Gift, ElementEnergy,
    Actor, Emoji, Ticket, HuoDong, UpAccessory, Package, Moli, Package2 = 20, Weapon, RewardOfferTask, RewardOfferItem,
    Hp_Energy
  };
  // clang-format on
};

// The items that the code itself names.
struct ItemId {
  // clang-format off
  enum : uint32_t {
    Diamond = 1, Coin = 2, ElementEnergy = 4, ReviveTicket = 7, Bottle = 8, OrderToken = 10, HeartSyrup = 11,
    SparkSyrup = 12, Experience = 13, BlueBerry = 103, BlueJam = 104, TinParcel = 401, CopperParcel = 402,
    SilverParcel = 403, FreeParcel = 411, FirstWorldKey = 50001, LastWorldKey = 50009
  };
  // clang-format on
};
constexpr uint32_t ElementItem(uint32_t element) { return 20000 + element; }

// Everything that can be dropped, picked up, owned or given.
struct ItemVo {
  uint32_t Id = 0;
  uint32_t Name = 0, Description = 0;  // text keys
  uint32_t Type = 0;                   // ItemType
  uint32_t SubType = 0;                // of an element item the element; of a carried one what it does
  uint32_t IsAdd = 0;                  // 1: several lie on the ground as one
  std::string ItemRecources;           // look on the ground; empty: its picture
  std::string ItemIcon, DropIcon;      // pictures
  std::string ParamValue;              // read by its type
  std::string ParamValue2;             // of a parcel: rows of ChestConfig, "|" between
  COLUMNS(Id, Name, Description, Type, SubType, IsAdd, ItemRecources, ItemIcon, DropIcon, ParamValue, ParamValue2)
};
class ItemCFG : public Table<"Item", ItemVo, &ItemVo::Id> {};

// What an item costs in a run and how it recharges.
struct ItemUseVo {
  uint32_t Id = 0;
  uint32_t IsCost = 0;                      // 1: used up
  uint32_t ColdDown = 0;                    // seconds
  uint32_t Price = 0;                       // gold
  uint32_t StoryPrice = 0;                  // element
  uint32_t ChargePrice = 0, ChargeNum = 0;  // gold for ChargeNum more
  uint32_t MaxNum = 0;                      // most that fit into the pocket
  std::string RandPrice;                    // at altars, least_most
  COLUMNS(Id, IsCost, ColdDown, Price, StoryPrice, ChargePrice, ChargeNum, MaxNum, RandPrice)
};
class ItemUseCFG : public Table<"ItemUse", ItemUseVo, &ItemUseVo::Id> {};

// What falls when a monster dies or a box opens.
struct DropVo {
  uint32_t Id = 0;
  uint32_t Type1 = 0, Type2 = 0;
  bool FallsAtOnce() const { return Type1 == 1; }   // else a box that must be opened
  bool GivesOne() const { return Type2 == 1; }      // by weight
  bool RollsForEach() const { return Type2 == 2; }  // with its own chance
  std::string ResName;                              // look of the box
  std::string BoxOpenEffect;
  uint32_t DropMap = 0;  // trinkets: 0 unlocked ones, 1 also unknown ones, 2 only unknown ones
  std::string Reward;    // items, "," between; 0 is nothing
  std::string Num;
  std::string Weights;  // of 10000 for Type2 2
  COLUMNS(Id, Type1, Type2, ResName, BoxOpenEffect, DropMap, Reward, Num, Weights)
};
class DropCFG : public Table<"Drop", DropVo, &DropVo::Id> {};

// Drops of actors that replace the ones in their own row.
struct DropBossVo {
  uint32_t ActorId = 0;
  std::string Reward;  // drops, "|" between
  COLUMNS(ActorId, Reward)
};
class DropBossCFG : public Table<"DropBoss", DropBossVo, &DropBossVo::ActorId> {};
// The same for hunts and challenges, where a boss is met again and again.
class DropHuntCFG : public Table<"DropHunt", DropBossVo, &DropBossVo::ActorId> {};

// Entries of parcels and chests; each is rolled on its own.
struct ChestConfigVo {
  uint32_t Id = 0;
  uint32_t Type = 0;
  bool HoldsOneKind() const { return Type == 1; }  // a count of it; else one of several
  uint32_t Rate = 0;                               // of 1000
  std::string ItemID;                              // "|" between
  std::string Count;                               // least_most + 1
  COLUMNS(Id, Type, Rate, ItemID, Count)
};
class ChestConfigCFG : public Table<"ChestConfig", ChestConfigVo, &ChestConfigVo::Id> {};

// Parcel slots of the profile.
struct ChestSlotVo {
  uint32_t Id = 0;
  uint32_t ParaValue = 0;  // used world keys that open it
  COLUMNS(Id, ParaValue)
};
class ChestSlotCFG : public Table<"ChestSlot", ChestSlotVo, &ChestSlotVo::Id> {};

// What a gift item holds.
struct GiftVo {
  uint32_t Id = 0, Type = 0;
  std::string Reward;  // item_count, "|" between
  COLUMNS(Id, Type, Reward)
};
class GiftCFG : public Table<"Gift", GiftVo, &GiftVo::Id> {};

// Read at start-up, though no rule asks for it.
struct CardRewardVo {
  uint32_t Id = 0;
  std::string Reward;
  COLUMNS(Id, Reward)
};
class CardRewardCFG : public Table<"CardReward", CardRewardVo, &CardRewardVo::Id> {};

struct RewardType {
  enum : uint32_t { Gold = 1, Essence, Accessory, FullHealth, NewElement, RaisedElement, Health, Damage, MostHealth };
};

// Choices offered when the hero rises a level in a run.
struct LevelRewardVo {
  uint32_t Id = 0;
  std::string Name;    // text key
  uint32_t Type = 0;   // RewardType
  uint32_t Group = 0;  // one of each group is offered
  uint32_t Weight = 0, Num = 0;
  std::string Icon;
  COLUMNS(Id, Name, Type, Group, Weight, Num, Icon)
};
class LevelRewardCFG : public Table<"LevelReward", LevelRewardVo> {};

// Orders: kill and bring something, get a reward.
struct RewardOfferVo {
  uint32_t Id = 0, Show = 0;
  uint32_t Type = 0;
  bool IsForWorld() const { return Type == 1; }  // its goods; else a boss's
  uint32_t ItemId = 0, ItemNum = 0;
  uint32_t TaskValueId = 0;  // that world or boss
  std::string Reward;        // item_count, "|" between
  std::string Desc;          // text key, {0} is the world or boss
  uint32_t KillAddRate = 0;  // of 10000, after each kill without
  uint32_t BaseRate = 0;     // of 10000, at first and after each find
  COLUMNS(Id, Show, Type, ItemId, ItemNum, TaskValueId, Reward, Desc, KillAddRate, BaseRate)
};
class RewardOfferCFG : public Table<"RewardOffer", RewardOfferVo, &RewardOfferVo::Id> {};
