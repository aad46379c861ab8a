/*
 * Runs a window whose three tabs share one list of trinkets and one selection. Opening a tab
 * stores its index, drops the selection, refills the list with the rows that IsListed lets through
 * and then sets up the tab's own panel. SelectItem keeps the chosen row in accessoryVo, and the
 * button operations act on that row. They send their requests through NetSend, while the success
 * events heard since OnShown bring the slots, list and panels up to date.
 */
#include "ui/menus/accessories/item_view.h"

#include "actors/body/actor_data.h"
#include "core/services/event_type.h"
#include "core/simulation/action_manager.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/net_send.h"
#include "data/player/profile_lists.h"
#include "data/tables/actor_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/shop_tables.h"
#include "data/tables/text_keys.h"
#include "net/services/ads_manager.h"
#include "ui/widgets/item_reward_item.h"

using namespace Menu;

COMPONENT(ItemView);

namespace {
// Worn ones first, then by their kind.
bool SortNew(const AccessoryVo* a, const AccessoryVo* b) {
  // The pairs compare the worn state first and IconType only between equals, and the greater pair
  // goes first: a worn trinket of kind 1 stands before an unworn one of kind 3. On the equip tab
  // IsListed has already left out the worn ones, so only the kind counts there.
  return std::pair(ClientDataUtil::HasEquipItem(a->Id), a->IconType) >
         std::pair(ClientDataUtil::HasEquipItem(b->Id), b->IconType);
}

// Those he has found first.
bool SortLocked(const AccessoryVo* a, const AccessoryVo* b) {
  return Contains(Profile().lockitems(), a->Id) > Contains(Profile().lockitems(), b->Id);
}

bool HaveUnlockingItem() {
  // An itemid of 0 marks a place with nothing in it, so one other id is enough.
  const auto& places = Profile().unlockingitems();
  return std::any_of(places.begin(), places.end(), [](auto& place) { return place.itemid() != 0; });
}
}  // namespace

void ItemView::OnCreated() {
  tabs->onOpen = [this] { OnTabOpened(); };
}

void ItemView::OnShown() {
  tabs->Open(equipTab);
  UpdateRedDot();
  heard.Add(EventType::EquipItemSuccess, {this, &ItemView::OnEquipItemSuccess});
  heard.Add(EventType::UnlockingItemSuccess, {this, &ItemView::OnUnlockingItemSuccess});
  heard.Add(EventType::UnlockedItemSuccess, {this, &ItemView::UpdateUnlocking});
  heard.Add(EventType::UpgradeAccessory, {this, &ItemView::OnUpgradeAccessory});
  heard.Add(EventType::FreshShop, {this, &ItemView::OnBought});
  NetSend::AddFlag(GameOldProto::GuideAccessory);
}

void ItemView::SetParameters(const Parameters& args) {
  // A first argument of 1 leads straight to the unlock tab; when it is missing, the default of 0
  // leaves the tabs as they are.
  if (args.Get(0, 0) == 1) tabs->Open(unlockTab);
}

void ItemView::OnTabOpened() {
  selectIndex = tabs->Current();
  // Cleared before UpdateData, which would otherwise announce a row chosen on the previous tab.
  // The button operations also do nothing while this is null.
  accessoryVo = nullptr;
  for (Node* part : {equipBtn.Get(), unlockBtn.Get(), itemTip->node}) part->SetActive(false);
  UpdateData();
  // Has to follow UpdateData, because OpenUpgradeView selects the first cell of the freshly filled
  // list.
  selectIndex == equipTab ? OpenEquipView() : selectIndex == unlockTab ? OpenUnlockView() : OpenUpgradeView();
}

void ItemView::OpenEquipView() {
  title->ShowKey(Texts::Trinkets);
  roleName->text = Say(ActorCFG::items[Profile().actorid()].Name);
  ShowBigIcon(roleIcon, ClientData::DressOf(Profile().actorid()).ShowIcon);
  UpdateEquip();
  help->SetPage({Texts::PutOnBeforeYouGo, Texts::UpToFiveEach, Texts::WhatOpensSlots},
                GameOldProto::GuideAccessoryViewequip);
}

void ItemView::OpenUnlockView() {
  title->ShowKey(Texts::Unlock);
  UpdateUnlocking();
  help->SetPage({Texts::UnlockFindsHere, Texts::UnlockingTakesTime, Texts::TwoAtATime},
                GameOldProto::GuideAccessoryViewunlock);
  help->OpenIfUnread();
}

void ItemView::OpenUpgradeView() {
  title->ShowKey(Texts::Improve);
  help->SetPage({});
  upgradePanel->SetActive(false);
  // The list can hold cells that are switched off, so a first cell that exists is not enough: it
  // must also be in use.
  if (!itemList.empty() && itemList[0]->node->IsActiveSelf()) itemList[0]->SelectItem();
  // Comes after the selection, since SelectItem brings up the tip through Describe, while here the
  // upgrade panel gives the description itself.
  itemTip->node->SetActive(false);
}

// Each tab has its own filter. An unlocked trinket that is worn is missing from the equip tab but
// stays on the upgrade tab, and one that is being searched for is on none of the three until it is
// unlocked.
bool ItemView::IsListed(const AccessoryVo& row) const {
  bool isUnlocked = Contains(Profile().unlockitems(), row.Id);
  if (selectIndex == equipTab) return isUnlocked && !ClientDataUtil::HasEquipItem(row.Id);
  if (selectIndex == unlockTab) return !isUnlocked && !ClientDataUtil::HasSearchTreasure(row.Id);
  // Any value but 0 is listed, though only 1 allows a further level; the others still appear and
  // show maxDesc in the panel.
  return isUnlocked && row.IsUpgradable != 0;
}

void ItemView::UpdateData() {
  std::vector<const AccessoryVo*> rows;
  // The table has a row for each level of a trinket. Only the first listed row of an id is taken,
  // so that each trinket gets a single cell.
  std::set<uint32_t> taken;
  for (const AccessoryVo& row : AccessoryCFG::items)
    if (IsListed(row) && taken.insert(row.Id).second) rows.push_back(&row);
  // The stable sort keeps the table order among rows that compare equal, so cells do not trade
  // places from one refill to the next without a reason.
  std::stable_sort(rows.begin(), rows.end(), selectIndex == unlockTab ? SortLocked : SortNew);
  Fill(itemList, itemPrefab, rows,
       [&](ItemViewItem& cell, const AccessoryVo* row) { cell.SetData(*row, selectIndex != unlockTab); });
  // The refill may have put other trinkets into the cells, so the frame is hidden first and the
  // event then announces the selection anew. With nothing selected it stays hidden.
  selected->SetActive(false);
  if (accessoryVo) EventSystem::DispatchEvent(EventType::SelectEquip, accessoryVo);
  FitList(itemGrid);
}

// Under the list, where the tip hides nothing that he may want to choose next.
void ItemView::Describe(uint32_t accessoryId, const std::string& desc) {
  itemTip->Show(ItemName(accessoryId), desc, itemTip->node->WorldPosition());
}

void ItemView::SelectItem(const AccessoryVo& row) {
  accessoryVo = &row;
  equipBtn->SetActive(true);
  Describe(row.Id, Say(row.Desc));
  EventSystem::DispatchEvent(EventType::SelectEquip, accessoryVo);
  ShowEquipCaption();
  unlockBtn->SetActive(!ClientDataUtil::HasSearchTreasure(row.Id));
  if (selectIndex == upgradeTab) {
    UpdateUpgradeAccessory(true);
  } else if (selectIndex == unlockTab) {
    // The time is read from the level 0 row, whatever row was passed in. 5400 seconds give 1 hour
    // and 5400 % 3600 / 60 = 30 minutes; spare seconds are dropped.
    uint32_t seconds = AccessoryCFG::items[TableKey(row.Id, 0)].TimeCost;
    unlockTime->text = Say(Texts::HoursAndMinutes, {seconds / 3600, seconds % 3600 / 60});
  } else {
    // A swap is needed only for a trinket that is not worn while no slot can take it. Otherwise
    // the event goes out with an empty value, so that listeners learn there is nothing to swap.
    bool needsSwap = !ClientDataUtil::HasEquipItem(row.Id) && !ClientDataUtil::CanEquipItem();
    EventSystem::DispatchEvent(EventType::PreSwitchEquip, needsSwap ? Value(accessoryVo) : Value());
  }
}

// Leaves accessoryVo alone, so the earlier selection stays in force; the text comes from the item
// table instead of an accessory row.
void ItemView::SelectBlackMask(uint32_t accessoryId) {
  Describe(accessoryId, ItemDescription(accessoryId));
  unlockBtn->SetActive(false);
}

void ItemView::UpdateEquip() {
  for (ItemEquipItem* slot : itemEquipList) slot->UpdateData();
}

void ItemView::CancelPreSwitchEquip() {
  for (ItemEquipItem* slot : itemEquipList) slot->CancelPreSwitchEquip();
}

void ItemView::ShowEquipCaption() {
  equipTxt->ShowKey(ClientDataUtil::HasEquipItem(accessoryVo->Id) ? Texts::TakeOff : Texts::PutOn);
}

void ItemView::EquipItem() {
  if (!accessoryVo) return;
  int slot = ClientDataUtil::GetEquipSlot(accessoryVo->Id);
  // Must be noted before the loop, which may overwrite slot with a free one.
  bool isWorn = slot >= 0;
  // Only looks further when the trinket is not worn, and the first open and empty slot wins. If
  // slot 0 is taken and slot 1 is free, slot becomes 1; a trinket worn in slot 2 keeps 2.
  for (const GameOldProto::EquipSlot& each : ClientData::GetActor(Profile().actorid())->equipslot())
    if (slot < 0 && each.locktype() == GameOldProto::Unlocked && each.itemid() == 0) slot = int(each.slot());
  if (slot < 0) return ShowToastOfKey(Texts::AllSlotsTaken);
  // Id 0 empties the slot: taking off what is in slot 2 sends 0 and 2.
  NetSend::EquipItem(isWorn ? 0 : accessoryVo->Id, uint32_t(slot));
  ShowEffect("UI_UnlockEquipSlotOne", 2, itemEquipList.at(size_t(slot))->node);
}

// The slots first: the list then sends the frame to where the selected one is now.
void ItemView::OnEquipItemSuccess() {
  UpdateEquip();
  UpdateData();
  if (accessoryVo) ShowEquipCaption();
  Sound(Sounds::Dress);
}

void ItemView::UnlockingItem() {
  if (!accessoryVo) return;
  if (ClientDataUtil::HasSearchTreasure(accessoryVo->Id)) return ShowToastOfKey(Texts::AlreadyOnItsWay);
  // The first place with itemid 0 is free; null means that all of them are busy.
  GameOldProto::UnlockItem* place = Find(Profile().mutable_unlockingitems(), &GameOldProto::UnlockItem::itemid, 0);
  if (!place) return ShowToastOfKey(Texts::NoFreeSlot);
  NetSend::UnlockingItem(*place, accessoryVo->Id);
  ShowEffect("UI_UnlockEquipSlotOne", 2, itemUnlockList.at(place->slot())->node);
  Sound(Sounds::Bag);
}

void ItemView::OnUnlockingItemSuccess() {
  // A trinket whose search has begun no longer passes IsListed, so the selection goes before
  // UpdateData could announce a row without a cell.
  accessoryVo = nullptr;
  UpdateData();
  UpdateUnlocking();
}

// The shop, opened over this window, may have sold him a trinket.
void ItemView::OnBought() { selectIndex == unlockTab ? OnUnlockingItemSuccess() : UpdateData(); }

void ItemView::UpdateUnlocking() {
  selected->SetActive(false);
  unlockBtn->SetActive(false);
  // Counting level 0 rows counts each trinket once, however many levels it has. With 40 such rows
  // and 12 unlocked, the text says 28.
  auto kinds = std::count_if(AccessoryCFG::items.begin(), AccessoryCFG::items.end(),
                             [](const AccessoryVo& row) { return row.Level == 0; });
  unlockNum->text = Say(Texts::StillLocked, {kinds - Profile().unlockitems_size()});
  for (uint32_t slot = 0; slot < itemUnlockList.size(); slot++) itemUnlockList[slot]->SetData(slot);
  UpdateRedDot();
}

// Needs both a search under way and a loaded ad; either alone shows no dot.
void ItemView::UpdateRedDot() { tipRed->SetActive(HaveUnlockingItem() && AdsManager::Instance()->IsLoaded()); }

// He reads what the next level gives, unless there is none.
void ItemView::UpdateUpgradeAccessory(bool showStar) {
  // Read without a check, so callers make sure that something is selected.
  const AccessoryVo& row = *accessoryVo;
  bool canRise = row.IsUpgradable == 1;
  upgradePanel->SetActive(true);
  itemName->text = ItemName(row.Id);
  ShowItemIcon(itemIcon, row.Id);
  if (showStar) itemStars->Show(row.Level);
  upgradeContent->SetActive(canRise);
  maxDesc->SetActive(!canRise);
  // canRise counts as 1 or 0: a level 2 row that can rise shows the text of level 3, and the
  // highest level shows its own.
  upgradeDesc->text = Say(AccessoryCFG::items[TableKey(row.Id, row.Level + canRise)].Desc);
  // The cost cells keep their former contents here, which is harmless to the display because
  // upgradeContent is hidden.
  if (!canRise) return;
  FillFixed(itemUpgradeCostItems, AmountsOf(row.UpgradeMaterial),
            [](ItemUpgradeCostItem& cell, Amount material) { cell.SetData(material); });
  costGrid->ResetPosition();
  Amount price = AmountOf(row.UpgradePrice);
  costNum->text = std::to_string(price.count);
  ShowItemIcon(costIcon, price.itemId);
}

void ItemView::UpgradeItem() {
  if (!accessoryVo || accessoryVo->IsUpgradable != 1) return;
  std::vector<Amount> materials = AmountsOf(accessoryVo->UpgradeMaterial);
  // All materials are checked before any is taken; a single shortage offers the shop and leaves
  // everything untouched.
  for (Amount material : materials)
    if (ClientDataUtil::GetItemNum(material.itemId) < material.count) return OfferShop(ShopTag::ExChange);
  Amount price = AmountOf(accessoryVo->UpgradePrice);
  auto currency = Currency(price.itemId);
  if (currency != Currency::Diamond && currency != Currency::ElementEnergy) return;
  // Materials are borrowed by reference, which holds because Pay runs the function before it
  // returns and does not keep it. If the balance is too small it never runs, and the materials
  // stay.
  Pay(currency, price.count, [&] {
    for (Amount material : materials) ClientDataUtil::ReduceItmeNum(material.itemId, material.count);
    EventSystem::DispatchEvent(EventType::UpdateIteminfo);
    NetSend::UpgradeAccessory(accessoryVo->Id);
  });
}

// The new star lights once its effect has played.
void ItemView::OnUpgradeAccessory() {
  if (!accessoryVo) return;
  // The old pointer still names the row of the former level, so the row is looked up again before
  // the stars and the panel read it.
  accessoryVo = &LevelRow(accessoryVo->Id);
  // Stars count from 0: reaching level 3 plays the effect on star 2.
  if (accessoryVo->Level > 0) ShowEffect("UI_EnchantSucceed", 3, itemStars->Star(accessoryVo->Level - 1));
  Sound(Sounds::Done);
  for (ItemViewItem* cell : itemList)
    if (cell->IsShown()) cell->UpdateAccessory();
  // Passing false leaves the stars as they were until the delayed call below.
  UpdateUpgradeAccessory(false);
  // The window may be gone or the tab changed by then, so the handle and the selection are both
  // tested again, and the level is read at that moment.
  ActionManager::Instance().DelayDo(1, [view = Handle(this)] {
    if (view && view->accessoryVo) view->itemStars->Show(view->accessoryVo->Level);
  });
}
