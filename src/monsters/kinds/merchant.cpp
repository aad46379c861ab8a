/*
 * Drives a trader who can turn into an enemy. An accepted blow sets isStruck, and the next update
 * answers it with Warn, which makes him immune for a while and then counts the warning. The second
 * warning ends in TurnHostile, which sets isBeAttack, closes the trade and notes the unsold goods
 * for Die to drop. From then on Fight takes the place of the trade check.
 */
#include "monsters/kinds/merchant.h"

#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/body/scene_event_type.h"
#include "actors/body/view_factory.h"
#include "actors/commands/process_action_util.h"
#include "actors/hits/damage_math.h"
#include "actors/run/drop_util.h"
#include "core/services/animation_name.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "scene/shops/scene_func_black_market.h"

namespace {
constexpr uint32_t merchantNpc = 2009;
constexpr LFloat warningTime = 3;  // seconds in which nothing hurts him

void SayTo(Ptr<MapRoom> room, const std::string& textKey) {
  if (!ClientData::IsIn(room)) return;
  EventSystem::DispatchEvent(EventType::ShowDialogue, DialogueLine{LanguageManager::GetText(textKey), "ded3cb",
                                                                   "Icon_QT_DarkSellerHead", "UI_DarkSellerDiaBG", 2});
}
}  // namespace

void MonsterBlackMarketMan::Init() {
  ignoreRoom = true;
  if (headBar) headBar->SetBarVisible(false);  // his title stands there
  npcVo = &NpcCFG::items[merchantNpc];
  intervalTime = Milli(ParameterUInt(Tuning::PeddlerWait));
  EventSystem::AddEvent(EventType::ShowBlackTitle, {this, &MonsterBlackMarketMan::ShowBlackTitle});
  sceneActionParaValues = {npcVo->EventType, npcVo->EventValue};
  ShowTitle(ClientData::IsIn(mapRoom));  // he comes a moment after the first guest
}

void MonsterBlackMarketMan::ShowBlackTitle(const EventData& event) { ShowTitle(event.data.Get<bool>()); }

void MonsterBlackMarketMan::ShowTitle(bool hasGuest) {
  bool isShown = hasGuest && !actorData->isDead && !isBeAttack;
  // Built when it is first needed; later calls only switch it on and off.
  if (isShown && !titleRender) titleRender = ViewFactory::CreateTitle(view, Texts::Peddler);
  if (titleRender) titleRender->SetActive(isShown);
}

void MonsterBlackMarketMan::UpdateLogic() {
  ActorMonster::UpdateLogic();
  if (actorData->isDead) return;
  if (isBeAttack) Fight();
  else if (isStruck) Warn();
  else ProcessActionUtil::CheckAction(this, SceneEventType::NpcEvent, sceneActionParaValues);
}

// A spell that lasts is one blow.
bool MonsterBlackMarketMan::TakesAmiss(Ptr<ActorBase> caster, const SkillData& skill) const {
  // A spell cast at 10.0 that still hits after a warning which ended at 13.2 is older than
  // forgivenUntil and doesn't count. Once he is hostile, everything counts.
  return isBeAttack || (caster && IsHero(*caster) && !skill.actsByItself && skill.castTime >= forgivenUntil);
}

void MonsterBlackMarketMan::ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 direct,
                                     LFloat addPower) {
  if (actorData->isImmune || !TakesAmiss(caster, *skillData)) return;
  // Raised before the base call, since the other overload lets damage through only while one of
  // the two flags is up.
  isStruck = true;
  ActorMonster::ReduceHp(caster, skillData, direct, addPower);
}

// Poison, flames and traps are nobody's blow.
void MonsterBlackMarketMan::ReduceHp(Ptr<ActorBase> caster, Damages& damages, uint32_t mainElement, LVector2 direct,
                                     const std::string& buffs, const std::string& buffFigures, bool isMainSkill) {
  if (isBeAttack || isStruck)
    ActorMonster::ReduceHp(caster, damages, mainElement, direct, buffs, buffFigures, isMainSkill);
}

void MonsterBlackMarketMan::Warn() {
  // Cleared at once, or every update would start another warning.
  isStruck = false;
  actorData->isImmune.Set(true, this);
  // Settled before the delay, which raises hitCount: the first blow finds 0 and only warns, the
  // second finds 1 and is the last.
  bool isLast = hitCount > 0;
  if (isLast) {
    ProcessActionUtil::CancelAction(this);
    EventSystem::DispatchEvent(EventType::BlackMarketShow, false);
  }
  SayTo(actorData->mapRoom, isLast ? Texts::ThereGoMyManners : Texts::NextTimeNoManners);
  DelayDo(warningTime, [this, isLast] {
    hitCount++;
    // Taken at the end of the warning, so that spells cast during it are forgiven too.
    forgivenUntil = Now();
    actorData->isImmune.Set(false, this);
    if (isLast) TurnHostile();
  });
}

void MonsterBlackMarketMan::TurnHostile() {
  isBeAttack = true;
  // Cancelled again, because the trade check has gone on in UpdateLogic while the warning lasted.
  ProcessActionUtil::CancelAction(this);
  if (titleRender) titleRender->SetActive(false);
  if (SceneFuncBlackMarketCharge::Instance) SceneFuncBlackMarketCharge::Instance->Kill();
  EventSystem::DispatchEvent(EventType::BlackMarketPickUp);
  auto goods = SceneFuncBlackMarket::blackMarketItemList;
  for (int i = goods.Count() - 1; i >= 0; i--) {
    // What is already gone from the market must not drop from him as well.
    if (goods[i]->isRemove) continue;
    marketItems.Add(goods[i]->itemUseVo->Id);
    goods[i]->Kill();
  }
}

void MonsterBlackMarketMan::Fight() {
  if (IsBusy()) return;
  if (!FindTarget()) {
    // Without an enemy he moves to a random spot in a random room, once in each intervalTime.
    if (!IsDue(randRoomTime, intervalTime)) return;
    Ptr<MapRoom> room = AnyOf(MapManager::allRoomList);
    return Vanish(room->RandPos() * MapManager::textSize, room);
  }
  if (!FindSkill()) return;
  Ptr<MapRoom> room = targetObject->actorData->mapRoom;
  // In the same room but out of reach he teleports too, rather than walk. If MoveTeleport finds no
  // destination, he stays where he is until the next update.
  if (room == actorData->mapRoom && IsInReach()) MayAttack() ? Attack() : Idle();
  else if (LVector2 destination; MoveTeleport(destination)) Vanish(destination, room);
}

void MonsterBlackMarketMan::Vanish(LVector2 destination, Ptr<MapRoom> room) {
  PlayAnimation(AnimationName::Disappear);
  BattleUtil::MoveTeleport(this, logicPosition, destination, room);
}

void MonsterBlackMarketMan::Die() {
  ActorMonster::Die();
  ProcessActionUtil::CancelAction(this);
  // The list is filled only by TurnHostile, so a merchant who dies before that drops no goods.
  for (uint32_t item : marketItems) DropUtil::CreateDropItem(item, 1, logicPosition, actorData->mapRoom);
}

void MonsterBlackMarketMan::Kill() {
  ActorMonster::Kill();
  ProcessActionUtil::CancelAction(this);
  EventSystem::DispatchEvent(EventType::BlackMarketShow, false);
}

void MonsterBlackMarketMan::OnRemoved() {
  ActorMonster::OnRemoved();
  // Must name the same object and method as in Init, or the event would go on calling a removed
  // merchant.
  EventSystem::RemoveEvent(EventType::ShowBlackTitle, {this, &MonsterBlackMarketMan::ShowBlackTitle});
  if (titleRender) titleRender->Destroy();
}
