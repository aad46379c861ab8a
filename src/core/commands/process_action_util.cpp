/*
 * Decides which thing in the scene each player would act on, and carries out what follows from it.
 * Things report themselves to CheckAction, which keeps the nearest one in the player's record as
 * actionItem; CancelAction clears it, and ProcessEvent uses it. The element methods work on the
 * same record: a full hand leads to a question, and ReplaceElement carries out the answer on
 * whatever is chosen by then. Records change for all players, while events, toasts and callbacks
 * are for the local one.
 */
#include "core/commands/process_action_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/hero/ghost_forms.h"
#include "actors/hero/skill_manager.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/tables/cells.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "map/drops/drops.h"
#include "net/room.h"
#include "scene/home/npc_base.h"
#include "scene/shops/scene_func_altar.h"
#include "scene/shops/scene_func_black_market.h"

namespace {
bool IsLocal(const ActorData& record) { return record.uid == Room::uid; }

void AskWhichElementToGive(const ActorData& record, bool isAsked) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ReplaceElement, isAsked);
}

LFloat DistanceTo(const BaseObject& item, const ActorData& record) {
  // Measured to the edge of the item: 1.2 from its centre with an actionSize of 0.5 is 0.7, and
  // inside it the result is negative.
  return LVector2::Distance(item.logicPosition, record.actorBase->logicPosition) - item.actionSize;
}

void EndChoice(ActorData& record, const ProcessActionUtil::Callback& callback) {
  // The record is cleared before the callback and the event, so whoever hears of it finds no
  // choice any more.
  record.actionItem = nullptr;
  record.sceneEventType = SceneEventType::None;
  record.sceneEventParamValues.clear();
  if (IsLocal(record) && callback) callback();
  ProcessActionUtil::ChoiceEnded(record);
}

// The element that the player's choice holds, or 0.
uint32_t ChosenElement(Ptr<BaseObject> chosen) {
  Ptr<const ItemVo> item;
  if (Ptr<DropItem> drop = As<DropItem>(chosen)) item = drop->itemVo;
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(chosen)) item = offer->itemVo;
  if (Ptr<Npc_Element> npc = As<Npc_Element>(chosen)) item = &ItemCFG::items[npc->itemId];
  return item && item->Type == ItemType::Element ? item->SubType : 0;
}

// A ghost has no flasks, nor his player the buttons that ask which element to give.
bool IsForTheLiving(Ptr<BaseObject> item) { return As<SceneFuncAltarItem>(item) || ChosenElement(item) != 0; }

bool IsInReach(Ptr<BaseObject> thing, const ActorData& record) {
  return DistanceTo(*thing, record) <= 0.1_lf && !(record.isDead && IsForTheLiving(thing));
}

bool IsGain(Ptr<BaseObject> thing, const ActorData& record) {
  if (Ptr<DropItem> drop = As<DropItem>(thing)) return GameUtil::IsGain(record, *drop->itemVo);
  Ptr<DropBox> box = As<DropBox>(thing);
  // A box counts as loot until isGenerate is set.
  return box && !box->isGenerate;
}

// A gate closes behind him, so it waits for what he can take along for nothing.
bool HasLootInReach(const ActorData& record) {
  for (Ptr<BaseObject> thing : GameData::baseObjects)
    if (IsInReach(thing, record) && IsGain(thing, record)) return true;
  return false;
}
}  // namespace

// Each call speaks for one thing only. The nearest wins because every newcomer is measured against
// the choice that the record already holds, so a thing has to call again to be offered anew or
// withdrawn.
void ProcessActionUtil::CheckAction(Ptr<BaseObject> actionItem, SceneEventType sceneEventType,
                                    const Values& paramValues, const Callback& actionCallback,
                                    const Callback& cancelActionCallBack) {
  for (Ptr<ActorData> record : GameData::actorDatas) {
    // During a skill the choice stays as it is, neither replaced nor cancelled.
    if (record->isLeave || !record->actorBase || record->actorBase->skillBase) continue;
    Ptr<BaseObject> chosen = record->actionItem;
    bool isGate = sceneEventType == SceneEventType::EnterNextWorld;
    if (!IsInReach(actionItem, *record) || (isGate && HasLootInReach(*record))) {
      // Being out of reach ends the choice only if it was this thing; another thing's choice is
      // left alone.
      if (chosen == actionItem) CancelAction(record, actionItem, cancelActionCallBack);
      continue;
    }
    // On equal distance the present choice stays. That also covers the chosen thing itself, whose
    // repeated calls end here without a new event.
    if (chosen && DistanceTo(*actionItem, *record) >= DistanceTo(*chosen, *record)) continue;
    // The displaced thing gets no callback, since the one at hand belongs to the newcomer.
    if (chosen) CancelAction(record, chosen);
    record->actionItem = actionItem;
    record->choices++;
    record->sceneEventType = sceneEventType;
    record->sceneEventParamValues = paramValues;
    // The choice is recorded for every player, but only the local one has something to be shown.
    if (!IsLocal(*record)) continue;
    if (actionCallback) actionCallback();
    EventSystem::DispatchEvent(EventType::ActionEvent);
  }
}

void ProcessActionUtil::CancelAction(Ptr<ActorData> actorData, Ptr<BaseObject> actionItem,
                                     const Callback& actionCallback) {
  EndChoice(*actorData, actionCallback);
}

// Ends the choice of every player who holds this thing, wherever he stands.
void ProcessActionUtil::CancelAction(Ptr<BaseObject> actionItem, const Callback& actionCallback) {
  for (Ptr<ActorData> record : GameData::actorDatas)
    if (record->actionItem == actionItem) EndChoice(*record, actionCallback);
}

void ProcessActionUtil::ProcessEvent(Ptr<ActorBase> actorBase) {
  if (Ptr<BaseObject> chosen = actorBase->actorData->actionItem) chosen->Use(*actorBase);
}

void ProcessActionUtil::ChoiceEnded(const ActorData& record) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ActionEvent);
}

void ProcessActionUtil::Tell(const ActorData& record, const char* textKey) {
  if (IsLocal(record)) ShowToastOfKey(textKey);
}

// It only asks, and the caller takes the gold. Having exactly the price is enough.
bool ProcessActionUtil::CanPay(const ActorData& record, uint32_t price) {
  if (record.goldCoin >= price) return true;
  Tell(record, Texts::NotEnoughButtons);
  return false;
}

bool ProcessActionUtil::AddElement(ActorData& record, uint32_t element) {
  // With no place left nothing is added. The local player is asked instead, and his answer goes to
  // ReplaceElement.
  if (record.elements.Count() >= GameUtil::mostElements) {
    AskWhichElementToGive(record, true);
    return false;
  }
  record.elements.Add(element);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  return true;
}

bool ProcessActionUtil::PickUpElement(ActorBase& hero, uint32_t element) {
  ActorData& record = *hero.actorData;
  // Takes back a question that may still be open from an earlier element.
  AskWhichElementToGive(record, false);
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::PickedUp);
  // An element he holds already rises a level and needs no place, so this works with full hands
  // too.
  if (record.elements.Contains(element)) BattleUtil::UpgradeElementLevel(&hero, element);
  else if (!AddElement(record, element)) return false;
  EventSystem::DispatchEvent(EventType::UpdateElement);
  return true;
}

void ProcessActionUtil::ReplaceElement(Ptr<ActorBase> actorBase, uint32_t replaceElement) {
  ActorData& record = *actorBase->actorData;
  Ptr<BaseObject> chosen = record.actionItem;
  // The new element later takes this same place, so the order of the others does not change.
  int place = record.elements.IndexOf(replaceElement);
  uint32_t element = ChosenElement(chosen);
  // He may have come nearer to something else since he was asked, for example a door.
  if (place < 0 || element == 0 || record.elements.Contains(element)) return;
  if (Ptr<SceneFuncAltarItem> offer = As<SceneFuncAltarItem>(chosen)) {
    // The price is settled before the elements are touched, so a refusal leaves them as they were.
    uint32_t price = offer->PriceFor(record);
    if (!CanPay(record, price)) return AskWhichElementToGive(record, false);  // he has spent the gold meanwhile
    record.ReduceGoldCoin(price);
    offer->PickElement();
  }
  // An Npc_Element stays where it is. Any other source is used up, and the old element is left at
  // the hero's feet: element 7 becomes item 20007.
  if (!As<Npc_Element>(chosen)) {
    DropUtil::CreateDropItem(20000 + replaceElement, 1, actorBase->logicPosition, record.mapRoom);
    chosen->Kill();
  }
  record.elements[place] = element;
  // The elements are changed for every player; the skills and the events below concern only the
  // local one.
  if (!IsLocal(record)) return;
  SkillManager::RemoveElement(replaceElement);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  EventSystem::DispatchEvent(EventType::SelectElement);
  ChoiceEnded(record);
}
