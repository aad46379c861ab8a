/*
 * Draws the buttons of items with a cooldown and spends the syrups. Both kinds work out isAnyLeft
 * first and then hand the cooldown's end and length to ShowCoolDown, which draws at once and reads
 * it; Update goes on drawing while itemCd is set. A syrup button follows events and the hero's
 * count for the run, while the carried item is drawn when MainUI calls.
 */
#include "ui/battle/item_buttons.h"

#include "actors/body/actor_data.h"
#include "actors/commands/lock_step_util.h"
#include "actors/hero/skill_manager.h"
#include "actors/run/game_util.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/measures.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "map/level/map_manager.h"
#include "ui/widgets/icons.h"

COMPONENT(MainCarryItem);
COMPONENT(MainUseItem);

namespace {
constexpr int syrupSeconds = 10;

std::string InYellow(int count) { return Tinted("#FFE404", count); }
bool AreSyrupsLimited() { return MapManager::sceneType != SceneType::Home; }
}  // namespace

void ItemButton::ShowCoolDown(LFloat end, LFloat seconds) {
  cdTimevalue = end;
  cdTotalTime = seconds;
  ShowState();
}

void ItemButton::ShowState() {
  // With an end at 100, a length of 10 and Now() at 96, remaining is 4 and the cover is filled to
  // 0.6.
  LFloat remaining = cdTimevalue - Now();
  itemCd = remaining > 0;
  carryItemCd->fillAmount = itemCd && cdTotalTime != 0 ? (1 - remaining / cdTotalTime).ToFloat() : 0;
  carryItem->color.a = isAnyLeft && !itemCd ? 1 : 0.3f;
}

void ItemButton::Update() {
  if (!itemCd) return;
  ShowState();
  // ShowState has just set itemCd anew, so this is true once, in the picture in which the cooldown
  // ends.
  if (!itemCd) SkillManager::ShowEffect(node, "UI_ElemCD", 2);
}

void MainCarryItem::UpdateCarryItem() {
  const ActorData& hero = *ClientData::actorData;
  node->SetActive(hero.itemId != 0);
  if (hero.itemId == 0) return;
  const ItemUseVo& use = ItemUseCFG::items[hero.itemId];
  bool isUsedUp = use.IsCost == 1;
  isAnyLeft = !isUsedUp || hero.itemNum != 0;
  itemNumObj->SetActive(isUsedUp);
  itemCount->text = isUsedUp ? InYellow(int(hero.itemNum)) + "/" + Tinted("#ac928c", use.MaxNum) : "";
  LoadIconInto(*carryItem, "ItemIcon", ItemCFG::items[use.Id].ItemIcon);
  carryItemCd->sprite = carryItem->sprite;
  OnUpdateUseItemCD();
}

void MainCarryItem::OnUpdateUseItemCD() {
  uint32_t itemId = ClientData::actorData->itemId;
  if (ItemUseCFG::items.ContainsKey(itemId))
    ShowCoolDown(ClientData::actorData->itemCD.Get(itemId), int(ItemUseCFG::items[itemId].ColdDown));
}

void MainUseItem::OnShown() {
  if (GameData::isMultPlayer) return node->SetActive(false);
  UpdateItem();
  events.Add(EventType::UpdateItem, {this, &MainUseItem::UpdateItem});
  events.Add(EventType::UpdateItemCD, {this, &MainUseItem::UpdateItem});
}

// A reference into the hero's data, so that OnClick can count up through it. Any itemId but
// HeartSyrup gets the MP count.
uint32_t& MainUseItem::Uses() const {
  return itemId == ItemId::HeartSyrup ? ClientData::actorData->itemHpUseNum : ClientData::actorData->itemMpUseNum;
}

void MainUseItem::UpdateItem() {
  itemNum = int(ClientDataUtil::GetItemNum(itemId));
  // If mostSyrups is 3 and one is drunk, five in the profile show as 2 and a single one as 1. The
  // casts to int let the difference fall below zero, which the clamp turns into 0.
  if (AreSyrupsLimited()) itemNum = std::clamp(int(GameUtil::mostSyrups) - int(Uses()), 0, itemNum);
  itemCount->text = InYellow(itemNum);
  isAnyLeft = itemNum != 0;
  ShowCoolDown(ClientData::actorData->itemCD.Get(itemId), syrupSeconds);
}

void MainUseItem::OnClick() {
  const ActorData& hero = *ClientData::actorData;
  bool isFull = itemId == ItemId::HeartSyrup ? hero.currHp >= hero.maxHp : hero.currMp >= hero.maxMp;
  bool isSpent = AreSyrupsLimited() && Uses() >= GameUtil::mostSyrups;
  if (itemCd || isSpent || ClientDataUtil::GetItemNum(itemId) == 0 || !GameUtil::HasFreeHands(hero)) return;
  if (isFull) return ShowToastOfKey(Texts::AlreadyFull);
  if (AreSyrupsLimited()) Uses()++;
  ClientDataUtil::ReduceItmeNum(itemId, 1);
  LocalData::SaveUserData();
  LockStepUtil::UseItem(itemId);
  UpdateItem();
  // This must follow UpdateItem, which sets the cooldown from the hero's data and would undo it.
  ShowCoolDown(Now() + syrupSeconds, syrupSeconds);  // his own clock starts only when the command reaches him
}
