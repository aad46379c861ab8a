// What the player can do to his profile in menus and at home. Each command changes the profile, brings the hero in play
// up to date, saves and tells the windows, in an order of its own. Prices are paid before, by the menu.
#pragma once
#include "proto/game.pb.h"
#include "proto/room.pb.h"

struct ShopVo;

struct NetSend {
  // A command for the battle: filed for the next frame, or sent to the room, from where it comes back to everybody.
  static void SendInputFrame(GameProtocol::InputInfo inputInfo);

  static void SendNickName(const std::string& name);
  static void AddFlag(GameOldProto::Flag flag);

  static void UnlockRole(uint32_t actorId);
  static void ChangeRole(uint32_t actorId);

  static void UnlockingItem(GameOldProto::UnlockItem& slot, uint32_t accessoryId);
  static void UnlockedItem(GameOldProto::UnlockItem& slot, uint32_t accessoryId);
  static void UpgradeAccessory(uint32_t accessoryId);
  static void UnlockEquipSlot(uint32_t slot);
  static void EquipItem(uint32_t itemId, uint32_t slot);

  static void GetKey(uint32_t keyId);  // doesn't save
  static void UseKey(uint32_t keyId);

  static void CostDiamond(GameOldProto::CostType type);
  static void BuyItem(const ShopVo& good);

  static void GetPackagePoint();
  static void OpenPackage(GameOldProto::PackageSlot& slot);
  static void UseBottle(uint32_t itemId);

  static void ComposeSkillRepice(uint32_t recipeId);  // doesn't save
  static void EquipSkillRepice(uint32_t recipeId);

  static void AddTalentTree(GameOldProto::ActorTalent& actorTalent, uint32_t talentId);
  static void AddTalentPoint(GameOldProto::ActorTalent& actorTalent);
  static void ResetTalentTree(GameOldProto::ActorTalent& actorTalent);
};
