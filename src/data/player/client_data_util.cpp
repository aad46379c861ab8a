/*
 * Turns item ids and counts into changes of the profile, and answers what it holds. GainItem
 * chooses the change by the item's type in the table; reward texts, gifts, chest rolls and bought
 * items end there, while the shop's random accessory is added directly. Other methods make random
 * weapons, count kills, spend world keys and look up equip slots. Accessories and kills are
 * mirrored in ClientData::actorData, so a hero must have been built before they are touched.
 * Balances and item stacks grow through Gained and stop at 99,999,999.
 */
#include "data/player/client_data_util.h"

#include "actors/body/actor_data.h"
#include "core/math/lrandom.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/handlers_may_fail.h"
#include "core/services/windows.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/gear_tables.h"
#include "data/tables/shop_tables.h"
#include "data/tables/tuning.h"
#include "net/services/network_time.h"

using namespace GameOldProto;

namespace {

// An accessory counts as owned in three states: unlocked, still locked, or lying in an unlocking
// slot. Leaving one out would let chests and the shop give it a second time.
bool OwnsAccessory(uint32_t itemId) {
  return Contains(Profile().unlockitems(), itemId) || Contains(Profile().lockitems(), itemId) ||
         ClientDataUtil::HasSearchTreasure(itemId);
}

// Grants the accessory unlocked, whatever state it was in. It leaves the locked lists of both hero
// and profile, and a slot that was unlocking it is freed by setting its item to 0, so it can't be
// finished there once more.
void GainAccessory(uint32_t itemId) {
  ClientData::actorData->allLockAccessorys.Remove(itemId);
  Remove(Profile().mutable_lockitems(), itemId);
  if (!Contains(Profile().unlockitems(), itemId)) {
    Profile().add_unlockitems(itemId);
    ClientData::actorData->allUnlockAccessorys.Add(itemId);
  }
  if (UnlockItem* slot = Find(Profile().mutable_unlockingitems(), &UnlockItem::itemid, itemId)) slot->set_itemid(0);
}

// Element balls have stacks of their own, keyed by element, apart from the general item stacks of
// AddItmeNum.
void GainElementBalls(uint32_t itemId, uint32_t count) {
  SkillPiece* stack = Find(Profile().mutable_skillpieces(), &SkillPiece::element, itemId);
  if (!stack) (stack = Profile().add_skillpieces())->set_element(itemId);
  stack->set_num(Gained(stack->num(), count));
}

void GainDress(uint32_t dressId) {
  if (Contains(Profile().dresses(), dressId)) return;
  Profile().add_dresses(dressId);
  EventSystem::DispatchEvent(EventType::DressSuccess, dressId);
}

// Counts in the list of a whole run, a level or the profile, whose entries are searched from the last one.
void CountKills(List<MonsterKill>& kills, uint32_t actorId) {
  for (int i = kills.Count() - 1; i >= 0; i--)
    if (kills[i].actorid() == actorId) return kills[i].set_killnum(kills[i].killnum() + 1);
  // No entry yet, so this kill opens one. There is thus one entry for an actor id, which
  // GetKillBossId relies on.
  MonsterKill first;
  first.set_actorid(actorId);
  first.set_killnum(1);
  kills.Add(first);
}

ItemInfo Granted(uint32_t itemId, uint32_t count) {
  ItemInfo item;
  item.set_itemid(itemId);
  item.set_itemnum(count);
  return item;
}

// Of some things he needs only one.
bool OwnsForGood(uint32_t itemId) {
  const ItemVo* item = ItemCFG::items.Find(itemId);
  if (!item) return false;
  if (item->Type == ItemType::Dress) return Contains(Profile().dresses(), itemId);
  if (item->Type == ItemType::Accessory) return OwnsAccessory(itemId);
  // A recipe is owned from condition 2 on, whether or not it is composed or equipped.
  return item->Type == ItemType::SkillRecipe && ClientDataUtil::RecipeCondition(itemId) != 1;
}

// Nothing when the roll fails or the player has it already.
ItemInfo RollChestEntry(const ChestConfigVo& row) {
  // Rate is in thousandths: with 250, a draw of 249 goes on and one of 250 gives nothing. The
  // empty ItemInfo has id 0, by which GetChestReward knows a miss.
  if (LRandom::Range(0, 1000) >= int(row.Rate)) return {};
  if (row.HoldsOneKind()) {
    // Count is a range such as "2_5", so both numbers must be there.
    List<std::string_view> bounds(Split(row.Count, '_'));
    uint32_t itemId = ToUInt(row.ItemID), count = LRandom::Range(ToUInt(bounds[0]), ToUInt(bounds[1]));
    return OwnsForGood(itemId) ? ItemInfo() : Granted(itemId, count);
  }
  // A row of several kinds picks one id of "1|2|3" first and checks it afterwards. If the pick is
  // already owned the row gives nothing; there is no second pick among the rest.
  List<std::string_view> items(Split(row.ItemID, '|'));
  uint32_t itemId = ToUInt(AnyOf(items)), type = ItemCFG::items[itemId].Type;
  bool isChoice = type == ItemType::Dress || type == ItemType::Accessory;
  return isChoice && !OwnsForGood(itemId) ? Granted(itemId, 1) : ItemInfo();
}

// Draws by weight in one pass, with a new draw for each row against the weight still left. With
// weights 2, 3 and 5 the first row wins 2 times in 10; the second is reached in the other 8 and
// wins 3 of those, so its share is 3 in 10 as its weight says.
const WeaponVo* DrawWeaponKind() {
  uint32_t remaining = 0;
  for (const WeaponVo& row : WeaponCFG::items) remaining += row.Weight;
  for (const WeaponVo& row : WeaponCFG::items) {
    if (LRandom::Range(0u, remaining) < row.Weight) return &row;
    // Must follow the draw: the remaining weight includes the row being tried, but not those
    // already passed.
    remaining -= row.Weight;
  }
  return nullptr;
}

// Walks the candidates from the last to the first; those that no longer fit leave the list for good.
const WeaponAttrVo* DrawWeaponAttr(List<const WeaponAttrVo*>& candidates, const Weapon& weapon) {
  uint32_t total = 0;
  // Going backwards keeps the indexes still to come valid when an entry is removed.
  for (int i = candidates.Count() - 1; i >= 0; i--) {
    const WeaponAttrVo& row = *candidates[i];
    // The attribute type is the key in the weapon's list, so a second row of the same type may not
    // join it, even with another value.
    bool isTaken = Find(weapon.attrs(), &Weapon::AttrsEntry::key, row.AttrType);
    bool isForOthers = (weapon.elements_size() == 2 && row.Type == WeaponAttrType::NotForTwoElements) ||
                       (weapon.elements_size() == 3 && row.Type == WeaponAttrType::NotForThreeElements);
    if (isTaken || isForOthers) candidates.RemoveAt(i);
    else total += row.Weight;
  }
  // The total counts the rows that stayed, so it matches the sum built below. With weights 30, 50
  // and 20 from the end and a draw of 45, the sum 30 is passed and 80 exceeds the draw: the second
  // row is taken.
  uint32_t drawn = LRandom::Range(0u, total), sum = 0;
  for (int i = candidates.Count() - 1; i >= 0; i--) {
    const WeaponAttrVo* row = candidates[i];
    sum += row->Weight;
    if (drawn >= sum) continue;
    // The list holds pointers into the table, so the row outlives its removal here.
    candidates.RemoveAt(i);
    return row;
  }
  return nullptr;
}

// Accessories that the shop's surprise may hold and the player lacks.
List<uint32_t> MissingAccessorys() {
  List<uint32_t> missing;
  for (std::string_view part : Split(ParameterText(Tuning::RandomTrinkets), '|'))
    if (uint32_t itemId = ToUInt(part); !OwnsAccessory(itemId)) missing.Add(itemId);
  return missing;
}

void BuyRandomAccessory() {
  List<uint32_t> missing = MissingAccessorys();
  // Nothing is left to draw from, so neither the profile changes nor a window opens.
  // ShopRandomAccessory tells beforehand whether this would happen.
  if (missing.IsEmpty()) return;
  uint32_t itemId = AnyOf(missing);
  // Needs no check for duplicates or cleaning of the locked lists, since MissingAccessorys has
  // left out whatever is owned in any state.
  Profile().add_unlockitems(itemId);
  ClientData::actorData->allUnlockAccessorys.Add(itemId);
  Windows::Open(WindowKey::BuyAccessoryView, {itemId});
}

// Fetched anew on each call, because every Init replaces actorData. Don't keep the reference
// across one.
google::protobuf::RepeatedPtrField<EquipSlot>& EquipSlots() {
  return *ClientData::actorData->actor->mutable_equipslot();
}
}  // namespace

// An id missing from the item table is ignored, and so is a type without a case below.
void ClientDataUtil::GainItem(uint32_t itemId, uint32_t count) {
  const ItemVo* item = ItemCFG::items.Find(itemId);
  if (!item) return;
  HandlersMayFail duringGain;  // whoever hears of it may not keep him from the rest
  switch (item->Type) {
    case ItemType::Money:
      // Diamonds are the one balance kept here; other money ids change nothing, though the event
      // still goes out.
      if (itemId == ItemId::Diamond) LocalData::SetDiamond(Gained(LocalData::Diamond(), count));
      return EventSystem::DispatchEvent(EventType::UpdateMoney);
    case ItemType::Accessory:
      return GainAccessory(itemId);
    case ItemType::ElementBall:
      return GainElementBalls(itemId, count);
    case ItemType::SkillRecipe:
      // A recipe he has keeps its entry, and with it whether it is composed and equipped.
      if (RecipeCondition(itemId) == 1) Profile().add_skillrecipes()->set_id(itemId);
      return;
    case ItemType::Dress:
      return GainDress(itemId);
    case ItemType::Gift:
      // A gift's reward is a text like any other, so this leads back into GainItem for every entry
      // of it.
      return GetReward(GiftCFG::items[itemId].Reward);
    case ItemType::ElementEnergy:
      LocalData::SetElementEnergy(Gained(LocalData::ElementEnergy(), count));
      return EventSystem::DispatchEvent(EventType::UpdateMoney);
    case ItemType::Ticket:
      if (itemId == ItemId::ReviveTicket) Profile().set_reviveticket(Gained(Profile().reviveticket(), count));
      return;
    case ItemType::HuoDong:
    case ItemType::UpAccessory:
    case ItemType::Moli:
    case ItemType::RewardOfferItem:
      return AddItmeNum(itemId, count);
    // The item's id is also that of the weapon kind. Weapons don't stack: each is an entry with
    // its own time and attributes.
    case ItemType::Weapon:
      *Profile().add_weapons() = GetRandomWeapon(itemId);
      return;
    case ItemType::Hp_Energy:
      AddItmeNum(itemId, count);
      return EventSystem::DispatchEvent(EventType::UpdateItem);
  }
}

// "12_3|15_1" gives 3 of item 12, then 1 of item 15. An entry must have both parts, as they are
// read without a check.
void ClientDataUtil::GetReward(const std::string& reward) {
  if (reward.empty()) return;
  for (std::string_view entry : Split(reward, '|')) {
    List<std::string_view> parts(Split(entry, '_'));
    GainItem(ToUInt(parts[0]), ToUInt(parts[1]));
  }
}

List<ItemInfo> ClientDataUtil::GetChestReward(const std::string& reward) {
  List<ItemInfo> granted;
  for (std::string_view id : Split(reward, '|')) {
    ItemInfo item = RollChestEntry(ChestConfigCFG::items[ToUInt(id)]);
    if (item.itemid() == 0) continue;
    granted.Add(item);
    // Granted before the next row is rolled, so that a dress, accessory or recipe won by one row
    // counts as owned for the following ones and isn't given twice.
    GainItem(item.itemid(), item.itemnum());
  }
  return granted;
}

// Item 12 three times and item 15 once become "12_3|15_1". An empty list gives an empty text,
// which GetReward ignores.
std::string ClientDataUtil::RewardText(const List<ItemInfo>& items) {
  std::string text;
  for (const ItemInfo& item : items)
    text += (text.empty() ? "" : "|") + std::to_string(item.itemid()) + "_" + std::to_string(item.itemnum());
  return text;
}

void ClientDataUtil::AddItmeNum(uint32_t itemId, uint32_t count) {
  ItemInfo* stack = Find(Profile().mutable_iteminfos(), &ItemInfo::itemid, itemId);
  if (!stack) (stack = Profile().add_iteminfos())->set_itemid(itemId);
  stack->set_itemnum(Gained(stack->itemnum(), count));
}

// Stops at 0 instead of wrapping: taking 5 from a stack of 3 leaves 0. The empty stack stays in
// the list, and an item without a stack is left alone.
void ClientDataUtil::ReduceItmeNum(uint32_t itemId, uint32_t count) {
  if (ItemInfo* stack = Find(Profile().mutable_iteminfos(), &ItemInfo::itemid, itemId))
    stack->set_itemnum(stack->itemnum() - std::min(stack->itemnum(), count));
}

uint32_t ClientDataUtil::GetItemNum(uint32_t itemId) {
  const ItemInfo* stack = Find(Profile().iteminfos(), &ItemInfo::itemid, itemId);
  return stack ? stack->itemnum() : 0;
}

Weapon ClientDataUtil::GetRandomWeapon(uint32_t weaponId) {
  Weapon weapon;
  // Two weapons made at once must differ.
  weapon.set_time(PackTime(NetworkTime::Now()) + LRandom::Range(0, 100000));
  // The kind comes before the attributes, because the number of its elements decides how many
  // attributes there are and which may be drawn.
  if (const WeaponVo* kind = weaponId ? &WeaponCFG::items[weaponId] : DrawWeaponKind()) {
    weapon.set_weaponid(kind->Id);
    for (std::string_view element : Split(kind->Elements, ',')) weapon.add_elements(ToUInt(element));
  }

  // Two elements mean one attribute, without a roll. Other weapons get one or two.
  int count = weapon.elements_size() == 2 || Happens(5000) ? 1 : 2;
  List<const WeaponAttrVo*> candidates;
  for (const WeaponAttrVo& row : WeaponAttrCFG::items) candidates.Add(&row);
  // Both draws share the candidates, so what the first removed stays out of the second. If none
  // fits, the weapon has fewer attributes.
  while (count-- > 0)
    if (const WeaponAttrVo* row = DrawWeaponAttr(candidates, weapon)) {
      Weapon::AttrsEntry* attr = weapon.add_attrs();
      attr->set_key(row->AttrType);
      attr->set_value(row->AttrValue);
    }
  return weapon;
}

// Hands out the goods and doesn't look at the price. An unknown shop id does nothing.
void ClientDataUtil::BuySuccess(uint32_t shopId, uint32_t count) {
  const ShopVo* good = ShopCFG::items.Find(shopId);
  if (!good) return;
  if (good->Type == GoodType::Item) {
    uint32_t itemId = ToUInt(good->Parameter);
    GainItem(itemId, count);
    uint32_t type = ItemCFG::items[itemId].Type;
    // Packages are granted like other items but show no reward window.
    if (type != ItemType::Package && type != ItemType::Package2)
      Windows::Open(WindowKey::ItemRewardView, {good->Parameter + "_" + std::to_string(count)});
  }
  if (good->Type == GoodType::UnknownTrinket) BuyRandomAccessory();
  if (good->Type == GoodType::Notice) Windows::Open(WindowKey::BuyShopSuccessView, {shopId});
}

bool ClientDataUtil::ShopRandomAccessory() { return !MissingAccessorys().IsEmpty(); }

// Passes on new keys only, as NetSend::GetKey adds without looking. 0 stands for no key, and a
// used one can't be found again.
void ClientDataUtil::GetKey(uint32_t keyId) {
  if (keyId != 0 && !Contains(Profile().worldkeys(), keyId) && !Contains(Profile().usedworldkeys(), keyId))
    NetSend::GetKey(keyId);
}

void ClientDataUtil::OpenKey(uint32_t keyId) {
  // The key leaves the held ones before the second test, so one that was used already disappears
  // without paying diamonds again.
  if (!Remove(Profile().mutable_worldkeys(), keyId) || Contains(Profile().usedworldkeys(), keyId)) return;
  LocalData::SetDiamond(Gained(LocalData::Diamond(), ParameterUInt(Tuning::CorkReward)));
  Profile().add_usedworldkeys(keyId);
}

// Kept twice: the count of the level is booked into the profile and cleared by SynBattleData,
// while that of the run goes on and answers GetKillBossId.
void ClientDataUtil::KillMonster(uint32_t actorId) {
  CountKills(ClientData::actorData->monsterKills, actorId);
  CountKills(ClientData::actorData->monsterKillsLevel, actorId);
}

// Adds to the totals, so the same list passed twice counts twice. The caller clears it afterwards,
// as SynBattleData does.
void ClientDataUtil::SynKillMonster(const List<MonsterKill>& monsterLevelKills) {
  for (int i = monsterLevelKills.Count() - 1; i >= 0; i--) {
    const MonsterKill& kill = monsterLevelKills[i];
    MonsterKill* total = Find(Profile().mutable_monsterkills(), &MonsterKill::actorid, kill.actorid());
    if (!total) (total = Profile().add_monsterkills())->set_actorid(kill.actorid());
    total->set_killnum(total->killnum() + kill.killnum());
    // The map creates a missing entry with 0 before adding. Kills made while the pass is inactive
    // aren't credited to it later.
    if (Profile().battlepassactive()) (*Profile().mutable_battlepassdata())[kill.actorid()] += kill.killnum();
  }
  // Between two gates SaveUserData returns without writing, and the new totals wait in memory.
  LocalData::SaveUserData();
}

uint32_t ClientDataUtil::GetMonsterDieCount() {
  uint32_t sum = 0;
  for (const MonsterKill& kill : Profile().monsterkills()) sum += kill.killnum();
  return sum;
}

uint32_t ClientDataUtil::GetMonsterDieCount(uint32_t actorId) {
  const MonsterKill* kill = Find(Profile().monsterkills(), &MonsterKill::actorid, actorId);
  return kill ? kill->killnum() : 0;
}

// Bosses of this run, the latest entry first. One killed three times appears once.
List<uint32_t> ClientDataUtil::GetKillBossId() {
  List<uint32_t> bosses;
  const List<MonsterKill>& kills = ClientData::actorData->monsterKills;
  for (int i = kills.Count() - 1; i >= 0; i--)
    if (ActorType(ActorCFG::items[kills[i].actorid()].Type) == ActorType::Boss) bosses.Add(kills[i].actorid());
  return bosses;
}

// The table stores names as numbers, and this returns the digits. In single player an accessory
// that isn't unlocked goes by the MapName of its level 0 row, also while it is being unlocked.
std::string ClientDataUtil::ItemName(const ItemVo& itemVo) {
  bool isUnknown =
      !GameData::isMultPlayer && itemVo.Type == ItemType::Accessory && !Contains(Profile().unlockitems(), itemVo.Id);
  return std::to_string(isUnknown ? AccessoryCFG::items[TableKey(itemVo.Id, 0)].MapName : itemVo.Name);
}

// Composition is tested before equipment, so a recipe marked as equipped but not composed still
// counts as 2.
int ClientDataUtil::RecipeCondition(uint32_t recipeId) {
  int condition = 1;
  for (const SkillRecipe& recipe : Profile().skillrecipes())
    if (recipe.id() == recipeId) condition = !recipe.iscompose() ? 2 : !recipe.isequip() ? 3 : 4;
  return condition;
}

bool ClientDataUtil::HasSearchTreasure(uint32_t accessoryId) {
  return Find(Profile().unlockingitems(), &UnlockItem::itemid, accessoryId);
}

// A slot must be both unlocked and empty; an empty one that is locked doesn't help.
bool ClientDataUtil::CanEquipItem() {
  return std::any_of(EquipSlots().begin(), EquipSlots().end(),
                     [](const EquipSlot& slot) { return slot.locktype() == Unlocked && slot.itemid() == 0; });
}

// 0 means an empty slot as well as one that doesn't exist.
uint32_t ClientDataUtil::GetEquipItem(uint32_t slot) {
  const EquipSlot* found = Find(&EquipSlots(), &EquipSlot::slot, slot);
  return found ? found->itemid() : 0;
}

bool ClientDataUtil::HasEquipItem(uint32_t itemId) { return GetEquipSlot(itemId) >= 0; }

int ClientDataUtil::GetEquipSlot(uint32_t itemId) {
  const EquipSlot* found = Find(&EquipSlots(), &EquipSlot::itemid, itemId);
  return found ? int(found->slot()) : -1;
}

// A slot the hero doesn't have counts as locked.
bool ClientDataUtil::HasUnlockEquipSlot(uint32_t slot) {
  const EquipSlot* found = Find(&EquipSlots(), &EquipSlot::slot, slot);
  return found && found->locktype() == Unlocked;
}
