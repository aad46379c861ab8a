// Healing, the last step of damage, death, falls and revival.
#include "actors/body/accessory_walk.h"
#include "actors/body/actor_data.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "actors/hits/damage_math.h"
#include "actors/run/drop_util.h"
#include "core/contacts/collider2d.h"
#include "core/math/lmath.h"
#include "core/services/animation_name.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "skills/skill_views.h"

namespace {
bool IsNear(const ActorBase& a, const ActorBase& b, LFloat range) {
  return LVector2::Distance(a.logicPosition, b.logicPosition) < range;
}

// Of several the one that costs him least, in thousandths of his health.
Ptr<const AccessoryVo> SpareRope(const ActorData& record) {
  Ptr<const AccessoryVo> best;
  for (Ptr<const AccessoryVo> worn : record.accessorys)
    if (worn->Group == AccessoryGroup::SpareRope && (!best || ToUInt(worn->Parameter1) < ToUInt(best->Parameter1)))
      best = worn;
  return best;
}
}  // namespace

// The dead, the unhurt and an amount of 0 leave at once, without an effect. One who falls with a
// rope counts as dead too.
void ActorBase::AddHp(uint32_t value) {
  ActorData& record = *actorData;
  if (value == 0 || record.isDead || record.currHp >= record.maxHp) return;
  bool isInArena = MapManager::sceneType == SceneType::MultBattle;
  // In the arena a healing effect would give away to the others where a hidden player is.
  bool isSecret = isInArena && !IsLocalPlayer() && HasBuffType(BuffType::HidingBuff);
  if (!isRemove && !isSecret) BattleFeedback::Effect(*this, "ItemFX_HealSmall");
  Ptr<const AccessoryVo> worn;
  if (record.GetAccessoryByGroup(AccessoryGroup::LessHealing, worn))
    value = Scaled(value, 1 - Milli(ToUInt(worn->Parameter2)));
  // The cuts multiply: 200 with an accessory cut of 250 and an arena cut of 500 becomes 150 and
  // then 75.
  if (isInArena) value = Scaled(value, 1 - Milli(ParameterUInt(Tuning::ArenaHealCut)));
  record.AddHp(value);
  if (headBar && !record.isHidden) headBar->AddHp(int(value));
  UpdateHp();
}

// The last step of a hit, with the amount already settled by Hit. The order matters: the caster
// drinks and the number is shown first, then it is decided between death, which ends in KillActor,
// and a loss of health, which wakes his accessories.
void ActorBase::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  ActorData& record = *actorData;
  if (record.isDead || record.isImmune) return;
  if (Happens(3000)) BattleFeedback::SoundInSight(logicPosition, record.cfgVo->GetHitAudio);
  if (caster)
    if (Ptr<BuffData> thirst = caster->GetBuffByType(BuffType::AttackVampire))
      caster->AddHp(Scaled(damageValue, Milli(thirst->buffVo->ParamValue1)));
  ShowDamage(damageValue);

  bool isBeginnersBlow =
      !GameData::isMultPlayer && GameData::isProtectedNewUser && MapManager::currLevel == 1 && As<ActorPlayer>(caster);
  // Doubled after the drinking and the showing, which both use the plain amount.
  if (isBeginnersBlow) damageValue = Scaled(damageValue, 2);
  // A blow of exactly his health kills too: 50 against 50 doesn't reach AnswerHit.
  if (damageValue >= record.currHp) return KillActor(caster);
  if (caster && damageValue != 0) AnswerHit(caster, damageValue);
  record.ReduceHp(damageValue);
  UpdateHp();
  ShowDamageEffect();
}

void ActorBase::ShowDamage(uint32_t damage) {
  if (!headBar || !ViewFactory::IsSeen(*this)) return;
  if (damage != 0) BattleFeedback::Flinch(*this);
  headBar->node->SetActive(true);
  headBar->ReduceHp(-int(damage), hurtingWordType);
  headBar->SetBarVisible(ViewFactory::BearsHealthBar(*this));
}

void ActorBase::SayImmune() {
  hurtingWordType = HurtingWordType::Immune;
  if (!headBar || !ViewFactory::IsSeen(*this)) return;
  headBar->node->SetActive(true);
  headBar->ReduceHp(0, hurtingWordType);
}

// What his accessories do when he is struck and lives.
void ActorBase::AnswerHit(Ptr<ActorBase> caster, uint32_t damage) {
  ForAccessorys(*this, [&](const AccessoryVo& worn) {
    auto showEffect = [&] { BattleFeedback::Effect(logicPosition, worn.FxRes, 1); };
    bool isByFriend = BattleUtil::IsFriend(this, caster);
    switch (worn.Type) {
      case AccessroyType::BeHitAddAllEnergy:
        if (!Happens(ToInt(worn.Parameter1))) break;
        AddMp(actorData->maxMp);
        showEffect();
        break;
      case AccessroyType::BeHitAddCold:
        AddBuffAround(worn);
        break;
      case AccessroyType::BeHitByFriendAddBuffToSelf:
        if (isByFriend) AddBuff(this, ToUInt(worn.Parameter1), plainBuffFigure);
        break;
      case AccessroyType::BeHitByFriendAddHP:
        // Heals by a share of the damage, not of his health: 40 with a second parameter of 500
        // gives 20.
        if (isByFriend && Happens(ToInt(worn.Parameter1))) AddHp(Scaled(damage, Milli(ToUInt(worn.Parameter2))));
        break;
      case AccessroyType::ImmobilizeAroudEnemy:
        // The chance stands in the third parameter because AddBuffAround reads the first two as
        // reach and buff.
        if (Happens(ToInt(worn.Parameter3))) AddBuffAround(worn);
        break;
      case AccessroyType::BeHitAddSomeEnergy:
        if (!Happens(ToInt(worn.Parameter1))) break;
        AddMp(Scaled(actorData->maxMp, Milli(ToUInt(worn.Parameter2))));
        showEffect();
        break;
    }
  });
}

void ActorBase::AddBuffAround(const AccessoryVo& worn) {
  LFloat reach = MilliCells(ToUInt(worn.Parameter1));
  uint32_t buff = ToUInt(worn.Parameter2);
  ShowReach(worn.FxRes, logicPosition, reach, 1);
  // Friends, those at peace and whoever stands at the reach exactly are left out.
  for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(actorData->mapRoom, logicPosition))
    if (!BattleUtil::IsFriend(actor, this) && !actor->IsAtPeace() && IsNear(*actor, *this, reach))
      actor->AddBuff(this, buff, plainBuffFigure);
}

void ActorBase::ShowDamageEffect() {
  // One flash at a time: a second blow within the 0.3 seconds starts no new timer. Nor does a
  // hidden one flash, since full colour would show him.
  if (showdamage || actorData->isHiding) return;
  showdamage = true;
  SetColor(1, 0, 0, 1);
  DelayDo(0.3_lf, [this] {
    showdamage = false;
    ShowOwnColor();
  });
}

// Also the end for DelayDie, which passes no caster; then nothing is counted and nobody is
// rewarded. Otherwise the killer gets his reward before the health is set to 0 and Die runs.
void ActorBase::KillActor(Ptr<ActorBase> caster) {
  if (!actorData->isCallActor && caster && caster == ClientData::actorPlayer)
    GuardRule("count of kills", [&] { ClientDataUtil::KillMonster(actorData->cfgVo->Id); });
  if (caster && !BattleUtil::IsFriend(this, caster)) RewardKiller(caster);
  actorData->currHp = 0;
  UpdateHp();
  deadTarget = caster;
  DamageDie();
}

void ActorBase::RewardKiller(Ptr<ActorBase> caster) {
  ForAccessorys(*caster, [&](const AccessoryVo& worn) {
    switch (worn.Type) {
      case AccessroyType::KillTargetAddBlood:
        caster->AddHp(Scaled(caster->actorData->maxHp, Milli(ToUInt(worn.Parameter1))));
        break;
      case AccessroyType::KillTargetAddSpeed:
        caster->AddBuff(caster, ToUInt(worn.Parameter1), 0u);
        break;
      case AccessroyType::KillTargetAddWater: {
        LFloat radius = MilliCells(ToUInt(worn.Parameter1));
        uint32_t buff = ToUInt(worn.Parameter2);
        BattleFeedback::Effect(logicPosition, worn.FxRes);
        // The radius is measured from the one who dies, not from the killer.
        for (Ptr<ActorBase> actor : BattleUtil::GetAllUnits(caster->actorData->mapRoom, caster->logicPosition))
          if (!actor->actorData->isDead && !BattleUtil::IsFriend(actor, caster) && IsNear(*actor, *this, radius))
            actor->AddBuff(nullptr, buff, plainBuffFigure);
        break;
      }
      case AccessroyType::KillMonsterDrop:
        if (!actorData->isCallActor)
          DropUtil::RandomDrop(ToUInt(worn.Parameter1), logicPosition, false, actorData->mapRoom);
        break;
    }
  });
}

void ActorBase::DamageDie() {
  Die();
  BattleFeedback::SoundInSight(logicPosition, actorData->cfgVo->DieAudio);
}

// Sets the health to 0 itself because DropDie comes here without KillActor. The collider goes off
// with him, so StandUpSafely has to switch it on again.
void ActorBase::Die() {
  StopActing();
  movement->Stop();
  actorData->currHp = 0;
  actorData->isDead = true;
  m_collider2DBase->enable = false;
  SetAnimationSpeed(1);
  PlayAnimation(AnimationName::Death);
  RemoveAllBuff(RemoveBuffType::Die);
  RemoveAllBuff(RemoveBuffType::DieAndPass);
}

// He sinks and fades for a second. Most die of it; a spare rope brings him back for a price in health.
void ActorBase::DropDie(LVector2 direct) {
  StopActing();
  BattleFeedback::SoundInSight(logicPosition, actorData->cfgVo->FallAudio);
  LVector2 dropPos = logicPosition + direct.Normalized() * 0.1_lf;
  auto fall = [this, dropPos](LFloat share) {
    // At a share of 0.5 he is half as large and half transparent.
    logicScale = 1 - share;
    logicPosition = LVector2::Lerp(logicPosition, dropPos, share);
    SetColor(1, 1, 1, (1 - share).ToFloat());
  };
  Ptr<const AccessoryVo> rope = SpareRope(*actorData);
  // Without a rope he is dead from the first moment and the fall is only seen; with one, the end
  // of the fall decides.
  if (!rope) {
    Die();
    return ContinueDo(1, fall, {});
  }
  actorData->moveState = false;
  actorData->isDead = actorData->isFalling = true;  // nobody strikes a falling one
  actorData->moveDirect = LVector2::zero;
  ContinueDo(1, fall, [this, rope] { RescueFromFall(*rope); });
}

void ActorBase::RescueFromFall(const AccessoryVo& rope) {
  // Has to come first: ReduceHp and its last step turn back from a dead one, and the price would
  // not be paid.
  actorData->isDead = actorData->isFalling = false;
  // A rope of 200 costs 100 of 500 health, and kills one who has no more than that. The price goes
  // through Hit, so his own accessories can still lower it.
  ReduceHp(nullptr, Scaled(actorData->maxHp, Milli(ToUInt(rope.Parameter1))), 0u, "", "");
  if (actorData->isDead) return;
  StopAllAction();
  BattleFeedback::Effect(logicPosition, rope.FxRes);
  StandUpSafely();
}

// Undoes what Die and DropDie left behind: the moved place, the size, the faded colour and the
// collider.
void ActorBase::StandUpSafely() {
  showdamage = false;  // its timer was stopped with the others
  SetPosition(MapManager::GetPos(MapManager::GetGrid(diePos)));
  logicScale = 1;
  SetColor(1, 1, 1, 1);
  m_collider2DBase->enable = true;
  PlayAnimation(AnimationName::Idle);
}

void ActorBase::Revive() {
  // Stops what is still pending first, so that a DelayDie begun earlier doesn't kill him after the
  // revival.
  StopAllAction();
  deadTarget = nullptr;
  actorData->isDead = actorData->isFalling = false;
  actorData->currHp = actorData->maxHp;
  UpdateHp();
  actorData->reviveCount++;
  actorData->reviveTime = Now();
  StandUpSafely();
}

void ActorBase::DelayDie(LFloat durationTime) {
  DelayDo(durationTime, [this] {
    // He may have died of something else in the meantime, and then mustn't die twice.
    if (!actorData->isDead) KillActor(nullptr);
  });
}

void ActorBase::OnRemoved() {
  RemoveAllBuff(RemoveBuffType::DieAndPass);
  for (Ptr<BuffData> buff : actorData->buffValues) buff->RemoveDisplay();
  if (master) master->pets.Remove(this);
  // The room lists its units by camp, so he is found only if campType is still the one under which
  // he was entered.
  if (actorData->mapRoom) actorData->mapRoom->allUnits[actorData->campType].Remove(this);
  if (headBar) headBar->node->Destroy();
}
