/*
 * Works out the start and direction of projectiles and hands them to SkillUtil::CastBall. In the
 * charged skills CastOver calls the virtual ExecuteAttack, at once for a player and after
 * ReadyTime plus EventTime for a monster, so subclasses change the volley by overriding
 * ExecuteAttack. The held series shoots from UpdateLogic whenever it is ready and a pulse is due.
 */
#include "skills/direct/launchers.h"

#include "actors/body/battle_util.h"
#include "core/math/lrandom.h"
#include "map/grid/map_grid.h"
#include "skills/skill_util.h"

namespace {
// Shared by the steered throw and the mark of its landing, which must change together.
constexpr LFloat throwShare = 0.4_lf;  // of the stick's length

// The aim, turned to either side by a random angle below half of the spread. It never crosses the vertical.
LVector2 Strayed(LVector2 aim, LFloat spread) {
  int degrees = LRandom::Range(0, (spread / 2).ToInt());
  LFloat c = LMath::Cos(LMath::PI * degrees / 180);
  auto [x, y] = aim.Normalized();
  LFloat square = x * x + y * y;
  // The unit vectors whose dot product with the aim is c have two possible heights, the roots of a
  // quadratic. Aim (1, 0) with 60 degrees gives c = 0.5, root 1.73, height 0.87 up or down and
  // width 0.5.
  LFloat root = LMath::Sqrt(4 * c * c * y * y - 4 * square * (c * c - x * x));
  LFloat side = DrawChance() > 5000 ? root : -root;
  // The clamp keeps a rounding error from putting a negative number under the root.
  LFloat height = LMath::Clamp((2 * c * y + side) / 2 * square, -1, 1), width = LMath::Sqrt(1 - height * height);
  return {aim.x > 0 ? width : -width, height};
}
}  // namespace

void Skill_Cast_Capacity::AutoLockTarget() {
  SkillBaseCapacity::AutoLockTarget();
  if (target) endDirect = actorDirect = target->logicPosition - caster->attackPos();
}

void Skill_Cast_Capacity::CastOver() {
  SkillBaseCapacity::CastOver();
  if (caster->isAI) DelayDo(skillData->ReadyTime + skillData->EventTime, [this] { ExecuteAttack(); });
  else ExecuteAttack();
}

void Skill_Cast_Capacity::ExecuteAttack() {
  bool ballSounds = caster->isAI && skillData->SkillSubType == BallType::ElectricBall;
  // The PlayAudio of this class is empty, so the base version is named outright.
  if (!ballSounds) SkillBase::PlayAudio();
  ShowFlash();
  ShootFan();
}

void Skill_Cast_Capacity::ShootAlong(LVector2 direct) const {
  SkillUtil::CastBall(caster, skillData, caster->attackPos() + direct * 0.1_lf, direct, Charge());
}

void Skill_Cast_Capacity::ShootFan() const {
  for (LVector2 direct : Fan(Aim(), BallCount(), skillData->Angle)) ShootAlong(direct);
}

void Skill_Cast_Capacity_Angle::ExecuteAttack() {
  for (uint32_t i = 0; i < BallCount(); i++) {
    LVector2 direct = Strayed(attackDirect, skillData->Angle);
    ShowCastEffect(Muzzle());
    SkillUtil::CastBall(caster, skillData, Muzzle(), direct, addPower);
  }
}

void Skill_Cast_Random::CastOver() {
  Skill_Cast_Capacity::CastOver();
  // The second volley: for a player the base call has just fired the first, for a monster that one
  // still waits for its delay.
  ExecuteAttack();
}

void Skill_Cast_Random::ExecuteAttack() {
  ShowFlash();
  for (uint32_t i = 0; i < BallCount(); i++) ShootAlong(Turned(Aim(), LRandom::Range(0, 360)));
}

void Skill_Cast_RandomOriginPos::ExecuteAttack() {
  ShowFlash();
  for (uint32_t i = 0, fans = skillData->SkillValue2; i < fans; i++) {
    LVector2 lookout = MapManager::FindPosByRange(caster->logicPosition, Cells(3));
    target = BattleUtil::FindEnemy(caster, caster->logicPosition, ShotRadius());
    if (!target || target->isRemove) return Kill();
    // The search starts from the caster and the balls leave from him, but the direction is that
    // from the lookout: caster (0, 0), lookout (0, 1) and enemy (2, 0) give (2, -1).
    attackDirect = target->logicPosition - lookout;
    ShootFan();
  }
}

void Skill_Cast_Series::StartMagic() {
  isReady = !caster->isAI;
  if (caster->isAI) {
    caster->PlayAnimation(AnimationName::Skill_Attack1_Ready);
    DelayDo(skillData->ReadyTime, [this] { isReady = true; });
  }
  LoadAimEffect();
}

void Skill_Cast_Series::UpdateLogic() {
  SkillBasePress::UpdateLogic();
  if (isReady && IsPulseDue()) Fire();
  MarkLanding();
}

void Skill_Cast_Series::Fire() {
  if (!caster->isAI) return ExecuteAttack();
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  DelayDo(skillData->EventTime, [this] { ExecuteAttack(); });
}

void Skill_Cast_Series::MarkLanding() {
  uint32_t ball = skillData->SkillSubType;
  if (ball == BallType::MarkedLob || ball == BallType::PondLob) aimEffectPos = Muzzle(ShotRadius());
  if (ball == BallType::SteeredLob) aimEffectPos = caster->attackPos() + attackDirect * ShotRadius() * throwShare;
}

void Skill_Cast_Series::ExecuteAttack() {
  SkillBase::PlayAudio();
  LVector2 direct = Strayed(attackDirect, skillData->Angle);
  // Not normalised, so the length of endDirect counts too. The random draw above is spent all the
  // same.
  if (skillData->SkillSubType == BallType::SteeredLob) direct = endDirect * throwShare;
  ShowCastEffect(Muzzle());
  SkillUtil::CastBall(caster, skillData, Muzzle(), direct, 0);
}

void Skill_Cast_Series::UpdateRenderPosition(float interpolation) {
  SkillBasePress::UpdateRenderPosition(interpolation);
  PlaceAimEffect(interpolation);
}
