// What an actor can't do for a while, and how he shows it.
#include "actors/body/accessory_type.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/services/animation_name.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "map/rooms/map_room.h"
#include "net/room.h"
#include "skills/skill_base.h"

bool ActorBase::IsLocalPlayer() const { return actorData->uid == Room::uid; }

// Only the start of a hold breaks off the skill and the walk; letting go just withdraws this
// holder's claim.
void ActorBase::SetDizzy(bool bol, const void* holder) {
  actorData->isDizzy.Set(bol, holder);
  if (!bol) return;
  CancleSkill();
  PlayAnimation(AnimationName::Idle);
  actorData->moveDirect = LVector2::zero;
}

// Freezing stops the animation at speed 0. Letting go leaves the speeds to UpdateSpeed instead of
// setting one here.
void ActorBase::SetFrozen(bool bol, const void* holder) {
  actorData->isFrozen.Set(bol, holder);
  if (!bol) return UpdateSpeed();
  CancleSkill();
  SetAnimationSpeed(0);
  actorData->moveDirect = LVector2::zero;
}

// Unlike dizziness or frost, this leaves a running skill alone and only halts the walk.
void ActorBase::SetStay(bool bol, const void* holder) {
  actorData->isStay.Set(bol, holder);
  if (bol) actorData->moveDirect = LVector2::zero;
}

// A plain flag without holders: one call with false ends it, whoever began it. The target is
// dropped both ways, so it must be chosen anew.
void ActorBase::SetBlind(bool bol) {
  targetObject = nullptr;
  actorData->isBlind = bol;
}

void ActorBase::SetForbid(bool bol, bool setMoveState, const void* holder) {
  actorData->isForbid.Set(bol, holder);
  if (bol) movement->Stop();
}

namespace {
// Asks IsSeen afresh instead of taking a flag, so callers must change the record first. View and
// head bar may each be missing.
void ShowOrHide(const ActorBase& actor) {
  bool isSeen = ViewFactory::IsSeen(actor);
  if (actor.view) actor.view->SetActive(isSeen);
  if (actor.headBar) actor.headBar->node->SetActive(isSeen);
}
}  // namespace

// The sense is turned round: false adds a hold on isHidden, true gives it back.
void ActorBase::SetVisible(bool bol, const void* holder) {
  actorData->isHidden.Set(!bol, holder);
  ShowOrHide(*this);
}

// While another carrier still holds him he stays where he is. Once none does, a place without
// ground is exchanged for the nearest one that has it, or he would be left standing on nothing.
void ActorBase::SetCarried(bool bol, const void* holder) {
  actorData->isCarried.Set(bol, holder);
  if (!actorData->isCarried && !HasGroundAt(logicPosition))
    logicPosition = actorData->mapRoom->NearestGround(logicPosition);
}

// Takes back all that one holder has laid on the actor. Setters such as SetFrozen and SetVisible
// do more than drop the hold, so they are called only where this holder has one. Stay and immunity
// have nothing further to undo and are cleared directly.
void ActorBase::FreeFrom(const void* holder) {
  ActorData& record = *actorData;
  if (record.isForbid.IsHeldBy(holder)) SetForbid(false, holder);
  if (record.isFrozen.IsHeldBy(holder)) SetFrozen(false, holder);
  if (record.isDizzy.IsHeldBy(holder)) SetDizzy(false, holder);
  if (record.isHidden.IsHeldBy(holder)) SetVisible(true, holder);
  if (record.isCarried.IsHeldBy(holder)) SetCarried(false, holder);
  record.isStay.Set(false, holder);
  record.isImmune.Set(false, holder);
}

// The local player still sees himself at half strength; for others the colour is fully
// transparent.
void ActorBase::Hidding() {
  actorData->isHiding = true;
  SetColor(1, 1, 1, IsLocalPlayer() ? 0.5f : 0);
  ShowOrHide(*this);
}

void ActorBase::EndHidding() {
  if (headBar) headBar->SetBarVisible(true);
  // Must be cleared before ShowOwnColor, which returns at once while he hides and would leave him
  // transparent.
  actorData->isHiding = false;
  ShowOwnColor();
  ShowOrHide(*this);
}

void ActorBase::ShowOwnColor() {
  // Without this, a change of colour during hiding would paint him at full strength and give him
  // away.
  if (actorData->isHiding) return;
  HasBuffType(BuffType::Cold) ? SetColor(0.03f, 0.62f, 0.94f, 1) : SetColor(1, 1, 1, 1);
}

// With no skill at hand nothing happens, and the joystick event isn't sent either.
void ActorBase::CancleSkill() {
  if (!skillBase) return;
  skillBase->Kill();
  if (IsLocalPlayer()) EventSystem::DispatchEvent(EventType::EndAttackJoystick);
}

// Goes further than CancleSkill: his other skills that count as upon the caster end too, while the
// rest of his skills run on. Skills born of these ends aren't visited in this pass.
void ActorBase::StopActing() {
  CancleSkill();
  auto objects = GameData::baseObjects;  // their ends bring new ones
  for (Ptr<BaseObject> object : objects)
    if (Ptr<SkillBase> skill = As<SkillBase>(object); skill && skill->caster == this && skill->IsUponCaster())
      skill->Kill();
}

void ActorBase::PlayAnimation(const std::string& name) {
  if (animationManager) animationManager->Play(name);
}

void ActorBase::SetAnimationSpeed(float value) {
  if (animationManager) animationManager->SetSpeed(value);
}

// Sets the maximum as well, so a new shield starts full and an old remainder is lost.
void ActorBase::SetShield(uint32_t shield) {
  actorData->currShield = actorData->maxShield = shield;
  UpdateShield();
}

// The boss bar takes a share: 30 of 120 gives 0.25. A maximum of 0 gives 0, which avoids dividing
// by it.
void ActorBase::UpdateShield() {
  uint32_t curr = actorData->currShield, max = actorData->maxShield;
  if (actorData->actorType == ActorType::Boss)
    EventSystem::DispatchEvent(EventType::UpdateBossShield, max ? float(curr) / float(max) : 0.f);
  if (headBar) headBar->UpdateShield(curr, max);
}

void ActorBase::UpdateHpBar() {
  if (headBar) headBar->UpdateHp(actorData->currHp, actorData->maxHp);
}

// Whether a head bar shows health depends on what the local player wears, not on this actor.
// Bosses report through events instead: Boss2 has its own, Boss and MiniBoss share the other.
void ActorBase::UpdateHp() {
  UpdateHpBar();
  auto type = ActorType(actorData->cfgVo->Type);
  bool isBoss = type == ActorType::Boss || type == ActorType::Boss2 || type == ActorType::MiniBoss;
  if (headBar && ClientData::actorData && !isBoss) {
    Ptr<const AccessoryVo> worn;
    headBar->showHp = ClientData::actorData->GetAccessoryByGroup(AccessoryGroup::ReadsHealth, worn);
    headBar->SetBarVisible(true);
  }
  if (isBoss)
    EventSystem::DispatchEvent(type == ActorType::Boss2 ? EventType::UpdateBoss2Hp : EventType::UpdateBossHp,
                               BossHealth{actorData->currHp, actorData->maxHp});
}

void ActorBase::UpdateLevel() {
  if (headBar) headBar->UpdateLevel(actorData->level, actorData->exp);
}
