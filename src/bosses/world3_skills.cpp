/*
 * Holds the attacks of the boss with the element and the fuse of his orbs. The whirl plans a path
 * of rebounds and then carries its caster along it; the ambush sets him near his target and
 * strikes after a warning; the fuse does its harm as it ends; the last skill throws a fan of
 * shots. They end through Kill. Three of them ask the boss whether he holds an element, which adds
 * a wind, keeps him immune or turns a blast into healing.
 */
#include "bosses/world3_skills.h"

#include "actors/body/battle_util.h"
#include "bosses/world3_boss.h"
#include "core/contacts/ephysics2d.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "skills/projectiles/cast_base.h"
#include "skills/skill_util.h"

namespace {
constexpr int whirlLegs = 20;
constexpr LFloat whirlSpeed = 0.06_lf, whirlRamp = 1.5_lf;  // the second in seconds
constexpr const char* winds[] = {Tuning::RegentWindOfFire,  Tuning::RegentWindOfWater,
                                 Tuning::RegentWindOfEarth, Tuning::RegentWindOfLightning,
                                 Tuning::RegentWindOfCold,  Tuning::RegentWindOfDark};  // by element
}  // namespace

void Skill_W3Boss_Wind::StartMagic() {
  Pose(AnimationName::RotatingAttackReady, 1, [this] { ExecuteAttack(); });
}

void Skill_W3Boss_Wind::ExecuteAttack() {
  // From now on UpdateLogic reads pathList[0], so the path has to be traced within this same call.
  readyAttack = true;
  LoadMainEffect(logicPosition);
  caster->PlayAnimation(AnimationName::RotatingAttack);
  FindNearEnemy();
  if (target) attackDirect = Towards(caster->logicPosition, target->logicPosition);
  TracePath();
  PlanSpeed();
}

void Skill_W3Boss_Wind::TracePath() {
  LVector2 point = caster->logicPosition, direct = Aim();
  // A point is added for each ray, even if it repeats the last one, so the list starts with 20. A
  // head-on hit at x = 5 makes him turn at 4.95.
  for (int leg = 0; leg < whirlLegs; leg++) {
    EHit2D hit;
    EPhysics2D::RaycastObstacle(point, direct, 10, true, hit);
    // Out of a stone that has risen under him he backs step by step, but never into a wall: behind it he'd be lost.
    if (LVector2 turn = hit.hitPos - direct * 0.05_lf; MapManager::CanWalk(turn)) point = turn;
    direct = Rebound(direct, hit.normal);
    pathList.Add(point);
  }
}

void Skill_W3Boss_Wind::PlanSpeed() {
  auto speedUp = [this](LFloat share) { speed = share * whirlSpeed; };
  auto slowDown = [this](LFloat share) { speed = (1 - share) * whirlSpeed; };
  // With a Duration of 8 he speeds up for 1.5 seconds, keeps full speed for 5 and slows down for
  // 1.5. A Duration under 3 leaves no room for both ramps.
  ContinueDo(whirlRamp, speedUp, [this, slowDown] {
    DelayDo(skillData->Duration - whirlRamp * 2,
            [this, slowDown] { ContinueDo(whirlRamp, slowDown, [this] { Kill(); }); });
  });
}

void Skill_W3Boss_Wind::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  logicPosition = caster->logicPosition;
  // Before the windup ends there is no path yet, and the base update may have ended the skill.
  if (!readyAttack || isRemove) return;
  // At a turn the element's wind goes off; the last point ends the skill without one.
  if (LVector2::Distance(logicPosition, pathList[0]) < 0.04_lf) {
    pathList.RemoveAt(0);
    if (pathList.IsEmpty()) return Kill();
    CastElement();
  }
  // A full step could carry him past the point, to and fro without end.
  LVector2 way = pathList[0] - logicPosition;
  // Full speed is 0.12 in a frame, so with 0.05 left he moves just 0.05.
  caster->logicPosition += way.Normalized() * LMath::Min(speed * 2, way.Magnitude());
  if (IsPulseDue()) HurtAround(caster->logicPosition, DamageRadius());
}

void Skill_W3Boss_Wind::CastElement() const {
  Ptr<World3Boss> boss = As<World3Boss>(caster);
  // Without an element the index below would be -1. A caster of another kind whirls without winds.
  if (!boss || !boss->HoldsElement()) return;
  ShowEffect(caster->logicPosition, skillData->SubEffect);
  SkillUtil::TriggerSkill(caster, ParameterUInt(winds[boss->bossElementId - 1]));
}

void Skill_W3Boss_Attack1::Ambush(const char* readyState, const char* attackState) {
  // He is shown and his immunity set before the search, so with no target he doesn't stay hidden.
  caster->SetVisible(true, caster.get());
  caster->PlayAnimation(readyState);
  if (Ptr<World3Boss> boss = As<World3Boss>(caster)) boss->actorData->isImmune.Set(boss->HoldsElement(), boss.get());
  FindNearEnemy();
  if (!target) return Kill();
  caster->SetPosition(MapManager::GetPos(MapManager::FindGridByRange(target->logicPosition, 2)));
  FaceTowards(target->logicPosition - caster->logicPosition);
  // The warning lasts until the blow: with an EventTime of 0.3, that is 1 second of windup and 0.3
  // more.
  ShowWarning(skillData->SubEffect, caster->logicPosition, 1 + skillData->EventTime);
  DelayDo(1, [this, attackState] {
    caster->PlayAnimation(attackState);
    // The aim is taken again after the windup and then kept, so the target has EventTime left to
    // step out of the cone.
    endDirect = attackDirect = target->logicPosition - caster->logicPosition;
    FaceTowards(attackDirect);
    // Counted from the same moment as the blow's delay, so EventTime has to stay under 1 second
    // for the blow to fall within the skill's life.
    KillAfter(1);
    DelayDo(skillData->EventTime, [this] { ExecuteAttack(); });
  });
}

void Skill_W3Boss_Attack1::ExecuteAttack() {
  ShowBlow();
  // The cone lies along the aim fixed earlier, while each victim is struck along his own line from
  // the caster.
  auto covers = [this](LVector2 way) { return IsInCone(attackDirect, way, skillData->Angle); };
  for (Ptr<ActorBase> victim : Struck(caster->logicPosition, DamageRadius(), covers))
    Strike(victim, victim->logicPosition - caster->logicPosition);
}

void Skill_W3Boss_Bomb::StartMagic() {
  LoadMainEffect(caster->logicPosition);
  // The blast hangs on Kill, so the end of this time sets it off.
  KillAfter(skillData->Duration);
}

// One who is struck down ends his skill before he counts as dead.
void Skill_W3Boss_Bomb::Kill() {
  // DoDamage kills the caster in turn; this test keeps a second Kill from blasting again.
  if (isRemove) return;
  MonsterSkill::Kill();
  if (IsCasterDead()) return;
  DoDamage();
  ShowEffect(caster->logicPosition, "W3Boss_BombEx" + std::to_string(World3BossBomb::element));
}

void Skill_W3Boss_Bomb::DoDamage() {
  LVector2 centre = caster->logicPosition;
  HurtAround(centre, DamageRadius());
  Ptr<World3Boss> boss = As<World3Boss>(caster->master);
  if (boss && LVector2::Distance(boss->logicPosition, centre) < DamageRadius()) {
    // Luring him to an orb pays once his kernel is broken; before that the same blast heals him by
    // the skill's base damage.
    if (boss->HoldsElement()) boss->AddHp(uint32_t(BattleUtil::GetDamage(skillData->BaseDamage, 0)));
    else Hurt(boss, Towards(centre, boss->logicPosition));
  }
  caster->Kill();
}

void Skill_W3Boss_Cast::StartMagic() {
  ShowCasting();
  // Whole-number division makes the count odd: 4 and 5 both give 5 shots, and 0 gives 1.
  uint32_t shots = skillData->SkillValue1 / 2 * 2 + 1;
  for (LVector2 direct : Fan(Aim(), shots, skillData->Angle))
    Release<Cast_Base>(caster->attackPos() + direct * 0.1_lf, direct);
  Kill();
}
