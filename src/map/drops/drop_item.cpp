/*
 * Throws an item out, offers it to heroes and gives it to the one who takes it. Both forms of
 * SetData run Begin first, since FlyTo and LoadView need the starting point and the item row that
 * it sets. On landing, canPickUp lets UpdateLogic make the offer; Use passes to GiveTo, whose
 * answer decides whether the choice is over. If nobody takes a item of limited life in time, a
 * Thief appears beside it and it vanishes.
 */
#include "actors/body/actor_base.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/body/view_factory.h"
#include "actors/commands/process_action_util.h"
#include "actors/run/game_util.h"
#include "core/math/bezier.h"
#include "core/services/animation_name.h"
#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "data/tables/tuning.h"
#include "engine/animation/animator.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"

namespace {
// Whether its picture shows an accessory, or only the map that leads to it.
bool IsKnownAccessory(uint32_t itemId) {
  // In a shared game the first record decides, not the one of the hero who looks.
  return GameData::isMultPlayer ? GameData::actorDatas[0]->unlockAccessorys.Contains(itemId)
                                : ClientData::actorData->allUnlockAccessorys.Contains(itemId);
}

std::string IconOf(const ItemVo& item) {
  if (item.Type != ItemType::Accessory || IsKnownAccessory(item.Id)) return item.DropIcon;
  return AccessoryCFG::items[TableKey(item.Id, 0)].TreasureMapIcon;
}

// How long an item lies, in milliseconds; empty: for ever.
std::string LifeParameter(uint32_t itemType) {
  switch (itemType) {
    case ItemType::Element:
    case ItemType::Item:
    case ItemType::Accessory:
    case ItemType::Weapon:
      return MapManager::sceneType == SceneType::MultBattle ? Tuning::ArenaDropStays : Tuning::DropStays;
    default:
      return "";
  }
}
}  // namespace

void DropItem::SetData(uint32_t id, uint32_t num, LVector2 pos) {
  Begin(id, num, pos);
  FlyTo(MapManager::FindDropPos(pos, 1));
  LoadView();
}

void DropItem::SetData(uint32_t id, uint32_t num, LVector2 pos, LVector2 targetPos) {
  Begin(id, num, pos);
  FlyTo(targetPos);
  LoadView();
}

void DropItem::Begin(uint32_t id, uint32_t num, LVector2 pos) {
  DropBase::SetData(id, num, pos);
  // Reads itemVo, so it has to follow the base SetData.
  LimitLife();
  logicPosition = pos;
  ProcessActionUtil::CancelAction(this);
}

void DropItem::LimitLife() {
  std::string parameter = LifeParameter(itemVo->Type);
  // Nothing is scheduled in the guide or for types without a parameter, so disAppearTime keeps its
  // default there.
  if (GameData::isGuide || parameter.empty()) return;
  disAppearTime = LFloat::Thousandths(ParameterUInt(parameter));
  // The item can still be taken while the thief is beside it. With a life of 10 seconds he comes
  // at 10, it goes at 10.7 and he dies at 11.1.
  DelayDo(disAppearTime, [this] {
    Make<Thief>(mapRoom)->SetData(logicPosition - LVector2(0.1_lf, 0));
    DelayDo(0.7_lf, [this] {
      canPickUp = false;
      Kill();
    });
  });
}

void DropItem::FlyTo(LVector2 targetPos) {
  LVector2 from = logicPosition;
  // The middle point of the curve lies halfway along and 0.3 above the higher end: from (1, 2) to
  // (2, 1) it is (1.5, 2.3). The item bends towards it without reaching it.
  LVector2 over((from.x + targetPos.x) / 2, std::max(from.y, targetPos.y) + 0.3_lf);
  ContinueDo(
      0.3_lf,
      [this, from, over, targetPos](LFloat progress) {
        logicPosition = Bezier::CalculateCubicBezierPoint(progress, from, over, targetPos);
      },
      [this] { canPickUp = true; });
}

void DropItem::LoadView() {
  // An item with a resource of its own returns here, so the tilt and the scale below do not apply
  // to it.
  if (!itemVo->ItemRecources.empty())
    return ViewFactory::CreateDropItem(this, itemVo->ItemRecources, logicPosition, "");
  bool isRare = itemVo->Type == ItemType::Accessory || itemVo->Type == ItemType::SkillRecipe ||
                itemVo->Type == ItemType::Weapon || itemVo->Type == ItemType::RewardOfferTask;
  ViewFactory::CreateDropIcon(this, IconOf(*itemVo), logicPosition, isRare ? "ItemFX_Formula" : "", IsEmpty());
  if (IsEmpty()) logicEulerAngles.z = 80;  // tipped over
  logicScale = 0.4_lf;                     // icons are drawn for windows, where they are larger than the hero is here
}

void DropItem::UpdateLogic() {
  DropBase::UpdateLogic();
  if (canPickUp) ProcessActionUtil::CheckAction(this, SceneEventType::PickUp);
}

void DropItem::OnRemoved() { ProcessActionUtil::CancelAction(this); }

void Thief::SetData(LVector2 pos) {
  SetPosition(pos);
  ResourceManager::Instance()->LoadAvatar("Thief", [&](const Prefab* prefab) {
    if (prefab) view = prefab->Instantiate(nullptr);
  });
  DelayDo(0.1_lf, [this] { Play("Up"); });
  DelayDo(1.1_lf, [this] { Kill(); });
}

void Thief::Kill() {
  Play(AnimationName::Death);
  BaseObject::Kill();
}

void Thief::Play(const char* state) {
  // The view is missing when the prefab did not load; the thief then keeps to his times unseen.
  if (Animator* animator = view ? view->GetInChildren<Animator>() : nullptr) animator->Play(state);
}

bool DropItem::IsGain(const ActorData& hero) const {
  // An item with nothing left in it is no gain, whatever TakingOf would say.
  return !IsEmpty() && GameUtil::TakingOf(hero, *itemVo) == Taking::Gain;
}

uint32_t DropItem::HeldElement() const { return itemVo->Type == ItemType::Element ? itemVo->SubType : 0; }

Swap DropItem::SwapElement(ActorData&) {
  // The hero is given nothing here; removing the item is its whole part in the swap.
  Kill();
  return Swap::OldDrops;
}

void DropItem::Use(ActorBase& hero) {
  // While an element waits for an answer, GiveTo returns false and the choice stays open.
  if (GiveTo(hero)) ProcessActionUtil::ChoiceEnded(*hero.actorData);
}

bool DropItem::GiveTo(ActorBase& hero) {
  switch (itemVo->Type) {
    case ItemType::Element:
      // Leaves before Kill, so the item stays on the ground while the question is open.
      if (!ProcessActionUtil::PickUpElement(hero, itemVo->SubType)) return false;
      break;
    case ItemType::Item:
    case ItemType::Accessory:
    case ItemType::HuoDong:
    case ItemType::Weapon:
    case ItemType::RewardOfferTask:
    case ItemType::RewardOfferItem:
      BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::PickedUp);
      GameUtil::GetItem(&hero, itemVo->Id, dropNum);
      break;
    case ItemType::SkillRecipe:
      BattleFeedback::SoundOfKeyInSight(hero.logicPosition, Sounds::PickedUp);
      GameUtil::GetSkillRecipe(&hero, itemVo->Id);
      break;
    case ItemType::Package:
    case ItemType::Package2:
      hero.actorData->packages.Add(itemVo->Id);
      break;
    default:
      return true;
  }
  Kill();
  return true;
}
