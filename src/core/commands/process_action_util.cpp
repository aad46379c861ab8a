#include "core/commands/process_action_util.h"

#include "actors/body/accessory_type.h"
#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/scene_event_type.h"
#include "actors/hero/skill_manager.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/tables/cells.h"
#include "data/tables/home_tables.h"
#include "data/tables/toast.h"
#include "map/doors/next_world_door.h"
#include "map/drops/drops.h"
#include "net/room.h"
#include "scene/home/npc_base.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"

namespace {
constexpr int mostElements = 3;

bool IsLocal(const ActorData& record) { return record.uid == Room::uid; }

void TellChoiceEnded(const ActorData& record) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ActionEvent, Values{SceneEventType::None});
}

void AskWhichElementToGive(const ActorData& record, bool isAsked) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ReplaceElement, isAsked);
}

void Toast(const ActorData& record, const char* textKey) {
  if (IsLocal(record)) ShowToastOfKey(textKey);
}

LFloat DistanceTo(const BaseObject& item, const ActorData& record) {
  return LVector2::Distance(item.logicPosition, record.actorBase->logicPosition) - item.actionSize;
}

void EndChoice(ActorData& record, const ProcessActionUtil::Callback& callback) {
  record.actionItem = nullptr;
  record.sceneEventType = SceneEventType::None;
  record.sceneEventParamValues.clear();
  if (IsLocal(record) && callback) callback();
  TellChoiceEnded(record);
}

uint32_t Discounted(uint32_t price, const AccessoryVo& accessory) {
  return uint32_t((price * LFloat::Thousandths(ToUInt(accessory.Parameter1))).ToLong());
}

// Every discount counts at the altar, one after the other.
uint32_t AltarPrice(const SceneFuncAltarItem& offer, const ActorData& record) {
  uint32_t price = offer.costMoney;
  for (Ptr<const AccessoryVo> worn : record.accessorys)
    if (worn->Type == AccessroyType::AltarCostDiscount) price = Discounted(price, *worn);
  return price;
}

// At the black market only the first one.
uint32_t MarketPrice(const SceneFuncBlackMarketItem& offer, const ActorData& record) {
  for (Ptr<const AccessoryVo> worn : record.accessorys)
    if (worn->Type == AccessroyType::Dicount) return Discounted(offer.itemUseVo->Price, *worn);
  return offer.itemUseVo->Price;
}

bool CanPay(const ActorData& record, uint32_t price) {
  if (record.goldCoin >= price) return true;
  Toast(record, "210046");
  return false;
}

// False when he carries three others: he is asked first which one to give.
bool AddElement(ActorData& record, uint32_t element) {
  if (record.elements.Count() >= mostElements) {
    AskWhichElementToGive(record, true);
    return false;
  }
  record.elements.Add(element);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  return true;
}

bool PickUpElement(ActorBase& hero, uint32_t element) {
  ActorData& record = *hero.actorData;
  AskWhichElementToGive(record, false);
  BattleFeedback::SoundOfKey("2009");
  if (record.elements.Contains(element)) BattleUtil::UpgradeElementLevel(&hero, element);
  else if (!AddElement(record, element)) return false;
  EventSystem::DispatchEvent(EventType::UpdateElement);
  return true;
}

// False when the item waits for the answer which element to give.
bool PickUpItem(ActorBase& hero, DropItem& drop) {
  const ItemVo& item = *drop.itemVo;
  switch (item.Type) {
    case ItemType::Element:
      if (!PickUpElement(hero, item.SubType)) return false;
      break;
    case ItemType::Item:
    case ItemType::Accessory:
    case ItemType::HuoDong:
    case ItemType::Weapon:
    case ItemType::RewardOfferTask:
    case ItemType::RewardOfferItem:
      BattleFeedback::SoundOfKey("2009");
      GameUtil::GetItem(&hero, item.Id, drop.dropNum);
      break;
    case ItemType::SkillRecipe:
      BattleFeedback::SoundOfKey("2009");
      GameUtil::GetSkillRecipe(&hero, item.Id);
      break;
    case ItemType::Package:
    case ItemType::Package2:
      hero.actorData->packages.Add(item.Id);
      break;
    default:
      return true;
  }
  drop.Kill();
  return true;
}

void PickUp(ActorBase& hero) {
  Ptr<BaseObject> chosen = hero.actorData->actionItem;
  if (Ptr<DropBox> box = As<DropBox>(chosen)) {
    BattleFeedback::SoundOfKey("2010");
    box->Generate();
  } else if (Ptr<DropItem> item = As<DropItem>(chosen)) {
    if (!PickUpItem(hero, *item)) return;
  }
  TellChoiceEnded(*hero.actorData);
}

void BuyAtAltar(ActorBase& hero) {
  BattleFeedback::SoundOfKey("2001");
  ActorData& record = *hero.actorData;
  Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(record.actionItem);
  if (!offer->itemVo) return;
  uint32_t price = AltarPrice(*offer, record), element = offer->itemVo->SubType;
  if (!CanPay(record, price)) return;
  BattleFeedback::SoundOfKey("2004");
  if (!record.elements.Contains(element)) {
    if (!AddElement(record, element)) return;
    offer->PickElement();
    Toast(record, "210048");
  } else {
    offer->PickElement();
    if (record.ElementLevel < ParameterUInt("190")) BattleUtil::UpgradeElementLevel(&hero, element);
    else Toast(record, "210533");
  }
  record.ReduceGoldCoin(price);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  offer->Kill();
  TellChoiceEnded(record);
}

void BuyAtMarket(ActorBase& hero) {
  BattleFeedback::SoundOfKey("2001");
  ActorData& record = *hero.actorData;
  Ptr<SceneFuncBlackMarketItem> offer = As<SceneFuncBlackMarketItem>(record.actionItem);
  uint32_t price = MarketPrice(*offer, record);
  if (!CanPay(record, price)) return;
  BattleFeedback::SoundOfKey("2004");
  record.ReduceGoldCoin(price);
  const ItemVo& item = ItemCFG::items[offer->itemUseVo->Id];
  if (item.Type == ItemType::Item || item.Type == ItemType::Accessory)
    GameUtil::GetItem(&hero, item.Id, offer->itemUseVo->MaxNum);
  offer->PickUp();
  Toast(record, "210048");
}

void ChargeAtMarket(ActorBase& hero) {
  BattleFeedback::SoundOfKey("2001");
  As<SceneFuncBlackMarketCharge>(hero.actorData->actionItem)->ChargeItem(&hero);
}

void BuyStoryGoods(ActorBase& hero) {
  uint32_t price = ParameterUInt("196");
  if (!CanPay(*hero.actorData, price)) return;
  hero.actorData->ReduceGoldCoin(price);
  As<SceneFuncBlackMarketStory>(hero.actorData->actionItem)->CreateMarketItem();
}

void TakeGivenElement(ActorBase& hero) {
  uint32_t itemId = As<Npc_Element>(hero.actorData->actionItem)->itemId;
  if (PickUpElement(hero, ItemCFG::items[itemId].SubType)) TellChoiceEnded(*hero.actorData);
}

// The element that the player's choice holds, or 0.
uint32_t ChosenElement(Ptr<BaseObject> chosen) {
  Ptr<const ItemVo> item;
  if (Ptr<DropItem> drop = As<DropItem>(chosen)) item = drop->itemVo;
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(chosen)) item = offer->itemVo;
  if (Ptr<Npc_Element> npc = As<Npc_Element>(chosen)) item = &ItemCFG::items[npc->itemId];
  return item && item->Type == ItemType::Element ? item->SubType : 0;
}
}  // namespace

void ProcessActionUtil::CheckAction(Ptr<BaseObject> actionItem, SceneEventType sceneEventType,
                                    const Values& paramValues, const Callback& actionCallback,
                                    const Callback& cancelActionCallBack) {
  for (Ptr<ActorData> record : GameData::actorDatas) {
    if (record->isLeave || !record->actorBase || record->actorBase->skillBase) continue;
    Ptr<BaseObject> chosen = record->actionItem;
    LFloat distance = DistanceTo(*actionItem, *record);
    if (distance > 0.1_lf) {
      if (chosen == actionItem) CancelAction(record, actionItem, cancelActionCallBack);
      continue;
    }
    if (chosen && distance >= DistanceTo(*chosen, *record)) continue;
    if (chosen) CancelAction(record, chosen);
    record->actionItem = actionItem;
    record->sceneEventType = sceneEventType;
    record->sceneEventParamValues = paramValues;
    if (!IsLocal(*record)) continue;
    if (actionCallback) actionCallback();
    EventSystem::DispatchEvent(EventType::ActionEvent);
  }
}

void ProcessActionUtil::CancelAction(Ptr<ActorData> actorData, Ptr<BaseObject> actionItem,
                                     const Callback& actionCallback) {
  EndChoice(*actorData, actionCallback);
}

void ProcessActionUtil::CancelAction(Ptr<BaseObject> actionItem, const Callback& actionCallback) {
  for (Ptr<ActorData> record : GameData::actorDatas)
    if (record->actionItem == actionItem) EndChoice(*record, actionCallback);
}

void ProcessActionUtil::ProcessEvent(Ptr<ActorBase> actorBase) {
  ActorBase& hero = *actorBase;
  switch (hero.actorData->sceneEventType) {
    case SceneEventType::PickUp:
      return PickUp(hero);
    case SceneEventType::EnterNextWorld:
      return As<NextWorldDoor>(hero.actorData->actionItem)->EnterNextWorld(actorBase);
    case SceneEventType::AltarEvent:
      return BuyAtAltar(hero);
    case SceneEventType::BlackMarketBuy:
      return BuyAtMarket(hero);
    case SceneEventType::TalkBoss:
      return EventSystem::DispatchEvent(EventType::TalkBoss);
    case SceneEventType::BlackMarketCharge:
      return ChargeAtMarket(hero);
    case SceneEventType::StoryMarket:
      return BuyStoryGoods(hero);
    case SceneEventType::Element:
      return TakeGivenElement(hero);
    default:
      return;
  }
}

void ProcessActionUtil::ReplaceElement(Ptr<ActorBase> actorBase, uint32_t replaceElement) {
  ActorData& record = *actorBase->actorData;
  Ptr<BaseObject> chosen = record.actionItem;
  int place = record.elements.IndexOf(replaceElement);
  uint32_t element = ChosenElement(chosen);
  // He may have come nearer to something else since he was asked, for example a door.
  if (place < 0 || element == 0 || record.elements.Contains(element)) return;
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(chosen)) {
    uint32_t price = AltarPrice(*offer, record);
    if (!CanPay(record, price)) return AskWhichElementToGive(record, false);  // he has spent the gold meanwhile
    record.ReduceGoldCoin(price);
    offer->PickElement();
  }
  if (!As<Npc_Element>(chosen)) {
    DropUtil::CreateDropItem(20000 + replaceElement, 1, actorBase->logicPosition, record.mapRoom);
    chosen->Kill();
  }
  record.elements[place] = element;
  if (!IsLocal(record)) return;
  SkillManager::RemoveElement(replaceElement);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  EventSystem::DispatchEvent(EventType::SelectElement);
  TellChoiceEnded(record);
}
