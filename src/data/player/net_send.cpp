/*
 * Carries out the player's choices on the profile: unlocking heroes and gear, equipping, spending
 * keys, points and talents. Despite the names nothing here sends a request; a method changes the
 * message in memory, usually saves it, and tells the menus through events. SaveUserData writes
 * nothing between two gates, so there a change lives in memory until the next one, except for a
 * new hero, who goes through SaveGain. Where gear, recipes or talents change, ClientData is
 * refreshed after the profile, from which it builds the hero.
 */
#include "data/player/net_send.h"

#include "actors/body/actor_data.h"
#include "actors/commands/lock_step_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/windows.h"
#include "core/simulation/action_manager.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/gains.h"
#include "data/player/local_data.h"
#include "data/player/nick_name.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/gear_tables.h"
#include "data/tables/hero_tables.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "data/tables/tuning.h"
#include "engine/log.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"

using namespace GameOldProto;

namespace {

// Counted in 64 bits: points of years may come at once.
void AddPackagePoints(uint64_t points) {
  Profile().set_packagepoint(
      uint32_t(std::min<uint64_t>(Profile().packagepoint() + points, ParameterUInt(Tuning::MostParcelPoints))));
}
}  // namespace

void NetSend::SendNickName(const std::string& name) {
  Profile().set_nickname(CleanNickName(name));
  LocalData::SaveUserData();
}

void NetSend::AddFlag(Flag flag) {
  if (Contains(Profile().flags(), flag)) return;
  Profile().add_flags(flag);
  LocalData::SaveUserData();
}

void NetSend::UnlockRole(uint32_t actorId) {
  if (ClientData::GetActor(actorId)) return;
  // Rolled once, outside the function below: SaveGain may run that on three copies of the profile,
  // and a roll inside would give each another weapon.
  Weapon weapon = ClientDataUtil::GetRandomWeapon(0);
  weapon.set_actorid(actorId);
  SaveGain([&](UserData& profile) {
    *profile.add_weapons() = weapon;
    LocalData::AddActor(profile, actorId);
  });
  ShowToastOfKey(Texts::HeroJoinsTheCamp);
  EventSystem::DispatchEvent(EventType::UnlockRoleSuccess, actorId);
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}

// A hero he doesn't own is refused, without an event.
void NetSend::ChangeRole(uint32_t actorId) {
  if (!ClientData::GetActor(actorId)) return;
  Profile().set_actorid(actorId);
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::ChangeRoleSuccess, actorId);
}

// Moves a locked accessory into the slot and sets when it will be ready. The waiting time in
// seconds stands in its level 0 row.
void NetSend::UnlockingItem(UnlockItem& slot, uint32_t accessoryId) {
  std::chrono::seconds duration(AccessoryCFG::items[TableKey(accessoryId, 0)].TimeCost);
  Remove(Profile().mutable_lockitems(), accessoryId);
  slot.set_itemid(accessoryId);
  slot.set_deadlinetime(PackTime(NetworkTime::Now() + duration));
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::UnlockingItemSuccess);
}

// Doesn't look at the deadline; whoever calls this has to. Setting the item to 0 frees the slot
// for the next accessory.
void NetSend::UnlockedItem(UnlockItem& slot, uint32_t accessoryId) {
  Profile().add_unlockitems(accessoryId);
  slot.set_itemid(0);
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::UnlockedItemSuccess);
  ShowToastOfKey(Texts::TrinketUnlocked);
  Windows::Open(WindowKey::ItemRewardView, {std::to_string(accessoryId) + "_1"});
}

void NetSend::UpgradeAccessory(uint32_t accessoryId) {
  auto& levels = *Profile().mutable_accessorylevelinfo();
  auto known = levels.find(accessoryId);
  // No entry stands for level 0, so the first upgrade stores 1 and one from 3 stores 4. The table
  // decides where it ends: without a row for the new level nothing changes.
  uint32_t level = known == levels.end() ? 1 : known->second + 1;
  if (!AccessoryCFG::items.ContainsKey(TableKey(accessoryId, level)))
    return LogWarning("Accessory " + std::to_string(accessoryId) + " has no level " + std::to_string(level));
  levels[accessoryId] = level;
  LocalData::SaveUserData();
  ClientData::UpdateAccessoryLevel();
  EventSystem::DispatchEvent(EventType::UpgradeAccessory);
}

void NetSend::UnlockEquipSlot(uint32_t slot) {
  for (EquipSlot& equip : *ClientData::actorData->actor->mutable_equipslot())
    if (equip.slot() == slot) equip.set_locktype(Unlocked);
  EventSystem::DispatchEvent(EventType::UnlockSlotSuccess, slot);
  LocalData::SaveUserData();
}

// Changes the slot of the hero in play. The item goes in before UpdateActorData, or the hero would
// be rebuilt with his old gear.
void NetSend::EquipItem(uint32_t itemId, uint32_t slot) {
  for (EquipSlot& equip : *ClientData::actorData->actor->mutable_equipslot())
    if (equip.slot() == slot) equip.set_itemid(itemId);
  EventSystem::DispatchEvent(EventType::EquipItemSuccess, slot);
  ClientData::UpdateActorData();
  LocalData::SaveUserData();
}

// Adds the key without looking for duplicates, which ClientDataUtil::GetKey has done. It doesn't
// save.
void NetSend::GetKey(uint32_t keyId) {
  Profile().add_worldkeys(keyId);
  EventSystem::DispatchEvent(EventType::UpdateWorldKey);
  Windows::Push(WindowKey::WorldKeyView, {keyId});  // whoever fell first decides first whether he gets up
}

void NetSend::UseKey(uint32_t keyId) {
  // Comes first, so that this key already counts among the used ones below.
  ClientDataUtil::OpenKey(keyId);
  EventSystem::DispatchEvent(EventType::UpdateWorldKey);
  for (PackageSlot& slot : *Profile().mutable_packagelist()) {
    if (slot.isopen()) continue;
    // Only the first closed slot is tried. If it asks for 3 used keys, the third key opens it; the
    // slots behind it wait for a later key, even if their own number is reached.
    slot.set_isopen(uint32_t(Profile().usedworldkeys_size()) >= ChestSlotCFG::items[slot.slot()].ParaValue);
    break;
  }
  LocalData::SaveUserData();
}

void NetSend::CostDiamond(CostType type) {
  if (type == FreshMarket) LockStepUtil::FreshBlackMarket();
}

void NetSend::BuyItem(const ShopVo& good) {
  PlatformServicesManager::LogEvent("ShopBuy", std::to_string(good.ShopId));
  ClientDataUtil::BuySuccess(good.ShopId, good.Num);
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::FreshShop);
}

void NetSend::GetPackagePoint() {
  std::chrono::seconds interval(ParameterUInt(Tuning::ParcelPointSeconds));
  DateTime now = NetworkTime::Now(), base = UnpackTime(Profile().packagepointtime());
  if (base > now) {  // stored while the clock was ahead
    // Without this no points would come until the clock had caught up with the stored time.
    base = now;
    Profile().set_packagepointtime(PackTime(now));
    LocalData::SaveUserData();
  }
  if (now - base < interval) return;
  Ticks elapsed = now - base;
  // The time that doesn't fill an interval is kept for the next point. With an interval of 600 s
  // and 1500 s elapsed, 2 points are added and the base is set 300 s back from now. Fractions of a
  // second are dropped.
  auto rest = std::chrono::floor<std::chrono::seconds>(elapsed % interval);
  Profile().set_packagepointtime(PackTime(now - rest));
  AddPackagePoints(uint64_t(elapsed / interval));
  LocalData::SaveUserData();
}

void NetSend::OpenPackage(PackageSlot& slot) {
  if (slot.itemid() == 0) return;
  const ItemVo& package = ItemCFG::items[slot.itemid()];
  uint32_t cost = ToUInt(package.ParamValue);
  // Also keeps the subtraction below from wrapping.
  if (Profile().packagepoint() < cost) return;
  Profile().set_packagepoint(Profile().packagepoint() - cost);
  // The contents enter the profile here; the window opened later merely shows them.
  std::string reward = ClientDataUtil::RewardText(ClientDataUtil::GetChestReward(package.ParamValue2));
  slot.set_itemid(0);
  EventSystem::DispatchEvent(EventType::UpdatePackageSlot, slot.slot());
  EventSystem::DispatchEvent(EventType::ShowPackageEffect, package.Id);
  // The text is captured by value, since the function has returned by the time this runs.
  ActionManager::Instance().DelayDo(2, [reward] { Windows::Open(WindowKey::ItemRewardView, {reward}); });
  LocalData::SaveUserData();
}

void NetSend::UseBottle(uint32_t itemId) {
  if (ClientDataUtil::GetItemNum(itemId) == 0) return;
  uint32_t points = ToUInt(ItemCFG::items[itemId].ParamValue);
  ClientDataUtil::ReduceItmeNum(itemId, 1);
  AddPackagePoints(points);
  LocalData::SaveUserData();
}

void NetSend::ComposeSkillRepice(uint32_t recipeId) {
  SkillRecipe* recipe = Find(Profile().mutable_skillrecipes(), &SkillRecipe::id, recipeId);
  if (!recipe) (recipe = Profile().add_skillrecipes())->set_id(recipeId);
  recipe->set_iscompose(true);
  ClientData::UpdateRecipes();
  EventSystem::DispatchEvent(EventType::RepiceComposeSuccess, recipeId);
}

// One recipe for the same elements is in use at a time.
void NetSend::EquipSkillRepice(uint32_t recipeId) {
  const std::string& command = SkillRecipeCFG::items[recipeId].Command;
  uint32_t equipped = 0;  // none if he doesn't own it
  const SkillRecipe* unequipped = nullptr;
  for (SkillRecipe& recipe : *Profile().mutable_skillrecipes()) {
    const SkillRecipeVo* row = SkillRecipeCFG::items.Find(recipe.id());
    // Recipes for other elements keep their state, as do those without a row in the table.
    if (!row || row->Command != command) continue;
    if (recipe.id() == recipeId) {
      equipped = recipeId;
      recipe.set_isequip(true);
    } else if (recipe.isequip()) {
      // The pointer stays valid until the event, because the loop adds nothing to the list.
      unequipped = &recipe;
      recipe.set_isequip(false);
    }
  }
  LocalData::SaveUserData();
  ClientData::UpdateRecipes();
  EventSystem::DispatchEvent(EventType::EquipSkillRepiceSuccess, Values{equipped, unequipped});
}

void NetSend::AddTalentTree(ActorTalent& actorTalent, uint32_t talentId) {
  // Ids count from 1 and rows from 0: talent 1 is row 0, so an id of 0 must not come here.
  const TalentNodeVo& node = TalentNodeCFG::items[talentId - 1];
  Talent* talent = Find(actorTalent.mutable_talents(), &Talent::talentid, talentId);
  if (talent && talent->talentlevel() >= node.MaxLevel) return;
  if (!talent) (talent = actorTalent.add_talents())->set_talentid(talentId);
  talent->set_talentlevel(talent->talentlevel() + 1);
  // It counts bought points only, and those of the hero's levels are spent as well.
  actorTalent.set_remaintalentpoint(std::max(actorTalent.remaintalentpoint(), 1u) - 1);
  ClientData::UpdateActorData();
  LocalData::SaveUserData();
  EventSystem::DispatchEvent(EventType::UpdateTalentTree);
}

// Both counters rise together, since ResetTalentTree gives back the total as what remains.
void NetSend::AddTalentPoint(ActorTalent& actorTalent) {
  actorTalent.set_totaltalentpoint(actorTalent.totaltalentpoint() + 1);
  actorTalent.set_remaintalentpoint(actorTalent.remaintalentpoint() + 1);
  LocalData::SaveUserData();
}

void NetSend::ResetTalentTree(ActorTalent& actorTalent) {
  actorTalent.set_remaintalentpoint(actorTalent.totaltalentpoint());
  actorTalent.clear_talents();
  ClientData::UpdateActorData();
  LocalData::SaveUserData();
}
