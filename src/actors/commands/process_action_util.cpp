/*
 * Keeps for each player the one scene object that he can act on, and carries out what he does with
 * it. CheckAction offers an object to the players and notes the nearest in reach in their records,
 * under a new number; EndChoice clears the note. ProcessEvent and ReplaceElement work on whatever
 * is noted when the command runs. The records change for every player, but callbacks, toasts and
 * the question which element to give are for the local one.
 */
#include "actors/commands/process_action_util.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/scene_event_type.h"
#include "actors/hero/skill_manager.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "core/simulation/usable.h"
#include "data/tables/item_tables.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "net/room.h"

namespace {
bool IsLocal(const ActorData& record) { return record.uid == Room::uid; }

void AskWhichElementToGive(const ActorData& record, bool isAsked = true) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ReplaceElement, isAsked);
}
void AskNoMore(const ActorData& record) { AskWhichElementToGive(record, false); }

// Measured to the edge of the object: 3 away from one with an actionSize of 2 gives 1, and inside
// it the result is negative. The record must have an actorBase.
LFloat DistanceTo(const BaseObject& item, const ActorData& record) {
  return LVector2::Distance(item.logicPosition, record.actorBase->logicPosition) - item.actionSize;
}

// The number in choices stays, so that a command sent for this choice can't match the next one.
void EndChoice(ActorData& record, const ProcessActionUtil::Callback& callback) {
  record.actionItem = nullptr;
  record.sceneEventType = SceneEventType::None;
  record.sceneEventParamValues.clear();
  if (IsLocal(record) && callback) callback();
  ProcessActionUtil::ChoiceEnded(record);
}

// A tenth beyond the edge still counts. The dead are refused only by a Usable that is for the
// living; an object that isn't a Usable stays in reach for them.
bool IsInReach(Ptr<BaseObject> thing, const ActorData& record) {
  if (DistanceTo(*thing, record) > 0.1_lf) return false;
  Ptr<Usable> usable = record.isDead ? As<Usable>(thing) : nullptr;
  return !usable || !usable->IsForTheLiving();
}

// A gate closes behind him, so it waits for what he can take along for nothing.
bool HasLootInReach(const ActorData& record) {
  for (Ptr<BaseObject> thing : GameData::baseObjects)
    if (IsInReach(thing, record))
      if (Ptr<Usable> loot = As<Usable>(thing); loot && loot->IsGain(record)) return true;
  return false;
}
}  // namespace

void ProcessActionUtil::CheckAction(Ptr<BaseObject> actionItem, SceneEventType sceneEventType,
                                    const Values& paramValues, const Callback& actionCallback,
                                    const Callback& cancelActionCallBack) {
  for (Ptr<ActorData> record : GameData::actorDatas) {
    // Without an actorBase there is no position to measure from. While skillBase is set, his
    // choice stays as it was, neither renewed nor ended.
    if (record->isLeave || !record->actorBase || record->actorBase->skillBase) continue;
    Ptr<BaseObject> chosen = record->actionItem;
    bool isGate = sceneEventType == SceneEventType::EnterNextWorld;
    if (!IsInReach(actionItem, *record) || (isGate && HasLootInReach(*record))) {
      // Another object may be the chosen one, and it mustn't be lost because this one is out of
      // reach.
      if (chosen == actionItem) CancelAction(record, actionItem, cancelActionCallBack);
      continue;
    }
    // Equal distance keeps the old choice. This also covers the chosen object itself when it is
    // offered again: it is as near as itself, so neither the number nor the callback comes a
    // second time.
    if (chosen && DistanceTo(*actionItem, *record) >= DistanceTo(*chosen, *record)) continue;
    // Has to come before the new values are written, since it clears the same fields.
    if (chosen) CancelAction(record, chosen);
    record->actionItem = actionItem;
    // Raised on every phone, not just his own, because each compares it with the number in his
    // command.
    record->choices++;
    record->sceneEventType = sceneEventType;
    record->sceneEventParamValues = paramValues;
    if (!IsLocal(*record)) continue;
    if (actionCallback) actionCallback();
    EventSystem::DispatchEvent(EventType::ActionEvent);
  }
}

void ProcessActionUtil::CancelAction(Ptr<ActorData> actorData, Ptr<BaseObject> actionItem,
                                     const Callback& actionCallback) {
  // Ends whatever is chosen without comparing it with actionItem, so the caller has to know that
  // it is the right one.
  EndChoice(*actorData, actionCallback);
}

// Ends the choice of each player who had chosen this object and leaves the others alone.
void ProcessActionUtil::CancelAction(Ptr<BaseObject> actionItem, const Callback& actionCallback) {
  for (Ptr<ActorData> record : GameData::actorDatas)
    if (record->actionItem == actionItem) EndChoice(*record, actionCallback);
}

void ProcessActionUtil::ProcessEvent(Ptr<ActorBase> actorBase) {
  // With nothing chosen, or something that isn't a Usable, the press does nothing.
  if (Ptr<Usable> chosen = As<Usable>(actorBase->actorData->actionItem)) chosen->Use(*actorBase);
}

void ProcessActionUtil::ChoiceEnded(const ActorData& record) {
  if (IsLocal(record)) EventSystem::DispatchEvent(EventType::ActionEvent, Values{SceneEventType::None});
}

void ProcessActionUtil::Tell(const ActorData& record, const char* textKey) {
  if (IsLocal(record)) ShowToastOfKey(textKey);
}

// Only compares and tells him; the price isn't taken here.
bool ProcessActionUtil::CanPay(const ActorData& record, uint32_t price) {
  if (record.goldCoin >= price) return true;
  Tell(record, Texts::NotEnoughButtons);
  return false;
}

bool ProcessActionUtil::AddElement(ActorData& record, uint32_t element) {
  // With full hands nothing is added. The local player is asked instead, and his answer comes back
  // as a ReplaceElement command.
  if (record.elements.Count() >= GameUtil::mostElements) {
    AskWhichElementToGive(record);
    return false;
  }
  record.elements.Add(element);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  return true;
}

bool ProcessActionUtil::PickUpElement(ActorBase& hero, uint32_t element) {
  ActorData& record = *hero.actorData;
  // An older question is closed first, because AddElement may open a new one.
  AskNoMore(record);
  BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::PickedUp);
  // An element that he already has rises in level and needs no place, so this works with full
  // hands too.
  if (record.elements.Contains(element)) BattleUtil::UpgradeElementLevel(&hero, element);
  else if (!AddElement(record, element)) return false;
  EventSystem::DispatchEvent(EventType::UpdateElement);
  return true;
}

void ProcessActionUtil::ReplaceElement(Ptr<ActorBase> actorBase, uint32_t replaceElement) {
  ActorData& record = *actorBase->actorData;
  Ptr<Usable> chosen = As<Usable>(record.actionItem);
  int place = record.elements.IndexOf(replaceElement);
  // 0 stands for nothing to take, whether nothing is chosen or the object holds no element.
  uint32_t element = chosen ? chosen->HeldElement() : 0;
  // He may have come nearer to something else since he was asked, for example a door.
  if (place < 0 || element == 0 || record.elements.Contains(element)) return;
  Swap swap = chosen->SwapElement(record);
  AskNoMore(record);
  // He keeps his elements, but the question is closed already.
  if (swap == Swap::TooDear) return;
  if (swap == Swap::OldDrops)
    DropUtil::CreateDropItem(ElementItem(replaceElement), 1, actorBase->logicPosition, record.mapRoom);
  // The new element takes the place of the old one, so the count and the order of the others stay.
  record.elements[place] = element;
  if (!IsLocal(record)) return;
  SkillManager::RemoveElement(replaceElement);
  SkillManager::LoadAllSkill(record.cfgId, record.elements);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  EventSystem::DispatchEvent(EventType::SelectElement);
  ChoiceEnded(record);
}
