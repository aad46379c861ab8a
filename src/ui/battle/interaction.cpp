// The one button with which the player uses whatever the hero stands at. It takes the place of the attack stick.
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/lock_step_util.h"
#include "actors/commands/process_action_util.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/toast.h"
#include "engine/random.h"
#include "engine/time.h"
#include "map/drops/drops.h"
#include "net/services/network_time.h"
#include "scene/home/npc_base.h"
#include "scene/npc_event_type.h"
#include "scene/shops/scene_func_black_market.h"
#include "ui/battle/main_ui.h"
#include "ui/framework/window_manager.h"

namespace {
constexpr float untilCleared = 100000;  // seconds
// Serves twice: NoteOffer rests the attack stick for so long after an offer ends, and ProcessEvent
// ignores a press for so long after an offer changes.
constexpr float timeToNotice = 0.2f;    // that something else stands in a place

// He may gather it as fast as he can.
bool IsFree(const ActorData& hero) {
  // An item that isn't Usable, or none at all, counts as not free, so the waits in ProcessEvent
  // hold for it.
  Ptr<Usable> usable = As<Usable>(hero.actionItem);
  return usable && usable->IsGain(hero);
}

bool IsSpokenTo(SceneEventType type) {
  using enum SceneEventType;
  return type == NpcEvent || type == AltarEvent || type == BlackMarketBuy || type == TalkBoss;
}

bool IsUsable(const ActorData& hero) {
  using enum SceneEventType;
  return !hero.attackState && hero.sceneEventType != None && hero.sceneEventType != PickJingHua;
}

std::string Described(const ItemVo& item) {
  Ptr<const AccessoryVo> accessory;
  // An accessory is described by its own row when the hero's data has one; without a row the text
  // falls back to the item's Description.
  if (item.Type == ItemType::Accessory) accessory = ClientData::actorData->AccessoryRow(item.Id);
  return "<b>" + LanguageManager::GetText(ClientDataUtil::ItemName(item)) + "</b>\n" +
         (accessory ? LanguageManager::GetText(accessory->Desc) : LanguageManager::GetText(item.Description));
}

void GreetAndOpenHero(const std::string& heroId) {
  // HeroSFX must hold two whole numbers with a bar between them, as at() throws when there are
  // fewer parts. A row of 3|7 calls RandomInt(3, 8).
  std::vector<std::string_view> voices = Split(PlayerCFG::items[ToUInt(heroId)].HeroSFX, '|');
  BattleFeedback::SoundOfKey(std::to_string(RandomInt(ToInt(voices.at(0)), ToInt(voices.at(1)) + 1)));
  Windows::Open(WindowKey::ActorView, {heroId});
}

void SpeakToNpc(const ActorData& hero) {
  auto answer = BattleFeedback::SoundOfKey;
  // sceneEventParamValues is read by place, and the kind comes first. For UnLockAvatar the second
  // value is the hero's id as a string, and MarkChoice takes a third, if there is one, as a
  // height.
  switch (hero.sceneEventParamValues.at(0).Get<NpcEventType>()) {
    case NpcEventType::UnLockAvatar:
      return GreetAndOpenHero(hero.sceneEventParamValues.at(1).Get<std::string>());
    case NpcEventType::ItemView:
      answer(Sounds::Stallkeeper);
      return Windows::Open(WindowKey::ItemView, {0});
    case NpcEventType::MultPlayer:
      answer(Sounds::Harbourmaster);
      return Windows::Open(WindowKey::MultNetView);
    case NpcEventType::Shop:
      answer(Sounds::Shopkeeper);
      return Windows::Open(WindowKey::ShopView);
    case NpcEventType::BlackDimondShop:
      answer(Sounds::Smuggler);
      return EventSystem::DispatchEvent(EventType::BlackMarketShow, true);
    case NpcEventType::Dress:
      return EventSystem::DispatchEvent(EventType::DressStart);
    case NpcEventType::Skill:
      return Windows::Open(WindowKey::SkillView);
    case NpcEventType::Weapon:
      return Windows::Open(LocalData::userData->randomweaponcount() < 2 ? WindowKey::WeaponCardView
                                                                        : WindowKey::WeaponEquipView);
    case NpcEventType::Rank:
      if (!NetworkTime::isGetServerTime) return ShowToastOfKey(Texts::CouldNotLoad);
      return Windows::Open(WindowKey::RankView);
    case NpcEventType::Talent:
      return Windows::Open(WindowKey::SkillTreeView);
    case NpcEventType::WorldKey:
      answer(Sounds::Press);
      return As<Npc_WorldKey>(hero.actionItem)->OpenWorld();
    case NpcEventType::Package:
      return Windows::Open(WindowKey::PackageView);
    case NpcEventType::OptionalBoxView:
      return Windows::Open(WindowKey::OptionalBoxView);
    case NpcEventType::Challenge:
      return Windows::Open(WindowKey::StoryLevelView);
    case NpcEventType::RewardOrder:
      return Windows::Open(WindowKey::RewardOrderView);
    case NpcEventType::RewardTrans:
      return Windows::Open(WindowKey::MysteryView);
    default:
      return;
  }
}
}  // namespace

void MainUI::ClearAcitonEvent() {
  elementTip->HideTip();
  mainTip->Clear();
  ShowActionPlace();
  if (interactEffect_) interactEffect_->Destroy();
  EventSystem::DispatchEvent(EventType::ReplaceElement, false);
  // Closing a window lets the next one in line open, which is not for us to cause while the map is torn down.
  for (const char* key : {WindowKey::RewardOrderView, WindowKey::MysteryView})
    if (WindowManager* windows = WindowManager::Instance(); windows && windows->HasWindow(key))
      windows->CloseWindow(key);
}

// One place for three: whoever stands at something can use it, others attack, unless their body can't.
void MainUI::ShowActionPlace() {
  // At most one of the three is on. NpcEvent gives dialogBtn, PickUp gives pickupBtn, and None
  // gives the attack stick; an unarmed hero at nothing usable gets none of them. While he attacks
  // the stick stays, as IsUsable is false then.
  bool isUsable = IsUsable(*ClientData::actorData), isSpokenTo = IsSpokenTo(ClientData::actorData->sceneEventType);
  dialogBtn->SetActive(isUsable && isSpokenTo);
  pickupBtn->SetActive(isUsable && !isSpokenTo);
  attackJoystick->node->SetActive(!isUsable && !isUnarmed);
}

void MainUI::OnActionEvent() {
  if (interactEffect_) interactEffect_->Destroy();
  const ActorData& hero = *ClientData::actorData;
  // This stands before both returns, so that the end of an offer, and one that comes during an
  // attack, are noted as well.
  NoteOffer(hero);
  if (hero.sceneEventType == SceneEventType::None) return ClearAcitonEvent();
  if (!IsUsable(hero)) return;
  ShowActionPlace();
  DescribeChoice(hero);
  MarkChoice(hero);
}

// Compares the offer of the last call with what the hero stands at now and leaves ProcessEvent the
// times by which it judges a press. The last two lines must stay last, since those before them
// still ask about the old offer.
void MainUI::NoteOffer(const ActorData& hero) {
  // An old item with isRemove set has been taken; one that he merely walked away from leaves
  // takenAt as it was.
  if (offered && offered->isRemove) takenAt = Time::now;
  if (offered && offered != hero.actionItem) {
    lastOffered = offered;
    offeredUntil = Time::now;
    // isOfferFree still speaks of the old offer here. After a free one the stick doesn't rest.
    if (!isOfferFree) attackJoystick->Rest(timeToNotice);
  }
  offered = hero.actionItem;
  isOfferFree = IsFree(hero);
}

// A good of the black market or an npc with an element is looked up by id in ItemCFG, while a drop
// brings its own ItemVo. For anything else described stays null and the first line isn't touched.
void MainUI::DescribeChoice(const ActorData& hero) {
  Ptr<const ItemVo> described;
  if (Ptr<DropItem> drop = As<DropItem>(hero.actionItem)) described = drop->itemVo;
  if (Ptr<Npc_Element> npc = As<Npc_Element>(hero.actionItem)) described = &ItemCFG::items[npc->itemId];
  if (Ptr<SceneFuncBlackMarketItem> good = As<SceneFuncBlackMarketItem>(hero.actionItem))
    described = &ItemCFG::items[good->itemUseVo->Id];
  if (described) mainTip->SetMsg1(Described(*described), untilCleared);
  Ptr<Usable> usable = As<Usable>(hero.actionItem);
  if (uint32_t element = usable ? usable->HeldElement() : 0; element && !hero.elements.Contains(element))
    elementTip->ShowTip(hero.actionItem->view, element);
}

// Puts a copy of one of three marks at the item. OnActionEvent has destroyed the former mark by
// now, so the early returns leave none standing.
void MainUI::MarkChoice(const ActorData& hero) {
  Vec3 at = hero.actionItem->logicPosition.ToVector3();
  Node* mark = interactTalkEffect;
  switch (hero.sceneEventType) {
    case SceneEventType::Element:
    case SceneEventType::TalkBoss:  // he has a mark of his own
      return;
    case SceneEventType::PickUp:
      if (!hero.actionItem->view) return;
      at = hero.actionItem->view->WorldPosition();
      mark = interactPickEffect;
      break;
    case SceneEventType::NpcEvent:
      if (hero.sceneEventParamValues.size() >= 3) at.y += float(hero.sceneEventParamValues[2].Get<LFloat>().ToInt());
      break;
    case SceneEventType::BlackMarketCharge:
      at = at + Vec3{0.22f, -0.05f, 0};
      break;
    case SceneEventType::EnterNextWorld:
      mark = interactMapEffect;
      break;
    default:
      break;
  }
  interactEffect_ = Prefab::Copy(mark, SceneTree::Current());
  interactEffect_->position = at;
  interactEffect_->SetActive(true);
}

void MainUI::OnUseKey() { Dialogue::TakesUseKey() ? dialogue->QuickShow() : ProcessEvent(); }

// A press so soon after something was taken was still meant for that, not for the good or the gate behind it, nor for
// what he laid down for it; and one just after something else was offered was meant for that.
void MainUI::ProcessEvent() {
  constexpr double timeToSee = 0.5;
  const ActorData& hero = *ClientData::actorData;
  // If something is noted as taken at 10.0, presses before 10.5 are dropped. If an offer merely
  // changes at 10.0, they are dropped until 10.2, except when he is back at lastOffered itself.
  // What IsFree allows is exempt from both.
  const bool isMeantForLast =
      Time::now < takenAt + timeToSee || (hero.actionItem != lastOffered && Time::now < offeredUntil + timeToNotice);
  if (isMeantForLast && !IsFree(hero)) return;
  switch (hero.sceneEventType) {
    case SceneEventType::None:
    case SceneEventType::PickJingHua:
    case SceneEventType::StoryItem:
      return;
    case SceneEventType::NpcEvent:
      BattleFeedback::SoundOfKey(Sounds::Press);
      SpeakToNpc(hero);
      // This goes out after SpeakToNpc for every kind of npc, also for those whose case there
      // opens nothing.
      return EventSystem::DispatchEvent(EventType::ShowDialogue);
    default:
      LockStepUtil::ProcessEvent();
      return ProcessActionUtil::ChoiceEnded(hero);
  }
}
