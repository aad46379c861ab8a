/*
 * Draws a few rewards by weight and gives the one whose advert was watched. UpdateData collects
 * distinct rows through DrawOffer and hands one to each cell. A tap shows the advert, whose
 * callback runs GetReward; an event with the row's id gets there as well. GetReward changes the
 * local hero directly, and the view then shows what he got. Trinkets and elements have their own
 * methods, because the item is drawn only at that moment.
 */
#include "ui/results/level_reward_view.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "data/tables/tuning.h"
#include "engine/random.h"
#include "net/services/ads_manager.h"

COMPONENT(LevelRewardItem);
COMPONENT(LevelRewardView);

namespace {
// From the last row to the first, by weight; none when nothing is left that has any.
const LevelRewardVo* DrawOffer(const std::vector<const LevelRewardVo*>& picked) {
  bool hasRoom = ClientData::actorData->elements.Count() <= 2;
  std::vector<const LevelRewardVo*> candidates;
  int total = 0;
  for (const LevelRewardVo& row : LevelRewardCFG::items) {
    // A raised element is never drawn here, and a new one only while he carries two or fewer.
    if (row.Type == RewardType::RaisedElement || (row.Type == RewardType::NewElement && !hasRoom)) continue;
    // Shuts out the whole group of a picked row, so two offers never come from the same group, nor
    // is a row offered twice.
    if (std::ranges::any_of(picked, [&](auto* other) { return other->Group == row.Group; })) continue;
    candidates.push_back(&row);
    total += int(row.Weight);
  }
  if (total == 0) return nullptr;
  // With weights 10, 30 and 60 a roll of 75 passes the last row, leaving 15, and stops at the
  // middle one. The roll stays below the sum of the weights that remain, so the list can't run
  // empty, and a row of weight 0 is always passed over.
  for (int roll = RandomInt(0, total); roll >= int(candidates.back()->Weight); candidates.pop_back())
    roll -= int(candidates.back()->Weight);
  return candidates.back();
}

// 0 when he has them all.
uint32_t AnyBut(std::vector<uint32_t> ids, const List<uint32_t>& owned) {
  // Works on its own copy of the ids, so a caller's list, such as the carried elements, isn't
  // changed.
  std::erase_if(ids, [&](uint32_t id) { return owned.Contains(id); });
  return ids.empty() ? 0 : ids[size_t(RandomInt(0, int(ids.size())))];
}
}  // namespace

void LevelRewardView::OnShown() {
  PausingView::OnShown();
  result->SetActive(false);
  UpdateData();
}

void LevelRewardView::UpdateData() {
  std::vector<const LevelRewardVo*> picked;
  while (picked.size() < levelRewardItems.size()) {
    const LevelRewardVo* offer = DrawOffer(picked);
    // Fewer offers than cells are possible when the remaining groups run out.
    if (!offer) break;
    picked.push_back(offer);
  }
  Menu::FillFixed(levelRewardItems, picked, [](LevelRewardItem& cell, auto* row) { cell.SetData(*row); });
}

void LevelRewardView::ShowResult(const std::string& nameKey, const std::string& itemIcon, const std::string& atlas) {
  result->SetActive(true);
  rewardName->ShowKey(nameKey);
  Menu::ShowIcon(rewardIcon, itemIcon, atlas);
}

void LevelRewardItem::SetData(const LevelRewardVo& row) {
  currLevelRewardVo = &row;
  rewardName->ShowKey(row.Name);
  // Relies on the order of RewardType: the types up to Essence show an amount, the later ones
  // don't.
  rewardNum->text = row.Type <= RewardType::Essence ? "x" + std::to_string(row.Num) : "";
  Menu::ShowIcon(rewardIcon, row.Icon, "MainTexture2");
}

void LevelRewardItem::OnClick() {
  AdsManager::Instance()->Show(
      [cell = Handle<LevelRewardItem>(this)] {
        // The cell may be destroyed while the advert runs, and the handle is empty then.
        if (cell) cell->GetReward();
      },
      "WatchAds_LevelReward");
}

void LevelRewardItem::OnGetReward(const EventData& rowId) {
  if (rowId.data.Get<uint32_t>() == currLevelRewardVo->Id) GetReward();
}

void LevelRewardItem::GetReward() {
  const LevelRewardVo& row = *currLevelRewardVo;
  ActorData& hero = *ClientData::actorData;
  switch (row.Type) {
    case RewardType::Accessory:
      // This and the element case return at once, since they do their own updates and show the
      // drawn item instead of the row's icon.
      return GiveAccessory();
    case RewardType::NewElement:
    case RewardType::RaisedElement:
      return GiveElement(row.Type == RewardType::NewElement);
    case RewardType::Gold:
      BattleUtil::AddGoldCoin(ClientData::actorPlayer, row.Num);
      break;
    case RewardType::Essence:
      BattleUtil::AddBlueCoin(ClientData::actorPlayer, row.Num);
      break;
    case RewardType::FullHealth:
      hero.AddHp(100000);
      break;
    case RewardType::Health:
      // Num is in thousandths of the full health, so 250 heals a quarter of it.
      hero.AddHp(uint32_t((hero.maxHp * LFloat::Thousandths(row.Num)).ToLong()));
      break;
    case RewardType::Damage:
      hero.AddAttackByPercent += row.Num;
      break;
    case RewardType::MostHealth:
      hero.AddMaxHpByPercent += row.Num;
      hero.UpdateAttr();
      break;
    default:
      return;
  }
  ClientData::actorPlayer->UpdateHp();
  // This too rests on the order of RewardType: Damage and the types after it announce an upgrade,
  // while coins and healing don't.
  if (row.Type >= RewardType::Damage) EventSystem::DispatchEvent(EventType::ElementUpgrade, 0);
  levelRewardView->ShowResult(row.Name, row.Icon, "MainTexture2");
}

void LevelRewardItem::GiveAccessory() {
  ActorData& hero = *ClientData::actorData;
  uint32_t itemId = AnyBut(Menu::NumbersOf(ParameterText(Tuning::RandomTrinkets), '|'), hero.unlockAccessorys);
  if (itemId == 0) return;
  // AnyBut leaves out what is on this list, so adding the trinket keeps it from being drawn again.
  hero.unlockAccessorys.Add(itemId);
  hero.accessorys.Add(hero.AccessoryRow(itemId));
  // The trinket may change his attributes, so they are worked out before the health display is
  // refreshed.
  hero.UpdatePlayerAttrs();
  ClientData::actorPlayer->UpdateHp();
  const ItemVo& item = ItemCFG::items[itemId];
  levelRewardView->ShowResult(std::to_string(item.Name), item.ItemIcon, "ItemIcon");
}

// A second advert may come when all three flasks are filled.
void LevelRewardItem::GiveElement(bool isNew) {
  List<uint32_t>& carried = ClientData::actorData->elements;
  // A new element is one of the six that he lacks, a raised one is any that he carries. Carrying 2
  // and 5, he gets 1, 3, 4 or 6 as new. With nothing to choose from the result is 0, and the
  // method gives nothing.
  uint32_t element = isNew ? AnyBut({1, 2, 3, 4, 5, 6}, carried) : AnyBut(carried.Entries(), {});
  // The number is checked again here because he may have gained an element since the offer was
  // drawn.
  if (element == 0 || (isNew && carried.Count() > 2)) return;
  if (isNew) carried.Add(element);
  else BattleUtil::UpgradeElementLevel(ClientData::actorPlayer, element);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  levelRewardView->ShowResult(currLevelRewardVo->Name, "Icon_Element_" + std::to_string(element), "ItemIcon");
}
