/*
 * Turns casts into blasts, mines, leaps, pulsing areas, rushes and seekers, with counts, radii and
 * times taken from skillData. Most of the skills do their work in ExecuteAttack, by releasing an
 * object or striking a circle. Areas that act later only mark themselves there with isReady, and
 * strike at targetPoint afterwards. Rushes form a chain instead: a contact strikes the victim and
 * starts the next rush, until the count or the victims run out.
 */
#include "skills/reserve.h"

#include "actors/body/battle_util.h"
#include "core/contacts/ephysics2d.h"
#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"
#include "skills/bombs/bombs.h"
#include "skills/bombs/thrown.h"
#include "skills/objects/areas.h"
#include "skills/objects/mines.h"
#include "skills/objects/orbiters.h"
#include "skills/projectiles/homing.h"

void Skill_Appoint_Jump_CrossBomb::ExecuteAttack() {
  Release<JumpCrossBomb>(caster->logicPosition, attackDirect)->Shoot(targetPoint, skillData->FlyTime);
}

void Skill_Appoint_Mine::ExecuteAttack() {
  constexpr uint32_t soakingSkill = 104211;
  // For this one Id the victims get the buff SkillValue3 before any mine is laid.
  if (skillData->Id == soakingSkill)
    for (Ptr<ActorBase> victim : BattleUtil::DamageList(caster, skillData))
      victim->AddBuff(caster, skillData->SkillValue3, plainBuffFigure);
  uint32_t mines = skillData->SkillValue1;
  // A single mine lies on the point itself and skips MakeRoom, so the limit SkillValue2 does not
  // touch it.
  if (mines == 1) return void(Release<Mine>(targetPoint));
  for (LVector2 side : Spokes(endDirect.Normalized(), mines, skillData->Angle)) {
    // One call ends at most one mine, so it is made for each new mine and not once for the whole
    // ring.
    MakeRoom();
    Release<Mine>(targetPoint + side * DamageRadius());
  }
}

void Skill_Appoint_Mine::MakeRoom() const {
  List<Ptr<Mine>> his = Mine::allMineList;
  his.RemoveAll([&](Ptr<Mine> mine) { return mine->caster != caster; });
  uint32_t most = skillData->SkillValue2;
  // With a limit of 3 and three mines lying, the first of them goes; with two, none does. The test
  // for an empty list guards his[0] when the limit is 0.
  if (!his.IsEmpty() && uint32_t(his.Count()) >= most) his[0]->Kill();
}

void Skill_Appoint_Move::StartMagic() {
  Skill_Appoint_Base::StartMagic();
  // Until an update has found a point, lastPos is where he stands, so that a leap never leads to
  // an unset place.
  lastPos = caster->logicPosition;
}

void Skill_Appoint_Move::UpdateLogic() {
  Skill_Appoint_Base::UpdateLogic();
  // Once the attack has begun the aim must stay as it is, because the delayed leap reads lastPos
  // only when it happens.
  if (isFinish) return;
  LFloat reach = skillData->ShotRange;
  // The full range is tried first, then 0.01 less each time: 3, 2.99, 2.98 and so on. If no point
  // is walkable, the last one tried is kept.
  do {
    aimEffectPos = lastPos = AimedPoint(reach);
    reach -= 0.01_lf;
  } while (!MapManager::CanPath(lastPos) && reach > 0);
}

void Skill_Appoint_Move::ExecuteAttack() {
  isFinish = true;
  Release<Bomb>(caster->logicPosition);
  ShowCastEffect(caster->logicPosition);
  // He is held at his old place for 0.2 seconds, beside the bomb, and must be freed again in the
  // delayed step.
  HoldCaster();
  ActionManager::Instance().DelayDo(0.2_lf, [this] {
    FreeCaster();
    caster->SetPosition(lastPos);
    ShowEffect(lastPos, skillData->HitEffect);
  });
}

void Skill_Appoint_Petrified::ExecuteAttack() {
  isReady = true;
  ShowEffect(targetPoint, skillData->MainEffect);
}

void Skill_Appoint_Petrified::Kill() {
  Skill_Appoint_Base::Kill();
  // Clearing the flag while reading it also keeps a second Kill from striking and healing again.
  if (!std::exchange(isReady, false)) return;  // it never got its point
  uint32_t stones = 0;
  for (Ptr<ActorBase> victim : Backwards(Struck(targetPoint, DamageRadius()))) {
    Strike(victim, Towards(targetPoint, victim->logicPosition));
    // Looked up after the strike, so that stone which this strike itself brings is counted too.
    stones += victim->HasBuffType(BuffType::Petrified);
  }
  // Three victims of stone and an AddHp of 20 make a share of 60.
  HealShare(caster, stones * skillData->AddHp);
  ShowEffect(targetPoint, skillData->SubEffect);
}

void Skill_Appoint_PhaseBall::ExecuteAttack() {
  isReady = true;
  ShowEffect(targetPoint, skillData->MainEffect, skillData->Duration);
}

void Skill_Appoint_PhaseBall::DoDamage() {
  ShowEffect(targetPoint, skillData->SubEffect);
  StrikeAround(targetPoint, DamageRadius());
  TouchGroundAround(targetPoint, DamageRadius());
}

void Skill_Appoint_PhaseBall::Kill() {
  Skill_Appoint_Pulsing::Kill();
  // Without an attack there is no chosen point, and so no ball.
  if (isReady) Make<HpBall>(CasterRoom())->SetData(caster, skillData, targetPoint, skillData->CastEffect);
}

void Skill_Appoint_Sleep::ExecuteAttack() {
  ShowEffect(targetPoint, skillData->MainEffect);
  ActionManager::Instance().DelayDo(Milli(skillData->SkillValue2), [this] { Lull(); });
}

void Skill_Appoint_Sleep::Lull() {
  // Set here and not in ExecuteAttack, because the sleepers are known only after the delay.
  isReady = true;
  ShowEffect(targetPoint, skillData->SubEffect);
  for (Ptr<ActorBase> actor : Backwards(Struck(targetPoint, DamageRadius()))) {
    ShowEffect(actor->logicPosition, skillData->HitEffect);
    // Everyone struck gets the buffs, but only friends are remembered for the healing.
    if (BattleUtil::IsFriend(caster, actor)) actors.Add(actor);
    actor->AddBuff(caster, skillData);
  }
}

void Skill_Appoint_Sleep::DoDamage() {
  // The list is fixed by Lull, so a friend who wakes stays in it but gets nothing. The heal is in
  // thousandths of the caster's maximum: 2000 HP and an AddHp of 50 give 100.
  for (Ptr<ActorBase> sleeper : actors)
    if (sleeper->HasBuffType(BuffType::Sleep)) sleeper->AddHp(caster->actorData->maxHp * skillData->AddHp / 1000);
}

template <class Input>
void SkillRushes<Input>::BeginRushes(LFloat power) {
  if (this->isRemove) return;
  rushPower = power;
  count = int(this->skillData->SkillValue1);
  this->LoadMainEffect(this->caster->logicPosition);
  TurnParticles(this->view, this->attackDirect);
  this->HoldCaster();
  // This small circle brings the contacts that ColliderEnter and ColliderWall answer; UpdateLogic
  // keeps it on the caster.
  this->AddCircle(Milli(80));
  Rush();
}

template <class Input>
void SkillRushes<Input>::Rush() {
  // The count is tested before it falls, so a SkillValue1 of 3 allows three rushes and the fourth
  // call ends the skill.
  if (count-- < 1) return this->Kill();
  Ptr<ActorBase> rusher = this->caster;
  auto others = this->Victims(rusher->logicPosition, this->ShotRadius());
  // The one just struck does not count as a new victim. The first rush has no damageTarget yet and
  // starts even with nobody near.
  others.Remove(damageTarget);
  if (others.IsEmpty() && damageTarget) return;  // the rush under way is the last
  rusher->PlayAnimation(AnimationName::Skill_Attack1);
  this->FaceTowards(this->attackDirect);
  EHit2D hit;
  EPhysics2D::RaycastObstacle(rusher->logicPosition, this->attackDirect, this->ShotRadius(), true, hit);
  // Three times BulletSpeed: a way of 6 at a BulletSpeed of 4 takes half a second.
  LFloat seconds = LVector2::Distance(hit.hitPos, rusher->logicPosition) / (3 * this->skillData->BulletSpeed);
  // The way is measured anew in each step, so t is a share of what is left, not of the whole rush.
  auto step = [rusher, end = hit.hitPos](LFloat t) { rusher->UpdatePosition((end - rusher->logicPosition) * t); };
  this->ContinueDo(seconds, step, [this] { this->Kill(); });
}

template <class Input>
void SkillRushes<Input>::UpdateLogic() {
  Input::UpdateLogic();
  this->logicPosition = this->caster->logicPosition;
}

template <class Input>
void SkillRushes<Input>::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<ActorBase> victim = this->Struck(touched);
  if (!victim) return;
  // Must be set before Rush, which leaves this victim out of its search.
  damageTarget = victim;
  this->Strike(victim, Towards(victim->logicPosition, this->logicPosition), rushPower);
  Rush();
}

// The template's bodies stand in this source file, so each base that SkillRushes is used with
// needs its line here.
template class SkillRushes<SkillBase>;
template class SkillRushes<Skill_Cast_Capacity>;

void Skill_Cast_Capacity_Bouncy::ExecuteAttack() {
  ShowCastEffect(caster->attackPos());
  auto shoot = [&](LVector2 way) {
    return Release<Cast_Follow_Bouncy>(caster->attackPos() + way * 0.1_lf, way, Charge());
  };
  Actors near = Victims(caster->logicPosition, ShotRadius());
  if (near.IsEmpty()) shoot(attackDirect);
  // A victim leaves the list when he is picked, so no two balls seek the same one: five balls and
  // three victims make three shots.
  for (uint32_t i = 0; i < BallCount() && !near.IsEmpty(); i++) {
    Ptr<ActorBase> victim = AnyOf(near);
    near.Remove(victim);
    shoot(victim->logicPosition - caster->logicPosition)->followTarget = victim;
  }
}

void Skill_Cast_Capacity_Series_Slash::UpdateLogic() {
  Skill_Cast_Capacity::UpdateLogic();
  // The pulse is asked for only when the charge is full.
  if (capacityFull && IsPulseDue()) ExecuteAttack();
}

void Skill_Cast_Capacity_Series_Slash::ExecuteAttack() {
  ShowFlash();
  Release<Cast_Base>(Muzzle(0.04_lf), attackDirect, addPower);
}

void Skill_Fog::StartMagic() {
  StrikeAround(logicPosition, DamageRadius());
  Release<Fog>(logicPosition);
  TouchGroundAround(logicPosition, DamageRadius());
}
