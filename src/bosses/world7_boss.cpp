/*
 * Drives a boss who teleports at intervals and otherwise attacks or backs away. Decide goes by
 * rank: the teleport first, then the skill for a near enemy, then one from the pool of FindSkill.
 * AttackOrRetreat serves both kinds of skill, and steps back when the target is out of reach.
 */
#include "bosses/world7_boss.h"

#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "skills/skill_math.h"

namespace {
constexpr LFloat teleportPeriod = 6;  // seconds
}  // namespace

void World7Boss::Decide() {
  if (!startAI) return;
  if (!FindTarget()) return Idle();
  if (IsDue(transTime, teleportPeriod)) return Teleport();
  if (SelectSkill(0) && NearEnemey()) AttackOrRetreat();
  if (skillBase) return;  // a stroll would carry him out of his blow's mark
  FindSkill() ? AttackOrRetreat() : Idle();
}

void World7Boss::Teleport() {
  Ptr<MapRoom> room = actorData->mapRoom;
  PlayAnimation(AnimationName::Disappear);
  BattleUtil::MoveTeleport2(this, logicPosition, MapManager::GetPos(room->RandPos()), room);
  // A skill may have begun in the meantime, and its animation must not be replaced.
  After(0.35_lf, [this] {
    if (!skillBase) PlayAnimation(AnimationName::Rise);
  });
}

bool World7Boss::NearEnemey() {
  for (Ptr<ActorBase> enemy : BattleUtil::GetEnemys(this))
    if (LVector2::Distance(enemy->logicPosition, logicPosition) < MilliCells(actorData->cfgVo->FindRange)) return true;
  return false;
}

void World7Boss::AttackOrRetreat() {
  if (!IsInReach()) return MoveAway();
  MayAttack() ? Attack() : Idle();
}

bool World7Boss::IsRaging() const {
  return actorData->currHp < Milli(ParameterUInt(Tuning::CinderRageHealth)) * actorData->maxHp;
}

bool World7Boss::FindSkill() {
  if (Now() < attackInterval) return false;
  List<Ptr<SkillData>> pool = ReadySkills();
  // Skill 0 is left to the branch for near enemies in Decide, and skill 1 joins the pool only
  // while he rages.
  pool.Remove(actorData->skills[0]);
  if (!IsRaging()) pool.Remove(actorData->skills[1]);
  return ChooseAnyOf(pool);
}

void World7Boss::DamageDie() {
  ActorBoss::DamageDie();
  DeathBlast();
  // The list is emptied before the loop, so a stone's Kill cannot change what is being walked
  // through.
  for (Ptr<BaseObject> stone : Backwards(std::exchange(w7BossStones, {}))) stone->Kill();
}
