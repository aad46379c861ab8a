/*
 * Fills the cells that show a trinket and passes touches on. The shared base keeps the row for the
 * current level in accessoryVo and draws from it; the cells of the list and of the slots add their
 * own states and answer to events about selection, equipping and unlocking. The cell for timed
 * unlocking works from a deadline kept in the profile. Prices are charged only after the player
 * has agreed in a dialog.
 */
#include "ui/menus/accessories/accessory_cells.h"

#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "net/services/ads_manager.h"
#include "net/services/network_time.h"
#include "ui/menus/accessories/item_unlock_view.h"
#include "ui/menus/accessories/item_view.h"
#include "ui/widgets/item_reward_item.h"
#include "ui/widgets/time_util.h"

using namespace Menu;

COMPONENT(ItemViewItem);
COMPONENT(ItemEquipItem);
COMPONENT(ItemUnlockItem);
COMPONENT(ItemUpgradeCostItem);

const AccessoryVo& LevelRow(uint32_t accessoryId) { return *ClientData::actorData->AccessoryRow(accessoryId); }

void AccessoryCell::ShowAccessory(uint32_t accessoryId) {
  accessoryVo = &LevelRow(accessoryId);
  ShowItemIcon(itemIcon, accessoryId);
  ShowIcon(itemType, "Icon_itemType_" + std::to_string(accessoryVo->IconType), "MainTexture2");
  ShowLevel();
}

// What can't be improved is perfect as it is.
void AccessoryCell::ShowLevel() {
  stars->Show(HasLevels() ? accessoryVo->Level : uint32_t(stars->node->ChildCount()));
  upgradeObj->SetActive(HasLevels());
}

void AccessoryCell::ShowNothing() {
  // HasLevels must not be called after this until accessoryVo is set again.
  accessoryVo = nullptr;
  for (Node* part : {itemIcon->node, itemType->node, stars->node, upgradeObj.Get()}) part->SetActive(false);
}

bool AccessoryCell::Holds(const EventData& selection) const {
  // Ids are compared, not pointers: a trinket has another row after each improvement but keeps its
  // Id.
  return accessoryVo && accessoryVo->Id == selection.data.Get<const AccessoryVo*>()->Id;
}

void ItemViewItem::OnShown() {
  heard.Add(EventType::UpdateEquip, {this, &ItemViewItem::UpdateData});
  heard.Add(EventType::SelectEquip, {this, &ItemViewItem::OnSelectEquip});
}

void ItemViewItem::SetData(const AccessoryVo& row, bool isEquip) {
  // Three cases: unlocked, a known map to it (in lockitems), or neither, which is a gap that
  // SelectItem ignores.
  unlockNotHas = !isEquip && !Contains(Profile().lockitems(), row.Id);
  nullObj->SetActive(unlockNotHas);
  if (isEquip) {
    ShowAccessory(row.Id);
  } else {
    ShowNothing();
    // Set again after ShowNothing, because HasLevels and UpdateData read it.
    accessoryVo = &LevelRow(row.Id);
    upgradeObj->SetActive(HasLevels());
    if (!unlockNotHas) ShowIcon(itemIcon, row.TreasureMapIcon);
  }
  UpdateData();
}

void ItemViewItem::UpdateData() { equiped->SetActive(ClientDataUtil::HasEquipItem(accessoryVo->Id)); }

void ItemViewItem::UpdateAccessory() {
  // A new level means a new row, so the old pointer is only good for its Id.
  accessoryVo = &LevelRow(accessoryVo->Id);
  ShowLevel();
}

void ItemViewItem::SelectItem() {
  if (!unlockNotHas) itemView->SelectItem(*accessoryVo);
}

void ItemViewItem::SelectBlackMask() {
  Mark(selected, node);
  itemView->SelectBlackMask(accessoryVo->Id);
}

void ItemViewItem::OnSelectEquip(const EventData& event) {
  if (Holds(event)) Mark(selected, node);
}

void ItemEquipItem::OnShown() {
  heard.Add(EventType::SelectEquip, {this, &ItemEquipItem::SelectEquip});
  heard.Add(EventType::PreSwitchEquip, {this, &ItemEquipItem::PreSwitchEquip});
  heard.Add(EventType::UnlockSlotSuccess, {this, &ItemEquipItem::OnUnlockSlotSuccess});
  HearPurse(&ItemEquipItem::ShowUnlockTip);
}

// Each column lists one entry per slot, split by '|', and itemSlot counts from 0. With Type
// "0|2|1", slot 1 gets 2, which is Diamond. A column with too few entries makes at() throw.
void ItemEquipItem::ReadTerms() {
  const EquipSlotVo& row = EquipSlotCFG::items[ClientData::actorData->cfgId];
  auto entry = [&](const std::string& column) { return ToUInt(Split(column, '|').at(itemSlot)); };
  unlockType = UnlockType(entry(row.Type));
  // For StoryLevel the entry isn't read as a number; Progress has no value for this type, so the 0
  // opens nothing.
  unlockParam1 = unlockType == UnlockType::StoryLevel ? 0 : entry(row.Param1);
  unlockParam2 = entry(row.Param2);
}

void ItemEquipItem::UpdateData() {
  ReadTerms();
  CancelPreSwitchEquip();
  bool isLocked = !ClientDataUtil::HasUnlockEquipSlot(itemSlot);
  uint32_t worn = ClientDataUtil::GetEquipItem(itemSlot);
  adsObj->SetActive(isLocked && unlockType == UnlockType::Ads);
  locked2->SetActive(isLocked && unlockType == UnlockType::Diamond);
  // The plain lock stands for every type without a sign of its own, so at most one of the three
  // shows.
  locked1->SetActive(isLocked && !adsObj->IsActiveSelf() && !locked2->IsActiveSelf());
  itemOn->SetActive(worn != 0);
  itemOff->SetActive(worn == 0);
  freeObj->SetActive(worn == 0 && !isLocked);
  worn ? ShowAccessory(worn) : ShowNothing();
  if (!worn) upgradeObj->SetActive(true);  // whatever comes here may still grow
  itemName->text = worn ? Tinted("#dfd095", ItemName(worn)) : isLocked ? Tinted("#4f443e", Say(Texts::SlotLocked)) : "";
  ShowUnlockTip();
}

void ItemEquipItem::ShowUnlockTip() {
  if (CanUnlockTip() && !canUnlockTipObj)
    canUnlockTipObj = ResourceManager::Instance()->LoadEffectInstance("UI_UnlockEquipSlotReady", node);
  if (canUnlockTipObj) canUnlockTipObj->SetActive(CanUnlockTip());
}

std::optional<uint32_t> ItemEquipItem::Progress() const {
  switch (unlockType) {
    case UnlockType::MonsterNum:
      return ClientDataUtil::GetMonsterDieCount();
    case UnlockType::Diamond:
      return LocalData::Diamond();
    case UnlockType::UseKeyNum:
      return Profile().usedworldkeys_size();
    case UnlockType::ElementEnergy:
      return LocalData::ElementEnergy();
    default:
      return {};
  }
}

bool ItemEquipItem::CanUnlockTip() const {
  // An empty Progress compares as less than any number, so a type without one gives no tip even
  // when unlockParam1 is 0.
  return !ClientDataUtil::HasUnlockEquipSlot(itemSlot) && ClientData::GetActor(ClientData::actorData->cfgId) &&
         Progress() >= unlockParam1;
}

// A locked slot asks; an open but empty one does nothing; a filled one selects what is offered or,
// failing that, what is worn.
void ItemEquipItem::Unlock() {
  if (!ClientDataUtil::HasUnlockEquipSlot(itemSlot)) return AskToUnlock();
  if (!accessoryVo) return;
  // Kept apart, as the field may be changed by a PreSwitchEquip event before the offer is sent.
  const AccessoryVo* offered = preSwitchAccessoryVo;
  itemView->SelectItem(offered ? *offered : *accessoryVo);
  if (!offered) return;
  ShowEffect("UI_UnlockEquipSlotOne", 2, node);
  NetSend::EquipItem(offered->Id, itemSlot);
}

// What deeds would open can also be bought.
void ItemEquipItem::AskToUnlock() {
  if (!ClientData::GetActor(ClientData::actorData->cfgId)) return ShowToastOfKey(Texts::HeroNotAtCamp);
  std::optional<uint32_t> have = Progress();
  if (!have) return;
  bool isMet = *have >= unlockParam1;
  auto term = [&](const char* key, const TextArgument& need) {
    return Tinted(isMet ? "#aeff00" : "#f8140f", Say(key, {need}));
  };
  auto ask = [this](ItemUnlockView::Question question, uint32_t cost, Currency currency = Currency::Diamond) {
    question.title = Say(Texts::SlotLocked);
    ItemUnlockView::Open(question, [=, this] { Unlock_(cost, currency); });
  };
  // Only read in the last two branches, where just MonsterNum and UseKeyNum are left.
  const char* deed = unlockType == UnlockType::MonsterNum ? Texts::BeatFoes : Texts::UseCorks;
  // Deeds done cost 0; deeds lacking cost unlockParam2. With 12 of 50 foes beaten the line says
  // 50(12) and the price is offered beside it.
  if (unlockType == UnlockType::Diamond)
    ask({.str1 = Say(Texts::OpenThisSlot), .str2 = Say(Texts::PayInDewdrops), .cost = unlockParam1, .showCancle = true},
        unlockParam1);
  else if (unlockType == UnlockType::ElementEnergy)
    ask({.str1 = term(Texts::CostsEssence, unlockParam1), .isCostEnergy = true, .isLacking = !isMet}, unlockParam1,
        Currency::ElementEnergy);
  else if (isMet) ask({.str1 = term(deed, unlockParam1)}, 0);
  else
    ask({.str1 = term(deed, StringUtil::replace("{0}({1})", {unlockParam1, *have})),
         .str2 = Say(Texts::OrPayNow),
         .cost = unlockParam2,
         .showCancle = true,
         .isLacking = true},
        unlockParam2);
}

void ItemEquipItem::Unlock_(uint32_t cost, Currency currency) {
  auto unlock = [this] {
    ShowEffect("UI_UnlockEquipSlotOne", 2, node);
    Sound(Sounds::Done);
    NetSend::UnlockEquipSlot(itemSlot);
  };
  // Unlocking for nothing doesn't pass through Pay, so UpdateMoney is sent by hand below.
  if (cost != 0) return Pay(currency, cost, unlock, "EquipSlot");
  unlock();
  EventSystem::DispatchEvent(EventType::UpdateMoney);
}

void ItemEquipItem::OnUnlockSlotSuccess(const EventData& event) {
  if (event.data.Get<uint32_t>() == itemSlot) UpdateData();
}

void ItemEquipItem::PreSwitchEquip(const EventData& event) {
  // An event without a row withdraws the offer, which is how CancelPreSwitchEquip works. switchObj
  // needs both an offer and something worn to be replaced.
  preSwitchAccessoryVo = event.data.Is<const AccessoryVo*>() ? event.data.Get<const AccessoryVo*>() : nullptr;
  switchObj->SetActive(preSwitchAccessoryVo && accessoryVo);
}

void ItemEquipItem::CancelPreSwitchEquip() { PreSwitchEquip({}); }

void ItemEquipItem::SelectEquip(const EventData& event) {
  if (Holds(event)) Mark(selected, node);
}

namespace {
// Looked up anew after every question and advert: the profile may have been replaced meanwhile.
GameOldProto::UnlockItem* UnlockingAt(uint32_t slot) {
  GameOldProto::UnlockItem* entry = Find(Profile().mutable_unlockingitems(), &GameOldProto::UnlockItem::slot, slot);
  // An entry with itemid 0 is a free place and gives null, like a slot without an entry.
  return entry && entry->itemid() != 0 ? entry : nullptr;
}

void MoveDeadline(GameOldProto::UnlockItem& entry, Ticks earlier) {
  entry.set_deadlinetime(PackTime(UnpackTime(entry.deadlinetime()) - earlier));
  LocalData::SaveUserData();
}
}  // namespace

void ItemUnlockItem::SetData(uint32_t slotNumber) {
  slot = slotNumber;
  // A trinket that only another version knows may lie there.
  node->SetActive(Find(Profile().mutable_unlockingitems(), &GameOldProto::UnlockItem::slot, slot));
  // A free place keeps the cell visible but shows selectTxt instead of the trinket.
  const GameOldProto::UnlockItem* entry = UnlockingAt(slot);
  baseRow = entry ? &AccessoryCFG::items[TableKey(entry->itemid(), 0)] : nullptr;
  mainObj->SetActive(entry);
  selectTxt->SetActive(!entry);
  if (!entry) return;
  itemName->text = ItemName(baseRow->Id);
  itemDesc->text = ItemDescription(baseRow->Id);
  ShowItemIcon(itemIcon, baseRow->Id);
  Update();
}

void ItemUnlockItem::Update() {
  GameOldProto::UnlockItem* entry = UnlockingAt(slot);
  if (!baseRow || !entry) return;
  Ticks whole = std::chrono::seconds(baseRow->TimeCost), left = UnpackTime(entry->deadlinetime()) - NetworkTime::Now();
  // The exchange cuts left to whole and hands back the old value. With an hour as the whole and 90
  // minutes left, the deadline moves 30 minutes earlier and 60 are left.
  if (left > whole) MoveDeadline(*entry, std::exchange(left, whole) - whole);  // written while the clock was ahead
  canUnlock = left <= Ticks();
  adsObj->SetActive(!canUnlock);
  costIcon->SetActive(!canUnlock);
  canGetEffects->SetActive(canUnlock);
  adsBtn->grey = !AdsManager::Instance()->IsLoaded();
  // While canUnlock is false, left is above 0 and at most whole, so whole can't be 0. With 45 of
  // 60 minutes left the bar stands at 0.25.
  itemFill->fillAmount = canUnlock ? 1 : 1 - float(left.count()) / float(whole.count());
  itemCD->text = canUnlock ? "" : TimeUtil::GetDate(uint32_t(left / std::chrono::seconds(1)));
  // Must follow fillAmount, which SkipPrice reads.
  unlockCost->text = std::to_string(SkipPrice());
  unlockTxt->node->position.x = canUnlock ? 0 : besidePrice;
  unlockTxt->text = Say(canUnlock ? Texts::ReadyCollect : Texts::UnlockNow);
  // The text holds a backslash and an n as two characters; each pair becomes a real line break.
  for (size_t at; (at = unlockTxt->text.find("\\n")) != std::string::npos;) unlockTxt->text.replace(at, 2, "\n");
}

uint32_t ItemUnlockItem::SkipPrice() const {
  // The share of time left, rounded up: at a bar of 0.25 and a TreasureCost of 50 it is 37.5, so
  // 38.
  return uint32_t(std::ceil((1 - itemFill->fillAmount) * float(baseRow->TreasureCost)));
}

void ItemUnlockItem::Unlock() {
  GameOldProto::UnlockItem* entry = UnlockingAt(slot);
  if (!entry) return;
  if (canUnlock) return NetSend::UnlockedItem(*entry, entry->itemid());
  // Fixed at the touch: he pays what the question shows even if time runs on while it is open.
  uint32_t price = SkipPrice();
  auto skip = [slot = slot, price] {
    // Nothing is paid if the place has been emptied since the question.
    GameOldProto::UnlockItem* running = UnlockingAt(slot);
    auto unlock = [running] { NetSend::UnlockedItem(*running, running->itemid()); };
    if (running) Pay(Currency::Diamond, price, unlock, "UnlockItem");
  };
  ItemUnlockView::Open({.title = Say(Texts::Unlock),
                        .str1 = Say(Texts::FinishForDewdrops),
                        .str2 = Say(Texts::PayInDewdrops),
                        .cost = price,
                        .showCancle = true},
                       skip);
}

void ItemUnlockItem::UnlockByAds() {
  auto shorten = [slot = slot] {
    // The deadline may fall into the past, and the next Update then offers the trinket.
    if (auto* entry = UnlockingAt(slot))
      MoveDeadline(*entry, std::chrono::hours(ParameterInt(Tuning::AdvertUnlockHours)));
  };
  Ask(Say(Texts::ShortenByHours, {ParameterText(Tuning::AdvertUnlockHours)}),
      [shorten] { AdsManager::Instance()->Show(shorten, "UnlockItem"); });
}

void ItemUpgradeCostItem::SetData(Amount material) {
  // Kept so that the count can be drawn again when the purse changes.
  cost = material;
  itemName->text = ItemName(cost.itemId);
  ShowItemIcon(itemIcon, cost.itemId);
  OnUpDataItem();
}

void ItemUpgradeCostItem::OnUpDataItem() {
  uint32_t have = ClientDataUtil::GetItemNum(cost.itemId);
  itemNum->Show(std::to_string(have) + "/" + std::to_string(cost.count), have >= cost.count);
}
