/*
 * Runs the monsters whose state decides whether they can be hurt or may act. Most of them put a
 * gate before the common Decide: an egg or a fallen yeti skips its turn, while the turret rises or
 * sinks with its target. Immunity is set with the monster itself as holder, so the same monster
 * has to release it. The timed changes run through DelayDo and check isDead again when they fire,
 * because the monster may have died in the meantime.
 */
#include "monsters/kinds/changelings.h"

#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"

void MonsterBattery::Init() { SetRise(false); }

void MonsterBattery::SetRise(bool bol) {
  isRise = bol;
  SetImmune(!bol);
  PlayAnimation(bol ? AnimationName::Rise : AnimationName::Hide);
}

void MonsterBattery::Decide() {
  if (RunsScared()) return;
  // Acts only on a change, so the animation isn't started anew every frame.
  if (bool hasTarget = FindTarget(); hasTarget != isRise) SetRise(hasTarget);
  // A turret can't follow its target, so out of reach it does nothing.
  if (isRise) Hunt({.outOfReach = nullptr});
}

void MonsterShadowDemon::Decide() {
  bool isSeen = actorData->mapRoom->IsWatched() && !actorData->isHidden.IsHeldBy(this);
  // It hides only while its room is watched and it isn't already hidden by its own hand.
  if (isSeen && MapManager::CanPath(logicPosition) && IsDue(hideTime, 10)) Hide();
  if (targetObject && actorData->isHidden.IsHeldBy(this) && IsDue(wayTime, 3)) SeekWay();
  MonsterCommon::Decide();
}

// Nobody can hurt it before it strikes, so it leaves whoever is out of its reach for somebody else.
void MonsterShadowDemon::SeekWay() {
  LVector2 goal = MapManager::GetGrid(targetObject->logicPosition);
  // With a path to the target, or with nobody else in sight, the target stays.
  if (MapManager::FindPath(MapManager::GetGrid(logicPosition), goal)) return;
  LFloat sight = MilliCells(actorData->cfgVo->FindRange);
  if (Ptr<ActorBase> other = BattleUtil::FindEnemy(this, logicPosition, sight, targetObject)) targetObject = other;
}

void MonsterShadowDemon::Hide() {
  PlayAnimation(AnimationName::Disappear);
  SetVisible(false, this);
  actorData->isImmune.Set(true, this);
  BattleFeedback::Effect(logicPosition, "Dark_Disappear");
}

void MonsterShadowDemon::Attack() {
  // Lets go of what Hide has set under the same holder, before the blow falls.
  FreeFrom(this);
  MonsterCommon::Attack();
}

void MonsterLittleStud::Init() {
  isEgg = true;
  PlayAnimation(AnimationName::EggsIdle);
  DelayDo(Milli(ToUInt(actorData->cfgVo->ParameterValue)), [this] {
    if (actorData->isDead) return;
    PlayAnimation(AnimationName::EggsBroken);
    // It stays an egg while the shell breaks: with a ParameterValue of 2000 its first turn comes
    // 2.35 seconds after Init.
    DelayDo(0.35_lf, [this] { isEgg = false; });
  });
}

void MonsterLittleStud::Decide() {
  if (!isEgg) MonsterCommon::Decide();
}

void MonsterBigYeti::Decide() {
  if (!isReviving) MonsterCommon::Decide();
}

void MonsterBigYeti::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  if (actorData->isImmune || actorData->isDead) return;
  // With 500 health left, a blow of 500 makes it collapse instead of die. The next deadly one
  // finds reviveCount at 0 and goes the usual way.
  if (damageValue >= actorData->currHp && reviveCount > 0) return Collapse();
  MonsterCommon::ReduceHpValue(caster, damageValue);
}

void MonsterBigYeti::Collapse() {
  isReviving = true;
  // Health is 0, but isDead stays unset; until Relife, immunity turns further blows away.
  actorData->currHp = 0;
  reviveCount--;
  movement->Stop();
  UpdateHp();
  CancleSkill();
  actorData->isImmune.Set(true, this);
  RemoveAllBuff(RemoveBuffType::Die);
  RemoveAllBuff(RemoveBuffType::DieAndPass);
  PlayAnimation(AnimationName::Broken);
  DelayDo(3, [this] { Relife(); });
}

void MonsterBigYeti::Relife() {
  if (actorData->isDead) return;  // sacrificed while it lay there
  // It can be hurt again from here on, a second before it takes its next turn; hence the second
  // look at isDead below.
  actorData->isImmune.Set(false, this);
  actorData->currHp = actorData->maxHp;
  PlayAnimation(AnimationName::Revive);
  DelayDo(1, [this] {
    if (actorData->isDead) return;
    AddBuff(this, actorData->cfgVo->ParameterValue);
    UpdateHp();
    isReviving = false;
  });
}

void MonsterMadYeti::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  MonsterCommon::ReduceHpValue(caster, damageValue);
  cumulationDamage += damageValue;
  // Needs more than a quarter: of 1000, a sum of 250 is not enough and 251 is. The sum then starts
  // from 0, so one blow of 600 brings one rage, not two.
  if (LFloat(cumulationDamage) / LFloat(actorData->maxHp) <= 0.25_lf) return;
  cumulationDamage = 0;
  actorData->isAnger = true;
}
