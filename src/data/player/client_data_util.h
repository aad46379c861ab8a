// How items and rewards enter the profile, and what menus ask of it. Only SynKillMonster saves; the others leave that
// to the caller, whose change is complete only then.
#pragma once
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "data/tables/item_tables.h"
#include "proto/game.pb.h"

struct DressVo;

struct ClientDataUtil {
  static void GainItem(uint32_t itemId, uint32_t count);
  static void GetReward(const std::string& reward);  // "item_count|item_count"
  // Rolls each row of ChestConfig named ("1|2|3") and grants what it gives.
  static List<GameOldProto::ItemInfo> GetChestReward(const std::string& reward);
  static std::string RewardText(const List<GameOldProto::ItemInfo>& items);  // as GetReward reads it
  static void AddItmeNum(uint32_t itemId, uint32_t count);
  static void ReduceItmeNum(uint32_t itemId, uint32_t count);
  static uint32_t GetItemNum(uint32_t itemId);
  static GameOldProto::Weapon GetRandomWeapon(uint32_t weaponId);  // 0 for any kind

  // What was bought, after it was paid.
  static void BuySuccess(uint32_t shopId, uint32_t count);
  // Whether the shop's random accessory can still give one.
  static bool ShopRandomAccessory();

  static void GetKey(uint32_t keyId);
  static void OpenKey(uint32_t keyId);

  static void KillMonster(uint32_t actorId);
  static void SynKillMonster(const List<GameOldProto::MonsterKill>& monsterLevelKills);
  static uint32_t GetMonsterDieCount();
  static uint32_t GetMonsterDieCount(uint32_t actorId);
  static List<uint32_t> GetKillBossId();

  static std::string ItemName(const ItemVo& itemVo);
  // 1 not owned, 2 owned, 3 composed, 4 equipped.
  static int RecipeCondition(uint32_t recipeId);
  static bool HasSearchTreasure(uint32_t accessoryId);

  // The equip slots of the hero in play.
  static bool CanEquipItem();
  static uint32_t GetEquipItem(uint32_t slot);
  static bool HasEquipItem(uint32_t itemId);
  static int GetEquipSlot(uint32_t itemId);  // -1 for none
  static bool HasUnlockEquipSlot(uint32_t slot);

  static void ChangeDress(const DressVo& dressVo, const GameOldProto::Actor& actor);
};
