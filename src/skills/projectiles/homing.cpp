/*
 * Steers projectiles by turning their direction before the base class moves them. Follow is the
 * step that varies: the plain kind seeks a new target when it has lost the old one, the bouncing
 * kind does so without its last victim, and the delayed kind ends instead. What happens at a hit
 * or at the end is then added in TargetDamage or Kill.
 */
#include "skills/projectiles/homing.h"

#include "actors/body/battle_util.h"
#include "core/simulation/action_manager.h"

void Cast_Follow_Normal::UpdateLogic() {
  Follow();
  Cast_Base::UpdateLogic();
}

bool Cast_Follow_Normal::HasLostTarget() const {
  // The distance is measured from the projectile, not from the caster, so the range moves along
  // with it.
  return !followTarget || followTarget->actorData->isDead ||
         LVector2::Distance(followTarget->logicPosition, logicPosition) > ShotRadius();
}

void Cast_Follow_Normal::Seek(Ptr<ActorBase> excluded) {
  // A target is kept until it is lost, even if another comes nearer. If none is found, Steer does
  // nothing and the flight goes on straight.
  if (HasLostTarget()) followTarget = BattleUtil::FindEnemy(caster, logicPosition, ShotRadius(), excluded);
  Steer();
}

// With a TrackValue of 5 it turns at once.
void Cast_Follow_Normal::Steer() {
  if (!followTarget) return;
  LVector2 wanted = Towards(logicPosition, followTarget->logicPosition);
  // With a TrackValue of 1 a fifth of the way is mixed in per frame: (1, 0) towards (0, 1) becomes
  // (0.8, 0.2). The result is shorter than 1, which Fly evens out by normalizing.
  direct = LVector2::Lerp(direct.Normalized(), wanted, 0.2_lf * skillData->TrackValue);
  PointView();
}

void Cast_Follow_Bouncy::ColliderEnter(Ptr<Collider2DBase> touched) {
  // The copy starts at the place of the last victim and would strike him again at once without
  // this test.
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner); actor && actor != damageActor) Shoot(touched);
}

void Cast_Follow_Bouncy::TargetDamage(Ptr<ActorBase> struck) {
  // Stored first, since both BouncyBall and the AddHp that the base calls read it.
  actorObject = struck;
  BouncyBall();
  Cast_Base::TargetDamage(struck);
}

void Cast_Follow_Bouncy::BouncyBall() {
  if (level < 2) return;
  Ptr<Cast_Follow_Bouncy> copy = Make<Cast_Follow_Bouncy>(CasterRoom());
  // Both get the lowered number: the first hit at 3 makes a copy with 2, its hit one with 1, and
  // that one stops above, which makes three hits.
  copy->level = --level;
  copy->damageActor = actorObject;
  // Searched around the caster, not around the victim, so the chain stays near the caster. With
  // nobody left the copy flies on without a target.
  Actors next = Prey(caster->logicPosition, ShotRadius());
  next.Remove(caster);
  next.Remove(actorObject);
  if (!next.IsEmpty()) {
    copy->followTarget = next[0];
    direct = next[0]->logicPosition - caster->logicPosition;
  }
  copy->SetData(caster, skillData, actorObject->logicPosition, direct, 0);
}

void Cast_Follow_Bouncy::AddHp() {
  if (actorObject && LVector2::Distance(actorObject->logicPosition, caster->logicPosition) < DamageRadius())
    HealShare(caster, skillData->AddHp);
}

void Cast_Follow_Delay::Follow() {
  if (isEnd) return;
  if (HasLostTarget()) Kill();
  Steer();
}

void Cast_Follow_Delay::ColliderEnter(Ptr<Collider2DBase> touched) {
  isEnd = true;
  if (!IsStoppedBy(touched)) return;
  BreakSceneItem(touched);
  TouchGround(logicPosition);
  Kill();
}

void Cast_Follow_Delay::Kill() {
  // Several ways lead here, and a second call must not schedule a second burst.
  if (isRemove) return;
  endPos = logicPosition;
  ShowEffect(endPos, skillData->HitEffect);
  // On the global timers, because this object is removed right away while the burst is still to
  // come.
  ActionManager::Instance().DelayDo(Milli(skillData->SkillValue2), [this] { Burst(); });
  Cast_Follow_Normal::Kill();
}

void Cast_Follow_Delay::Burst() {
  AddHp();
  ShowSubEffect(endPos);
  for (Ptr<ActorBase> victim : Struck(endPos, DamageRadius())) Hurt(victim, direct, addPower);
}

void Cast_Follow_Split::Kill() {
  Cast_Follow_Normal::Kill();
  // Only the first projectile splits. Pieces have level 1 and would otherwise release more without
  // end.
  if (level) return;
  uint32_t pieces = skillData->SkillValue2;
  for (LVector2 side : EvenRing(pieces)) ReleasePiece<Cast_Follow_Split>(side, 0.1_lf, 0);
}
