/*
 * Skills that work around a fixed target point. The pulsing ones become active when isReady is
 * set, at once or after a warning; from then on UpdateLogic calls Move in every frame and DoDamage
 * whenever a pulse is due. What they hold, be it an effect or an actor, is let go in OnRemoved.
 * The explosion and the slam strike just once, straight from ExecuteAttack.
 */
#include "skills/aimed/areas_at_point.h"

#include "actors/body/battle_util.h"
#include "core/simulation/action_manager.h"

void Skill_Appoint_Pulsing::UpdateLogic() {
  Skill_Appoint_Base::UpdateLogic();
  if (!isReady) return;
  // Once the skill is removed it moves nobody any more, but a pulse that is due still strikes.
  if (!isRemove) Move();
  if (IsPulseDue()) DoDamage();
}

void Skill_Appoint_Pulsing::Settle() {
  SetPosition(targetPoint);
  LoadMainEffect(targetPoint);
  isReady = true;
}

void Skill_Appoint_RangeDamage::ExecuteAttack() {
  isReady = true;
  fireRian = CreateEffect(skillData->MainEffect, targetPoint, DamageRadius());
}

void Skill_Appoint_RangeDamage::DoDamage() {
  TouchGroundAround(targetPoint, DamageRadius());
  StrikeAround(targetPoint, DamageRadius());
}

void Skill_Appoint_RangeDamage::OnRemoved() {
  Skill_Appoint_Pulsing::OnRemoved();
  FadeOut(std::exchange(fireRian, nullptr), 1);
}

void Skill_Appoint_Gravity::ExecuteAttack() {
  Settle();
  AddCircle(DamageRadius());
}

void Skill_Appoint_Gravity::DoDamage() {
  for (Ptr<ActorBase> victim : Backwards(Struck(targetPoint, DamageRadius()))) {
    Strike(victim, Towards(targetPoint, victim->logicPosition));
    // Inside the loop, so the caster is healed for each victim: three victims and an AddHp of 5
    // give 15.
    caster->AddHp(skillData->AddHp);
  }
}

void Skill_Appoint_GravityVortex::ExecuteAttack() {
  LFloat warning = Milli(skillData->SkillValue4);
  SetPosition(targetPoint);
  ShowEffect(targetPoint, skillData->MissEffect, warning);
  // The circle is added only after the warning, so nobody is caught by it before.
  DelayDo(warning, [this] {
    Settle();
    AddCircle(DamageRadius());
  });
}

void Skill_Appoint_GravityVortex::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> caught = pull.Enter(caster, touched);
  if (!caught) return;
  caught->SetForbid(true, this);
  // directs and pull.actors belong together by index, so whatever adds to or removes from one must
  // do the same to the other.
  directs.Add(Towards(targetPoint, caught->logicPosition));
}

void Skill_Appoint_GravityVortex::ColliderExit(Ptr<Collider2DBase> touched) {
  int at = pull.actors.IndexOf(As<ActorBase>(touched->owner));
  if (at < 0) return;
  pull.actors[size_t(at)]->SetForbid(false, this);
  pull.actors.RemoveAt(size_t(at));
  directs.RemoveAt(size_t(at));
}

// The more it holds, the faster it turns.
void Skill_Appoint_GravityVortex::Move() {
  for (size_t i = 0; int(i) < pull.actors.Count(); i++) {
    ActorBase& caught = *pull.actors[i];
    if (!Pull::CanMove(caught)) continue;
    LVector2 side = Turned(directs[i].Normalized(), angle).Normalized();
    LFloat distance = LVector2::Distance(caught.logicPosition, targetPoint);
    // Each frame leaves 99 hundredths of the distance, so 2 units become 1.98. The side is the
    // entry direction turned by angle, not the present one.
    caught.UpdatePosition(targetPoint + side * distance * 0.99_lf - caught.logicPosition);
    // Grows once for each actor that is moved: three of them add 24 a frame, and each is turned by
    // a different angle.
    angle += 8;
  }
}

void Skill_Appoint_GravityVortex::OnRemoved() {
  Skill_Appoint_Pulsing::OnRemoved();
  // The list is emptied before anybody is freed, so a ColliderExit that comes meanwhile finds no
  // one and returns.
  for (Ptr<ActorBase> caught : std::exchange(pull.actors, {})) caught->FreeFrom(this);
}

void Skill_Appoint_IcePrison::ExecuteAttack() {
  isReady = true;
  Actors near = BattleUtil::GetEnemys(caster, targetPoint);
  near.RemoveAll([&](Ptr<ActorBase> foe) {
    return foe == caster || foe->actorData->isDead || foe->IsAtPeace() ||
           LVector2::Distance(foe->logicPosition, targetPoint) >= DamageRadius();
  });
  if (near.IsEmpty()) return ShowEffect(targetPoint, skillData->MissEffect);
  Ptr<ActorBase> chosen = AnyOf(near);
  const ActorData& record = *chosen->actorData;
  bool isBoss = record.actorType == ActorType::Boss || record.actorType == ActorType::Boss2;
  bool isImmune = record.immuneAttrs.Contains(skillData->SkillValue2);
  // targetBase stays empty here, so the later pulses find no target and this hit is the only one.
  if (isBoss || isImmune) return Hurt(chosen);
  targetBase = chosen;
  chosen->SetFrozen(true, this);
  ShowEffect(*chosen, skillData->MainEffect, skillData->Duration);
}

void Skill_Appoint_IcePrison::DoDamage() {
  if (!targetBase || targetBase->actorData->isDead) return;
  HealShare(caster, skillData->AddHp);
  Strike(targetBase);
}

void Skill_Appoint_IcePrison::OnRemoved() {
  Skill_Appoint_Pulsing::OnRemoved();
  if (targetBase) targetBase->FreeFrom(this);
}

void Skill_Appoint_ThunderStorm::DoDamage() {
  Actors under = Struck(targetPoint, DamageRadius());
  under.RemoveAll([](Ptr<ActorBase> actor) { return actor->IsAtPeace(); });
  if (under.IsEmpty()) return;
  for (Ptr<ActorBase> victim : Backwards(under)) victim->AddBuff(caster, skillData);
  // Keeps the place, not the actor, so he can walk out from under the bolt.
  LVector2 pos = AnyOf(under)->logicPosition;
  ShowReach(skillData->SubEffect, pos, BoltRadius());
  ActionManager::Instance().DelayDo(Milli(skillData->SkillValue2), [this, pos] { DoDamage(pos); });
}

void Skill_Appoint_ThunderStorm::DoDamage(LVector2 pos) const {
  HealShare(caster, skillData->AddHp);
  // Looks again for who is near when the bolt lands, so it can also strike somebody who came there
  // after the place was chosen.
  for (Ptr<ActorBase> victim : Backwards(Struck(pos, BoltRadius()))) Strike(victim);
}

void Skill_Appoint_Explosion::ExecuteAttack() {
  ShowEffect(targetPoint, skillData->MainEffect);
  DamageTarget();
}

void Skill_Appoint_HitGround::StartMagic() {
  Skill_Appoint_Explosion::StartMagic();
  // Set after the base call, so that this value stands whatever the base sets.
  destroyTime = 0.333_lf;
}

void Skill_Appoint_HitGround::ExecuteAttack() {
  HoldCaster();
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  DamageTarget();
  Node* slam = CreateEffect(skillData->MainEffect, targetPoint, DamageRadius());
  MirrorParticles(slam, attackDirect.x > 0);
  if (slam) slam->DestroyAfter(2);
}
