/*
 * Moves things around a centre or towards somebody, and lets them strike or heal on touch, on a
 * pulse or on arrival. Each UpdateLogic runs UpdateAction first and then moves logicPosition; the
 * circling ones add NextOnOrbit to their centre. HpBall is driven by the action that its SetData
 * starts.
 */
#include "skills/objects/orbiters.h"

#include "actors/body/battle_util.h"
#include "bosses/world7_boss.h"
#include "core/simulation/action_manager.h"
#include "engine/log.h"
#include "map/grid/map_grid.h"

void Orbiter::Start() {
  speed = skillData->ShotRange;
  LoadAssets(skillData->MainEffect);
  KillAfter(skillData->FlyTime);
}

// Gives the place for the present angle and then turns, so it must be asked just once a frame.
// With BulletSpeed 3 it turns 6 degrees at a time and needs 60 frames for a round.
LVector2 Orbiter::NextOnOrbit() {
  LVector2 place = Turned(direct, angle).Normalized() * speed * MapManager::textSize;
  angle += skillData->BulletSpeed * 2;
  return place;
}

void RotateBall::Start() {
  AddCircle(0.05_lf);
  destoryTime = Now() + skillData->FlyTime * (1 + addPower);
  Orbiter::Start();
}

void RotateBall::UpdateLogic() {
  UpdateAction();
  logicPosition = caster->logicPosition + NextOnOrbit();
}

void RotateBall::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  // A dead or immune actor does not use the ball up; it flies on.
  if (!actor || actor == caster || actor->actorData->isDead || actor->actorData->isImmune) return;
  Strike(actor, Towards(logicPosition, actor->logicPosition));
  DamageTarget();
  Kill();
}

void RotateBall::Kill() {
  Orbiter::Kill();
  ShowSubEffect(logicPosition);
}

void RotateBird::Start() {
  RotateBall::Start();
  // Needs the values that RotateBall::Start has just set. A ShotRange of 2 becomes a radius
  // between 1.85 and 2.15 cells.
  speed = LRandom::Range(speed - 0.15_lf, speed + 0.15_lf);
  destoryTime += LRandom::Range(-0.3_lf, 0.3_lf);
}

void RotateBird::UpdateLogic() {
  UpdateAction();
  if (isRemove) return;
  // A tenth of the way to the goal each frame, so it trails its orbit: with the goal at rest, a
  // gap of 1 shrinks to 0.9, then to 0.81.
  logicPosition = LVector2::Lerp(logicPosition, NextGoal(), 0.1_lf);
  MirrorParticles(view, logicPosition.x > lastPosition.x);
  flyValue += 0.01_lf;
  if (destoryTime < Now()) Kill();
}

LVector2 RotateBird::NextGoal() {
  constexpr uint32_t circling = 1, spiralling = 2;
  bool followsCaster = skillData->SkillValue3 != 0;
  LVector2 centre = (followsCaster ? caster->logicPosition : targetPos) + offset, place = NextOnOrbit();
  if (skillData->SkillSubType == circling) return centre + place;
  if (skillData->SkillSubType != spiralling) return originPos;
  // flyValue grows from 0.1 by 0.01 a frame without a limit, so the spiral gets its full radius
  // after 90 frames. Once the bird is ShotRange or more from the caster, the plain radius applies
  // instead.
  bool isNear = LVector2::Distance(logicPosition, caster->logicPosition) < skillData->ShotRange;  // in world units here
  return centre + (isNear ? place * flyValue : place);
}

void RotateBird::Kill() {
  RotateBall::Kill();
  DamageTarget();
}

void RotateElectric::UpdateLogic() {
  UpdateAction();
  logicPosition = caster->logicPosition + NextOnOrbit();
  if (!IsPulseDue()) return;
  Actors near = Prey(logicPosition, DamageRadius());
  for (uint32_t i = 0, bolts = skillData->SkillValue2; i < bolts && !near.IsEmpty(); i++) {
    Ptr<ActorBase> victim = AnyOf(near);
    ShowBolt(skillData->SubEffect, logicPosition, victim->logicPosition);
    Strike(victim);
    // Taken out so that nobody is struck twice in a pulse. With SkillValue2 at 3 and two victims
    // near, two bolts fly.
    near.Remove(victim);
  }
}

void ToCasterBall::Start() {
  LoadAssets(skillData->CastEffect);
  AddCircle(Cells(0.25_lf));
}

void ToCasterBall::UpdateLogic() {
  UpdateAction();
  logicPosition += direct.Normalized() * 0.02_lf * skillData->BulletSpeed;
}

void ToCasterBall::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  if (!actor || actor->actorData->isDead) return;
  auto type = ActorType(actor->actorData->cfgVo->Type);
  if (type != ActorType::Player && type != ActorType::Boss) return;
  if (type == ActorType::Player) actor->AddHp(skillData->SkillValue2);
  else HealShare(actor, skillData->SkillValue1);
  if (Ptr<World7Boss> boss = As<World7Boss>(actor)) boss->hasEatScrificeBall = true;
  Kill();
}

void HpBall::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 originPos_,
                     const std::string& resName) {
  caster = caster_;
  skillData = skillData_;
  SetPosition(originPos_);
  LoadView(resName, logicPosition);
  // Starts from the ball's present place and aims at the caster's present one, so it follows him
  // as he moves.
  auto glide = [this](LFloat t) { logicPosition = LVector2::Lerp(logicPosition, caster->logicPosition, t); };
  ActionManager::Instance().ContinueDo(0.5_lf, glide, [this] {
    HealShare(caster, skillData->AddHp);
    Kill();
  });
}

void WaterBubble::Start() {
  LFloat seconds = LRandom::Range(0.3_lf, 0.5_lf);
  direct = RandomOffset(0.2_lf);
  auto pop = [this](LFloat t) { logicPosition = LVector2::Lerp(logicPosition, originPos + direct, t); };
  ContinueDo(seconds, pop, [this] { isReady = true; });
}

void WaterBubble::UpdateLogic() {
  UpdateAction();
  if (!isReady) return;
  Ptr<ActorBase> enemy;
  if (findTime < Now()) {
    findTime = Now() + 1;
    enemy = BattleUtil::FindEnemy(caster, caster->logicPosition, ShotRadius());
  }
  // enemy is set only in a frame that searches; in the others the bubble drifts along direct, the
  // way it popped out.
  logicPosition += (enemy ? Towards(logicPosition, enemy->logicPosition) : direct.Normalized()) * 0.01_lf;
}

void Reflect::Start() {
  transCount = int(skillData->SkillValue1);
  speed = skillData->BulletSpeed * 0.035_lf;
  KillAfter(skillData->Duration);
  // Gives currRock its first value before UpdateLogic steers by it. An empty pathList ends the
  // thing at once.
  TakeNextPoint();
}

void Reflect::TakeNextPoint() {
  if (pathList.IsEmpty()) return Kill();
  currRock = pathList[0];
  pathList.RemoveAt(0);
}

void Reflect::UpdateLogic() {
  UpdateAction();
  if (!isRemove && LVector2::Distance(logicPosition, currRock.point) < 0.04_lf) TakeNextPoint();
  logicPosition += Towards(logicPosition, currRock.point) * speed * 2;
}

void Reflect::Kill() {
  SkillSubBase::Kill();
  LogError("explosionEffect 特效未配置");
}
