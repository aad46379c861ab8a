/*
 * Makes the caster himself the weapon, as a rush, a bouncing roll or a shell that bursts. A
 * release leads to ExecuteAttack, which holds the caster and loads the effects. From then on the
 * skill and the caster share one logicPosition, so contacts and blasts happen where he is. Rush
 * and roll hit through ColliderEnter, while roll and shell strike again from Kill.
 */
#include "skills/direct/dashes.h"

#include "core/contacts/ephysics2d.h"
#include "map/grid/map_grid.h"

void Skill_Assault::UpdateLogic() {
  SkillBaseCapacity::UpdateLogic();
  logicPosition = caster->logicPosition;
}

void Skill_Assault::CastOver() {
  SkillBaseCapacity::CastOver();
  if (!caster->isAI) ExecuteAttack();
}

void Skill_Assault::ExecuteAttack() {
  if (isRemove) return;
  if (skillData->SkillSubType > Bursting) return Kill();
  LoadAsset();
  HoldCaster();
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  AddCircle(0.1_lf);
  // Taken before the first Rush, which lengthens its step by it; ColliderEnter reads the same
  // value for its damage.
  addPower = Charge();
  auto end = [this] { DelayDo(0.05_lf, [this] { Kill(); }); };
  ContinueDo(
      0.15_lf, [this](LFloat) { Rush(); }, end);
}

// That of a plain rush stays behind, the others come along.
void Skill_Assault::LoadAsset() {
  if (skillData->SkillSubType == Plain) return ShowAlong(skillData->MainEffect, caster->logicPosition, attackDirect);
  LoadMainEffect(caster->logicPosition);
  lastEulerAngles = logicEulerAngles = AnglesAlong(attackDirect);
  TurnParticles(view, attackDirect);
}

void Skill_Assault::Rush() {
  constexpr LFloat longestStep = 0.195_lf;  // less than a cell: he never jumps a wall
  // With BulletSpeed 1 the plain step is 0.15; a charge of 0.5 would make it 0.225, which is cut
  // to 0.195. A step that UpdatePosition refuses ends the rush early.
  LFloat step = skillData->BulletSpeed * 0.15_lf;
  if (skillData->SkillSubType != Plain) step *= 1 + addPower;
  if (!caster->UpdatePosition(Aim() * LMath::Min(step, longestStep))) Kill();
}

void Skill_Assault::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim) return;
  Strike(victim, Towards(victim->logicPosition, logicPosition), addPower);
  if (skillData->SkillSubType != Bursting) return;
  ShowEffect(logicPosition, skillData->SubEffect);
  HurtAround(logicPosition, DamageRadius(), addPower, caster);
}

void Skill_Roll::StartMagic() {
  SkillBaseCapacity::StartMagic();
  // Counted from the press, so a long charge leaves less time to roll.
  DelayDo(5, [this] { Kill(); });
}

void Skill_Roll::CastOver() {
  SkillBaseCapacity::CastOver();
  if (!caster->isAI) ExecuteAttack();
}

void Skill_Roll::ExecuteAttack() {
  if (isRemove) return;
  isReady = true;
  HoldCaster();
  caster->SetVisible(false, this);
  caster->SetCarried(true, this);
  LoadMainEffect(logicPosition);
  AddCircle(0.04_lf);
  m_collider2DBase->ignoreList.Add(caster);
  PlanPath();
  // SkillValue1 of 0 plans no leg, and Roll reads pathList[0] without asking.
  if (pathList.IsEmpty()) Kill();
}

// From where the button was pressed.
void Skill_Roll::PlanPath() {
  RockPoint leg{skillData->BulletSpeed * (1 + addPower) * 0.035_lf, logicPosition};
  LVector2 direct = attackDirect;
  for (uint32_t i = 0, legs = skillData->SkillValue1; i < legs; i++) {
    EHit2D hit;
    EPhysics2D::RaycastObstacle(leg.point, direct, ShotRadius(), true, hit);
    // Stops 0.05 short of the hit, so the next ray doesn't start in the wall: a hit at x = 1 while
    // rolling right gives a point at 0.95.
    leg.point = hit.hitPos - direct.Normalized() * 0.05_lf;
    pathList.Add(leg);
    direct = Rebound(direct, hit.normal);
    // Lowered after the leg is stored, so the first one keeps its full speed: 0.07, 0.049, 0.0343.
    leg.speed *= 0.7_lf;
  }
}

void Skill_Roll::UpdateLogic() {
  SkillBaseCapacity::UpdateLogic();
  if (isReady && !isRemove) Roll();  // its five seconds may have ended in this frame
}

// A fast rock stops on its point, or it would swing around it for ever. A wall ends a leg early: he may have walked off
// the planned way while he charged, and a gate may have shut since.
void Skill_Roll::Roll() {
  if (LVector2::Distance(pathList[0].point, caster->logicPosition) < 0.04_lf) pathList.RemoveAt(0);
  if (pathList.IsEmpty()) return Kill();
  LVector2 way = pathList[0].point - caster->logicPosition;
  // At a speed of 0.07 he moves 0.14 in a frame, but only 0.1 if the point is that near.
  LVector2 next = caster->logicPosition + way.Normalized() * LMath::Min(2 * pathList[0].speed, way.Magnitude());
  // Where he can't walk, the point is put under his feet: the distance becomes 0, and the next
  // frame drops this leg.
  if (MapManager::CanWalk(next)) caster->logicPosition = next;
  else pathList[0].point = caster->logicPosition;
  logicPosition = caster->logicPosition;
}

void Skill_Roll::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = Struck(touched);
  if (!victim || actorBases.Contains(victim)) return;
  ShowEffect(logicPosition, skillData->HitEffect);
  Hurt(victim, Towards(victim->logicPosition, logicPosition), addPower);
  actorBases.Add(victim);
}

void Skill_Roll::RangeDamage() const {
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius())))
    if (!actorBases.Contains(victim)) Strike(victim, Towards(logicPosition, victim->logicPosition));
}

void Skill_Roll::Kill() {
  // The timer, an empty path and the last leg can all end the roll; the guard keeps it to one
  // blast.
  if (isRemove) return;
  SkillBaseCapacity::Kill();
  RangeDamage();
  ShowEffect(logicPosition, skillData->SubEffect);
}

void Skill_Roll_Explosion::CastOver() {
  // Set before the base call, which for a player runs ExecuteAttack at once. Duration 2, a charge
  // of 0.5, ChargeTime 2 and a capacity of 1 give 3.
  destroyTime = skillData->Duration + Charge() * skillData->ChargeTime * caster->actorData->accessoryCapacity;
  Skill_Cast_Capacity::CastOver();
}

void Skill_Roll_Explosion::ExecuteAttack() {
  if (isRemove) return;
  isReady = true;
  HoldCaster();
  caster->SetVisible(false, this);
  SetPosition(caster->logicPosition);
  LoadMainEffect(logicPosition);
}

void Skill_Roll_Explosion::UpdateLogic() {
  Skill_Cast_Capacity::UpdateLogic();
  if (isReady) logicPosition = caster->logicPosition;
}

void Skill_Roll_Explosion::Kill() {
  if (isRemove) return;
  Skill_Cast_Capacity::Kill();
  StrikeAround(caster->logicPosition, DamageRadius());
  TouchGroundAround(caster->logicPosition, DamageRadius());
  ShowEffect(caster->logicPosition, skillData->SubEffect);
}
