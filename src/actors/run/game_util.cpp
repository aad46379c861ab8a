/*
 * Lets an actor pick up items and recipes and use what he carries. Picking up first asks TakingOf,
 * which judges without changing anything; what is refused falls to the ground again, and the rest
 * goes into the actor's record. An item or accessory that has to make room is put down at his
 * feet. UseItem checks hands, ownership, cooldown and stock, then pays, and only then lets the
 * effect happen. The record changes for any actor, but the profile only for the local player.
 */
#include "actors/run/game_util.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/run/drop_util.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/string_util.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "map/doors/next_level_door.h"
#include "skills/skill_util.h"

namespace {

// Carried items, by the SubType of their row.
struct ItemSubType {
  // These run from 1 to 9 and are compared with numbers in the table, so a new name in the middle
  // would shift those behind it.
  enum : uint32_t { Money = 1, Producer, Gift, Trans, ReSpEnergyGird, UseSkill, UseBuff, ChangeRole, GoldDamage };
};

void TellLocal(const ActorBase& actor, const char* event) {
  if (actor.IsLocalPlayer()) EventSystem::DispatchEvent(event);
}

void PutDown(ActorBase& actor, uint32_t itemId, uint32_t count) {
  DropUtil::CreateDropItem(itemId, count, actor.logicPosition, actor.mapRoom);
}

// He can't take it: it lies there again.
void Refuse(ActorBase& actor, uint32_t itemId, uint32_t count) {
  PutDown(actor, itemId, count);
  if (actor.IsLocalPlayer()) ShowToastOfKey(Texts::CannotTake);
  else ShowToast(Say(Texts::FriendCannotTake, {actor.actorData->nickName}));
}

void TellGain(const ActorBase& actor, const ItemVo& item) {
  // Filled in two passes: "{0}" stands in for itself at first, so the place for the nickname
  // outlasts the item's name. If the text were "{0} found {1}", the first pass would give "{0}
  // found Sword".
  std::string text = Say(Texts::FriendFound, {"{0}", LanguageManager::GetText(item.Name)});
  ShowToast(StringUtil::replace(text, {actor.actorData->nickName}));  // last: a name may hold anything
}

void TellFind(const ActorBase& actor, uint32_t textKey, const std::string& icon) {
  if (actor.IsLocalPlayer())
    EventSystem::DispatchEvent(EventType::GetItemTip, FoundItem{LanguageManager::GetText(textKey), icon});
}

void UsePotion(ActorBase& actor, uint32_t itemId) {
  // Whatever isn't SparkSyrup heals, so the caller may let only the two potions through.
  if (itemId == ItemId::SparkSyrup) actor.AddMp(300, ActorBase::withEffect);
  else actor.AddHp(300);
  actor.actorData->itemCD.Set(itemId, Now() + 10);
  TellLocal(actor, EventType::UpdateItemCD);
}

void CastForGold(ActorBase& actor, uint32_t skillId) {
  uint32_t price = SkillCFG::items[skillId].SkillValue1;
  // Exactly the price is enough. With less, neither gold nor skill is touched.
  if (actor.actorData->goldCoin < price) return;
  actor.actorData->ReduceGoldCoin(price);
  SkillUtil::TriggerSkill(&actor, skillId);
}

void ApplyCarriedItem(ActorBase& actor, const ItemVo& item) {
  // Read only in the cases that need a number; UseBuff hands the text on as it is.
  auto value = [&] { return ToUInt(item.ParamValue); };
  switch (item.SubType) {
    case ItemSubType::Money:
      BattleFeedback::Effect(actor, "ItemFX_GetCoin", 2);
      // Money is a gift with a coin effect before it, and its reward comes from the drop table
      // too.
      [[fallthrough]];
    case ItemSubType::Gift:
      DropUtil::RandomDrop(value(), actor.logicPosition, false, actor.mapRoom);
      break;
    case ItemSubType::ReSpEnergyGird:
      // The table counts in hundreds: 3 gives 300 energy.
      actor.AddMp(value() * 100, ActorBase::withEffect);
      break;
    case ItemSubType::UseSkill:
      SkillUtil::TriggerSkill(&actor, value());
      break;
    case ItemSubType::UseBuff:
      actor.AddBuff(&actor, item.ParamValue);
      break;
    case ItemSubType::GoldDamage:
      CastForGold(actor, value());
      break;
    default:
      // Subtypes without a case leave here, before the sound.
      return;
  }
  BattleFeedback::SoundOfKeyInSight(actor.logicPosition,
                                    item.SubType == ItemSubType::ReSpEnergyGird ? Sounds::ItemDrunk : Sounds::ItemUsed);
}

// It is empty, and no machine fills it again.
bool IsSpent(const ActorData& hero) {
  // An empty item that can be charged is not spent, so it is put down rather than lost. Id 0 is
  // asked first, so no row is looked up for empty hands.
  return hero.itemNum == 0 && (hero.itemId == 0 || ItemUseCFG::items[hero.itemId].ChargeNum == 0);
}

void GetCarriedItem(ActorBase& actor, uint32_t itemId, uint32_t itemNum) {
  ActorData& record = *actor.actorData;
  if (record.itemId == itemId) {
    // The same item fills up to its limit: 2 and 3 with a MaxNum of 4 make 4.
    record.itemNum = std::min(record.itemNum + itemNum, ItemUseCFG::items[itemId].MaxNum);
  } else {
    // The old item falls with the uses it has left. This must come before the record takes the new
    // id and number.
    if (!IsSpent(record)) PutDown(actor, record.itemId, record.itemNum);
    record.itemId = itemId;
    record.itemNum = itemNum;
    EventSystem::DispatchEvent(EventType::ChangeChargeItem);
  }
  EventSystem::DispatchEvent(EventType::UpdateCarryItem);
}

void TakeOff(ActorBase& actor, Ptr<const AccessoryVo> worn) {
  actor.actorData->accessorys.Remove(worn);
  // The id stays in allUnlockAccessorys, so TakingOf lets him pick the same accessory up again.
  actor.actorData->unlockAccessorys.Remove(worn->Id);
  // The buff came with the accessory and has to go with it, or its effect would outlast the
  // wearing.
  if (worn->Type == AccessroyType::AddBuff) actor.DeleteBuff(ToUInt(worn->Parameter1));
}

// One accessory of a group is worn; the other one lies on the ground then.
void Wear(ActorBase& actor, const AccessoryVo& accessory) {
  ActorData& record = *actor.actorData;
  if (Ptr<const AccessoryVo> worn; record.GetAccessoryByGroup(accessory.Group, worn)) {
    PutDown(actor, worn->Id, 1);
    TakeOff(actor, worn);
  }
  record.AddAccessory(accessory.Id);
  // The values are worked out last, when the old accessory is off and the new one is on.
  record.UpdatePlayerAttrs();
}

void GetAccessory(ActorBase& actor, const ItemVo& item) {
  ActorData& record = *actor.actorData;
  Ptr<const AccessoryVo> accessory = record.AccessoryRow(item.Id);
  if (GameData::isMultPlayer) TellGain(actor, item);
  // What is unlocked is worn at once. Anything else is only a find: it goes into the lists of
  // locked ones and gives no effect here.
  if (record.allUnlockAccessorys.Contains(item.Id)) return Wear(actor, *accessory);
  record.lockAccessorys.Add(item.Id);
  // TakingOf asks this list, so from now on a second find of the same accessory is refused.
  record.allLockAccessorys.Add(item.Id);
  TellFind(actor, accessory->MapName, accessory->TreasureMapIcon);
}

void CountForOffer(uint32_t itemId) {
  GameOldProto::UserData& profile = *LocalData::userData;
  const RewardOfferVo* task = RewardOfferCFG::items.Find(profile.rewardoffertaskid());
  // Without a running task no row is found and nothing counts. Each pickup counts as one.
  if (task && task->ItemId == itemId) profile.set_rewardoffertasknum(profile.rewardoffertasknum() + 1);
}
}  // namespace

bool GameUtil::HasFreeHands(const ActorData& record) { return !record.isDead && !NextLevelDoor::HasTaken(record); }

void GameUtil::UseItem(Ptr<ActorBase> actor, uint32_t itemId) {
  ActorData& record = *actor->actorData;
  if (!HasFreeHands(record)) return;
  bool isPotion = itemId == ItemId::SparkSyrup || itemId == ItemId::HeartSyrup;
  // Potions are paid from the profile, which other phones don't know.
  if (isPotion ? GameData::isMultPlayer : itemId == 0 || itemId != record.itemId) return;
  // itemCD holds the time up to which the item rests. Used at 100 with a pause of 10, it is
  // refused up to and including 110.
  if (record.itemCD.GetOrAdd(itemId) >= Now()) return;
  if (isPotion) return UsePotion(*actor, itemId);

  const ItemUseVo& use = ItemUseCFG::items[itemId];
  // An IsCost of 0 needs no stock. Any other value needs at least one use left, but only 1 takes
  // it away.
  if (use.IsCost != 0 && record.itemNum == 0) return;
  if (use.IsCost == 1) record.itemNum--;
  // The pause begins before the effect, whatever comes of it.
  record.itemCD.Set(itemId, Now() + use.ColdDown);
  TellLocal(*actor, EventType::UpdateCarryItem);
  TellLocal(*actor, EventType::UpdateUseItemCD);
  const ItemVo& item = ItemCFG::items[itemId];
  if (item.Type == ItemType::Item) ApplyCarriedItem(*actor, item);
}

void GameUtil::GetItem(Ptr<ActorBase> actor, uint32_t itemId, uint32_t itemNum) {
  const ItemVo& item = ItemCFG::items[itemId];
  // Gain and Exchange go the same way from here; GetCarriedItem and Wear see for themselves
  // whether something has to be put down.
  if (TakingOf(*actor->actorData, item) == Taking::Refused) return Refuse(*actor, itemId, itemNum);
  switch (item.Type) {
    case ItemType::Item:
      return GetCarriedItem(*actor, itemId, itemNum);
    case ItemType::Accessory:
      return GetAccessory(*actor, item);
    case ItemType::HuoDong:
    case ItemType::RewardOfferItem:
      // The record counts keepsakes for each actor, while the profile on this phone takes only
      // those of its own player.
      actor->actorData->keepsakes.GetOrAdd(itemId) += itemNum;
      if (actor->IsLocalPlayer()) ClientDataUtil::AddItmeNum(itemId, itemNum);
      return;
    case ItemType::Weapon:
      return actor->actorData->rewardWeapons.Add(itemId);
    case ItemType::RewardOfferTask:
      if (actor->IsLocalPlayer()) CountForOffer(itemId);
      return;
  }
}

// Only asks and changes nothing, so it can be called before anything is taken. Gain means there is
// room, Exchange that something else has to go, Refused that he can't take it.
Taking GameUtil::TakingOf(const ActorData& record, const ItemVo& item) {
  auto unless = [](bool hasIt) { return hasIt ? Taking::Refused : Taking::Gain; };
  Ptr<const AccessoryVo> worn;
  switch (item.Type) {
    case ItemType::Element:
      // An element he already has needs no new place, so it is a gain even when the places are
      // full.
      if (record.elements.Count() < mostElements || record.elements.Contains(item.SubType)) return Taking::Gain;
      return Taking::Exchange;
    case ItemType::Item:
      if (record.itemId != item.Id) return record.itemNum == 0 ? Taking::Gain : Taking::Exchange;
      // Only a full stock refuses: with a MaxNum of 4, someone who has 3 still takes more.
      return unless(record.itemNum == ItemUseCFG::items[item.Id].MaxNum);
    case ItemType::Accessory:
      // An accessory that isn't unlocked is never worn, so its group doesn't matter: the first
      // find is a gain, the second is refused.
      if (!record.allUnlockAccessorys.Contains(item.Id)) return unless(record.allLockAccessorys.Contains(item.Id));
      if (record.unlockAccessorys.Contains(item.Id)) return Taking::Refused;
      // Unlocked and not on him yet: if another of its group is worn, they change places.
      return record.GetAccessoryByGroup(record.AccessoryRow(item.Id)->Group, worn) ? Taking::Exchange : Taking::Gain;
    case ItemType::SkillRecipe:
      return unless(record.allSkillRecipes.Contains(item.Id));
    case ItemType::HuoDong:
    case ItemType::Package:
    case ItemType::Package2:
    case ItemType::Weapon:
    case ItemType::RewardOfferTask:
    case ItemType::RewardOfferItem:
      return Taking::Gain;
    default:
      return Taking::Refused;  // no hand can take it
  }
}

// Recipes come through here, as GetItem has no case for them. With the id in allSkillRecipes
// TakingOf refuses a second one, and if this is the first player, MayDrop stops it from falling in
// a weighted roll.
void GameUtil::GetSkillRecipe(Ptr<ActorBase> actor, uint32_t skillRecipeId) {
  ActorData& record = *actor->actorData;
  const ItemVo& item = ItemCFG::items[skillRecipeId];
  if (TakingOf(record, item) == Taking::Refused) return Refuse(*actor, skillRecipeId, 1);
  record.skillRecipes.Add(skillRecipeId);
  record.allSkillRecipes.Add(skillRecipeId);
  if (actor->IsLocalPlayer()) TellFind(*actor, item.Name, item.DropIcon);
  else TellGain(*actor, item);
}
