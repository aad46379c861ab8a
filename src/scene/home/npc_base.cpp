/*
 * The logic behind the camp's folk. SetData ties an object to its model and table row; from then
 * on UpdateLogic runs CheckAction, which lets ProcessActionUtil offer the row's action and show or
 * hide the speech bubble. The kinds derived from it add their own signs, animations and events,
 * and several keep a flag so that an animation or a sequence starts once and not on every update.
 * Removal cancels the offered action and drops the event handlers.
 */
#include "scene/home/npc_base.h"

#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/process_action_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/animation_name.h"
#include "core/services/camera_manager.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "core/services/windows.h"
#include "core/simulation/action_manager.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "scene/home/npc.h"
#include "ui/effects/short_lived.h"

void Npc_Base::SetData(Node* gameObject, const NpcVo& row, LFloat reach, LFloat markerHeight, LVector2 pos) {
  view = gameObject;
  npcVo = &row;
  actionSize = reach;
  offsetY = markerHeight;
  SetPosition(initPos = pos);
  // Needs offsetY, so it comes after it. CheckAction passes these values on at each update.
  sceneActionParaValues = {row.EventType, row.EventValue, offsetY};
}

void Npc_Base::UpdateLogic() {
  BaseObject::UpdateLogic();
  CheckAction();
}

void Npc_Base::CheckAction() {
  ProcessActionUtil::CheckAction(
      this, SceneEventType::NpcEvent, sceneActionParaValues, [this] { ShowBubble(); }, [this] { HideBubble(); });
}

void Npc_Base::OnRemoved() {
  // Otherwise the action and the bubble of somebody who is gone could stay on the screen.
  ProcessActionUtil::CancelAction(this, [this] { HideBubble(); });
  events.Clear();
}

// Whoever spoke before falls silent: the hero can walk from one to the next without leaving the reach of either.
void Npc_Base::Say(const std::string& icon) {
  if (npcVo->Bubble.empty()) return;
  // The event without a line clears the bubble, the next one fills it.
  EventSystem::DispatchEvent(EventType::ShowDialogue);
  EventSystem::DispatchEvent(EventType::ShowDialogue, DialogueLine{LanguageManager::GetText(npcVo->Bubble),
                                                                   npcVo->Color, icon, npcVo->DialogBg});
}

void Npc_Base::HideBubble() {
  // Whoever has no text leaves the bubble alone, as it may be showing another's words.
  if (!npcVo->Bubble.empty()) EventSystem::DispatchEvent(EventType::ShowDialogue);
}

// Does nothing without a model or an animator.
void Npc_Base::Play(const char* state) {
  if (Animator* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play(state);
}

bool Npc_Base::IsHeroNear() const {
  Ptr<ActorPlayer> hero = ClientData::actorPlayer;
  // A fixed distance for the animations, independent of actionSize; without a hero nobody is near.
  return hero && LVector2::Distance(logicPosition, hero->logicPosition) < 1;
}

Npc_Avatar::Npc_Avatar() { events.Add(EventType::ChangeRoleSuccess, {this, &Npc_Avatar::OnChangeRoleSuccess}); }

// The row's EventValue is the id of the hero whom this figure shows.
bool Npc_Avatar::IsPlayed() const { return ToUInt(npcVo->EventValue) == ClientData::actorData->cfgId; }

// The figure that is being played offers no action, or the hero could talk to himself.
void Npc_Avatar::UpdateLogic() {
  UpdateAction();
  if (!IsPlayed()) CheckAction();
}

void Npc_Avatar::UpdateRenderPosition(float interpolation) {
  // While it is played the figure belongs to the player's actor, and two objects must not both
  // move it.
  if (!IsPlayed()) Npc_Base::UpdateRenderPosition(interpolation);
}

void Npc_Avatar::ShowBubble() { Say(ClientData::DressOf(ToUInt(npcVo->EventValue)).TalkIcon); }

void Npc_Avatar::OnChangeRoleSuccess() {
  // Compares with the profile's hero, not by IsPlayed: actorData is brought up to date in
  // BecomePlayer.
  if (ToUInt(npcVo->EventValue) == LocalData::userData->actorid()) BecomePlayer();
}

void Npc_Avatar::BecomePlayer() {
  Ptr<ActorPlayer> hero = ClientData::actorPlayer;
  // The portrait button changes heroes too, beside anybody.
  ProcessActionUtil::CancelAction(hero->actorData, hero->actorData->actionItem, [this] { HideBubble(); });
  // Still reaches the old figure, which stays behind in the camp standing idle.
  hero->PlayAnimation(AnimationName::Idle);
  ClientData::UpdateActorData();
  TakeOverFigure(*hero, view);
  // The hero goes on from where this figure stood, and diePos moves with him.
  hero->SetPosition(hero->diePos = logicPosition);
  CameraManager::Instance()->SetTarget(view);
  EventSystem::DispatchEvent(EventType::UpdateHeadIcon);
  EventSystem::DispatchEvent(EventType::UpdateElement);
  SkillManager::ClearElement();
}

// Chooses one sign for the player's unlocking items. A finished one comes first: the loop stops
// there with the alarm. Otherwise the number still running decides: none gives "UI_RedIdle", two
// give "UI_RedProgress2".
void Npc_Item::SetData(Node* gameObject, const NpcVo& row, LFloat reach, LFloat markerHeight, LVector2 pos) {
  constexpr float shownFor = 1000;
  Npc_Base::SetData(gameObject, row, reach, markerHeight, pos);
  int running = 0;
  for (const auto& slot : LocalData::userData->unlockingitems()) {
    if (slot.itemid() == 0) continue;
    running++;
    // A deadline that is exactly now still counts as running.
    if (UnpackTime(slot.deadlinetime()) >= NetworkTime::Now()) continue;
    fx = ResourceManager::Instance()->LoadEffectInstance("UI_NewAlarm", nullptr);
    if (fx) fx->position = (pos + LVector2(-0.079_lf, 0.075_lf)).ToVector3();
    return;
  }
  if (running == 0) BattleFeedback::Effect(pos + LVector2(-0.14_lf, 0.06_lf), "UI_RedIdle", shownFor);
  else BattleFeedback::Effect(pos + LVector2(-0.17_lf, 0.06_lf), "UI_RedProgress" + std::to_string(running), shownFor);
}

void Npc_Item::UpdateLogic() {
  Npc_Base::UpdateLogic();
  if (!ClientData::actorPlayer) return;
  bool isNear = IsHeroNear();
  // The flag for the present side is set once its animation has started, so "Open" and "Close"
  // play only when the hero crosses the distance.
  if (isNear ? showOpen : showClose) return;
  Play(isNear ? "Open" : "Close");
  showOpen = isNear;
  showClose = !isNear;
}

Npc_Dress::Npc_Dress() {
  events.Add(EventType::DressStart, {this, &Npc_Dress::OnDressStart});
  events.Add(EventType::DressOver, {this, &Npc_Dress::OnDressOver});
}

void Npc_Dress::OnDressStart() {
  // Further starts are ignored until DressOver clears the flag.
  if (std::exchange(isInUse, true)) return;
  ClientData::actorData->moveState = false;
  ClientData::actorPlayer->movement->MoveTo(logicPosition);
  // The hero gets 0.3 to arrive before it closes, and the window opens 0.5 later, 0.8 after the
  // start in all.
  ActionManager::Instance().DelayDo(0.3_lf, [this] {
    Play("Close");
    BattleFeedback::SoundOfKey(Sounds::Dress);
    ActionManager::Instance().DelayDo(0.5_lf, [] {
      ClientData::actorPlayer->PlayAnimation(AnimationName::Idle);
      Windows::Open(WindowKey::DressView);
    });
  });
}

void Npc_Dress::OnDressOver() {
  isInUse = false;
  Play("Open");
  BattleFeedback::SoundOfKey(Sounds::Dress);
}

void Npc_Element::UpdateLogic() {
  Npc_Base::UpdateLogic();
  // A second check beside the one for the talk: this one offers the element itself.
  ProcessActionUtil::CheckAction(this, SceneEventType::Element);
}

uint32_t Npc_Element::HeldElement() const { return ItemCFG::items[itemId].SubType; }

void Npc_Element::Use(ActorBase& hero) {
  // The choice ends only if the element was really taken; otherwise it stays open.
  if (ProcessActionUtil::PickUpElement(hero, HeldElement())) ProcessActionUtil::ChoiceEnded(*hero.actorData);
}

namespace {
void ShowEffectAt(Node& node, const std::string& effect) {
  Vec3 at = node.WorldPosition();
  SkillManager::ShowEffect(at.x, at.y, effect, 2);
}
}  // namespace

void Npc_WorldKey::SetData(Node* gameObject, const NpcVo& row, LFloat reach, LFloat markerHeight, LVector2 pos) {
  Npc_Base::SetData(gameObject, row, reach, markerHeight, pos);
  keyHole = view->Child("KeyHole");
  // Keys are stored in order of their ids, so a key's index is its id minus FirstWorldKey. The
  // model needs a child for each id in the range. All are hidden first, then the used ones are
  // shown.
  for (uint32_t id = ItemId::FirstWorldKey; id <= ItemId::LastWorldKey; id++) {
    keys.Add(view->Child("WorldKey_" + std::to_string(id)));
    keys.Last()->SetActive(false);
  }
  for (uint32_t used : LocalData::userData->usedworldkeys()) keys[used - ItemId::FirstWorldKey]->SetActive(true);
  ShowKeyHole();
}

// The hole goes once as many keys have been used as the model has places for.
void Npc_WorldKey::ShowKeyHole() { keyHole->SetActive(LocalData::userData->usedworldkeys_size() < keys.Count()); }

// Uses the first key that the player holds. The steps are chained by delays of 0.5, 1.5 and 1.5,
// and isSettingKey blocks another start for those 3.5, until the reward window opens.
void Npc_WorldKey::OpenWorld() {
  if (isSettingKey) return;
  if (LocalData::userData->worldkeys().empty()) return Windows::Open(WindowKey::StelaInfoView);
  // Copied before UseKey, so the later steps don't depend on what the list holds by then.
  uint32_t keyId = LocalData::userData->worldkeys(0);
  isSettingKey = true;
  NetSend::UseKey(keyId);
  BattleFeedback::SoundOfKey(Sounds::Cork);
  ShowEffectAt(*keyHole, "Camp_KeyOpen_" + std::to_string(keyId));
  DelayDo(0.5_lf, [this, keyId] { SetKey(keyId); });
}

void Npc_WorldKey::SetKey(uint32_t keyId) {
  Node& key = *keys[keyId - ItemId::FirstWorldKey];
  key.SetActive(true);
  BattleFeedback::SoundOfKey(Sounds::CorkBell);
  ShowEffectAt(key, "Camp_Unlock_" + std::to_string(keyId));
  // Asked again because the key just set may have been the last.
  ShowKeyHole();
  DelayDo(1.5_lf, [this] {
    CameraManager::Instance()->Shake(1, 0.5f, 15, nullptr);
    DelayDo(1.5_lf, [this] {
      isSettingKey = false;
      Windows::Open(WindowKey::TipShowView,
                    {LanguageManager::GetText(Texts::CorkPops), LanguageManager::GetText(Texts::NewRoadIsOpen),
                     uint32_t(ItemId::Diamond), ParameterUInt(Tuning::CorkReward)});
    });
  });
}

void Npc_Food::SetData(Node* gameObject, const NpcVo& row, LFloat reach, LFloat markerHeight, LVector2 pos) {
  Npc_Base::SetData(gameObject, row, reach, markerHeight, pos);
  // Food is found only in the first part of the first level; elsewhere it removes itself right
  // after the set-up.
  if (MapManager::currLevel != 1 || MapManager::currSubLevel != 1) Kill();
}

void Npc_Food::CheckAction() {
  // Once UpdateStatus has set isFood, no action is offered any more.
  if (!isFood) Npc_Base::CheckAction();
}

void Npc_Food::UpdateStatus() {
  isFood = true;
  Play("End");
  // CheckAction is silent from now on, so the action that is still on offer has to be cancelled
  // here.
  ProcessActionUtil::CancelAction(this, [this] { HideBubble(); });
}

void Npc_Newspaper::UpdateLogic() {
  Npc_Base::UpdateLogic();
  // Exchanging the flag shows the moment of arrival: "Open" plays when the hero comes near, not
  // while he stays, and again when he returns.
  bool wasRead = std::exchange(showRead, IsHeroNear());
  if (showRead && !wasRead) Play("Open");
}

void Npc_Talent::SetData(Node* gameObject, const NpcVo& row, LFloat reach, LFloat markerHeight, LVector2 pos) {
  Npc_Base::SetData(gameObject, row, reach, markerHeight, pos);
  Node* alarm = view->Child("NewAlarm");
  if (!alarm) return;
  // DelayDestroy is taken off before the alarm is switched off; a model without an alarm needs
  // neither.
  alarm->Remove(alarm->Get<DelayDestroy>());
  alarm->SetActive(false);
}
