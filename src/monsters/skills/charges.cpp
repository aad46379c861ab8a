/*
 * Drives monsters that use their own body as a weapon. A skill's StartMagic sets up a ready pose
 * whose callback starts the run, through RunAt or Run. UpdateLogic then moves skill and caster
 * together until the path is spent or a contact steps in, and RunOver, HitWall and HitActor let
 * each subclass decide whether to strike, run again or end. Callbacks can fire after the caster
 * has died, so many of them ask for that first. Skill_Avoid stands apart: it isn't a ChargeSkill
 * and does its own rolling.
 */
#include "monsters/skills/charges.h"

#include "actors/body/battle_feedback.h"
#include "core/contacts/layer_util.h"
#include "core/math/lrandom.h"
#include "core/simulation/game_logic.h"
#include "map/grid/map_grid.h"
#include "monsters/kinds/chickens.h"
#include "scene/traps/nests.h"
#include "skills/projectiles/special.h"

namespace {
bool IsOverHole(const ActorBase& runner, LVector2 pos) {
  return runner.actorData->cfgVo->Fly != 1 && MapManager::IsHole(pos);
}

// A hole that can be stood on at this spot does no harm. The isDead check keeps a dead runner from
// falling once more.
void FallUnlessCarried(ActorBase& runner, LVector2 pos) {
  if (!MapManager::CanStandHole(pos) && !runner.actorData->isDead) runner.DropDie(LVector2::zero);
}
}  // namespace

void ChargeSkill::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  // Asked even while he isn't running, so a caster pushed over a hole during his ready pose falls
  // too. The fall may end the skill or the caster, hence the checks on the next line.
  if (!isRemove && IsOverHole(*caster, logicPosition)) FallUnlessCarried(*caster, logicPosition);
  if (isRemove || !running || IsCasterDead()) return;
  // Run starts with a speed of 0, so the first step is nil. With the default accSpeed of 0.002 the
  // next ones are 0.004 and 0.008 long.
  LVector2 step = bumpDirect.Normalized() * speed * 2;
  caster->logicPosition = logicPosition += step;
  Moved(step);
  longPath -= speed;
  speed = speed > maxSpeed ? maxSpeed : speed + accSpeed;
  if (longPath > 0) return;
  Recoil();
  RunOver();
}

void ChargeSkill::ColliderWall(LVector2) {
  if (isRemove) return;
  Recoil();
  HitWall();
}

void ChargeSkill::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (isRemove) return;
  if (LayerUtil::IsWall(touched->owner->layer)) ColliderWall(logicPosition);
  else if (Ptr<ActorBase> victim = Struck(touched)) HitActor(victim);
}

// Skill_Hammor_Bump and Skill_Bump_Chicken don't call this: they keep the default speeds of the
// header and add their collider only when they attack.
void ChargeSkill::Prepare(bool isTouchy) {
  accSpeed = Milli(skillData->SkillValue3);
  maxSpeed = Milli(skillData->SkillValue4);
  AddBodyCollider();
  m_collider2DBase->enable = isTouchy;
}

Ptr<ActorBase> ChargeSkill::AnyVictim() const {
  Actors victims = BattleUtil::DamageList(caster, skillData);
  Ptr<ActorBase> prey = caster->targetObject;
  // Adds the hunted target if DamageList left it out although the two bodies meet. The Contains
  // check keeps it from being listed twice.
  bool isNextDoor = prey && !victims.Contains(prey) && BattleUtil::DoMeet(*caster, *prey);
  if (isNextDoor && BattleUtil::CanDamage(caster, prey, skillData)) victims.Add(prey);
  return AnyOrNone(victims);
}

bool ChargeSkill::RunAt(Ptr<ActorBase> prey, const char* pose) {
  target = prey;
  if (IsCasterDead() || !prey || !MapManager::CanPath(prey->logicPosition)) {
    Rest();
    return false;
  }
  caster->PlayAnimation(pose);
  // The direction is taken once, so a prey that steps aside is missed.
  Run(prey->logicPosition - caster->logicPosition);
  return true;
}

// From where he stands now: he may have been pushed while he got ready.
void ChargeSkill::Run(LVector2 direct) {
  SetPosition(caster->logicPosition);
  bumpDirect = direct;
  caster->UpdateDirect(direct);
  // Every run gets a full budget and starts from rest, so repeated charges don't inherit speed. A
  // caller that wants other values has to set them after this.
  longPath = ShotRadius();
  speed = 0;
  running = m_collider2DBase->enable = true;
}

// Turns off the contacts along with the movement; a subclass that still wants to feel them must
// enable the collider again.
void ChargeSkill::Halt() { running = m_collider2DBase->enable = false; }

void ChargeSkill::Recoil() {
  Halt();
  // The caster goes back first, because the skill then copies his position.
  caster->SetPosition(caster->lastPosition);
  SetPosition(caster->logicPosition);
}

void ChargeSkill::Rest() {
  if (!IsCasterDead()) caster->PlayAnimation(AnimationName::Idle);
  Kill();
}

void Skill_Bump::StartMagic() {
  // Contacts stay off until the run, so nobody is hit during the ready pose. The prey is chosen
  // when that pose ends, not when it begins.
  Prepare(false);
  Pose(AnimationName::Skill_Loop_Attack1_Ready, skillData->ReadyTime,
       [this] { RunAt(NearestEnemy(), AnimationName::Skill_Loop_Attack1); });
}

void Skill_Bump::HitActor(Ptr<ActorBase> victim) {
  if (!Scoops()) {
    Recoil();
    Hurt(victim, bumpDirect.Normalized());
    return Rest();
  }
  // Somebody already carried may touch again; he must not be stopped and listed twice.
  if (actorObjs.Contains(victim)) return;
  victim->StopActing();
  if (isRemove) return;  // the blow that he let go of has felled the runner
  actorObjs.Add(victim);
  // Every hold has to be matched by FreeFrom with the same skill, which ColliderExit, RunOver and
  // OnRemoved see to.
  victim->SetForbid(true, this);
}

void Skill_Bump::Moved(LVector2 step) {
  for (Ptr<ActorBase> carried : actorObjs) carried->UpdatePosition(step);
}

void Skill_Bump::ColliderExit(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> actor = As<ActorBase>(touched->owner); actorObjs.Remove(actor)) actor->FreeFrom(this);
}

void Skill_Bump::RunOver() {
  // The list is emptied before the loop, so whatever FreeFrom and Hurt set off can't change it in
  // the middle, and OnRemoved finds nobody left to free.
  for (Ptr<ActorBase> carried : std::exchange(actorObjs, {})) {
    carried->FreeFrom(this);
    Hurt(carried, bumpDirect.Normalized());
  }
  Rest();
}

void Skill_Bump::HitWall() {
  // Without a load, the wall costs the runner himself a buff. With one, those he carries are hurt
  // as at the end of any run.
  if (!Scoops()) caster->AddBuff(caster, skillData->SkillValue2, plainBuffFigure);
  RunOver();
}

void Skill_Bump::OnRemoved() {
  ChargeSkill::OnRemoved();
  // Catches every end that didn't pass through RunOver, such as a runner who is felled with
  // victims in tow.
  for (Ptr<ActorBase> carried : std::exchange(actorObjs, {})) carried->FreeFrom(this);
}

void Skill_Bump3::StartMagic() {
  // Touchy, so in sub-type 3 somebody who meets him during the ready pose already sets off the
  // jump.
  Prepare(true);
  Pose(AnimationName::Skill_Loop_Attack1_Ready, skillData->ReadyTime, [this] { Attack(); });
}

void Skill_Bump3::Attack() {
  constexpr LFloat jumpTime = 0.5_lf;  // seconds
  if (!RunAt(NearestEnemy(), AnimationName::Skill_Loop_Attack1) || !IsLeap()) return;
  // Overrides what Run has just set, so it must follow RunAt. The even speed spends the budget in
  // half a second: a path of 5 at frames of 0.05 seconds gives 0.5 a frame, hence ten frames.
  longPath = bumpDirect.Magnitude();
  maxSpeed = speed = longPath / jumpTime * GameLogic::gameLogicFrameLen;
  accSpeed = 0;
}

void Skill_Bump3::RunOver() {
  if (IsLeap()) return DoDamage();
  Pose(AnimationName::Jump, skillData->EventTime, [this] { DoDamage(); });
}

void Skill_Bump3::HitActor(Ptr<ActorBase>) {
  // A leap passes over everyone on its way and strikes only at its end.
  if (IsLeap()) return;
  Halt();
  RunOver();
}

void Skill_Bump3::DoDamage() {
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  HurtAround(caster->logicPosition, DamageRadius());
  Rest();
}

void Skill_Repeat_Bump::StartMagic() {
  if (IsAmbush()) {
    caster->FreeFrom(caster.get());  // he comes out of hiding
  }
  Prepare(false);
  uint32_t least = skillData->SkillValue1, most = skillData->SkillValue2;
  // The added 1 lets SkillValue2 itself be drawn: 2 and 4 give 2, 3 or 4 charges.
  bumpCount = LRandom::Range(least, most + 1);
  AttackReady(0.5_lf);
}

// The hub of the series: each finished run, a wall included, comes back here through RunOver. A
// bumpCount of 3 allows three charges, and the fourth call ends the skill.
void Skill_Repeat_Bump::AttackReady(LFloat pause) {
  if (IsCasterDead() || bumpCount == 0) return Rest();
  bumpCount--;
  Pose(IsAmbush() ? AnimationName::Skill_Attack2_Ready : AnimationName::Skill_Bump_Ready, pause, [this] { Attack(); });
}

void Skill_Repeat_Bump::Attack() {
  if (IsCasterDead() || caster->isRemove) return Kill();
  // Draws a new victim for each charge. If there is none, RunAt ends the skill, even with charges
  // left.
  if (!RunAt(AnyVictim(), IsAmbush() ? AnimationName::Skill_Attack2 : AnimationName::Skill_Bump)) return;
  ShowEffect(logicPosition, skillData->MainEffect, skillData->Duration);
  if (IsAmbush()) SetCasterPace(0.5f);
}

void Skill_Hammor_Bump::StartMagic() {
  Pose(AnimationName::Skill_Attack2_Ready, skillData->ReadyTime, [this] { Attack(); });
}

// Whom he draws only decides whether he runs.
void Skill_Hammor_Bump::Attack() {
  if (IsCasterDead()) return Kill();
  AddBodyCollider();
  // Run starts over along endDirect before a frame has passed, so the aim that RunAt took moves
  // nobody.
  if (RunAt(AnyVictim(), AnimationName::Skill_Attack2_Ready)) Run(endDirect);
}

void Skill_Hammor_Bump::RunOver() {
  Pose(AnimationName::Skill_Attack2, skillData->EventTime, [this] { ExecuteAttack(); });
}

void Skill_Hammor_Bump::HitActor(Ptr<ActorBase> victim) {
  Recoil();
  m_collider2DBase->enable = true;  // who comes before the blow is held too
  RunOver();
  victim->AddBuff(caster, skillData->SkillValue1, plainBuffFigure);
}

void Skill_Hammor_Bump::ExecuteAttack() {
  for (Ptr<ActorBase> victim : Backwards(Struck(caster->logicPosition, DamageRadius()))) {
    LVector2 way = victim->logicPosition - caster->attackPos();
    // Struck gathers around the caster, but the reach is measured from attackPos, so a victim must
    // lie within both circles. With a radius of 2 and attackPos 1 ahead, somebody 1.5 behind the
    // caster is 2.5 away and is spared.
    if (way.Magnitude() > DamageRadius()) continue;
    ShowEffect(victim->logicPosition, skillData->HitEffect, 1.5_lf);
    Hurt(victim, way);
    victim->AddBuff(caster, skillData->SkillValue1, plainBuffFigure);
    Make<Cast_HammorBall>(CasterRoom())->SetData2(caster, skillData, victim->logicPosition, way, 0, victim);
  }
  Kill();
}

void Skill_Chase_RangeDMG::StartMagic() {
  Prepare(false);
  Pose(AnimationName::Skill_Attack1_Ready, skillData->ReadyTime, [this] { Attack(); });
}

void Skill_Chase_RangeDMG::Attack() {
  if (!RunAt(NearestEnemy(), AnimationName::Skill_Loop_Attack1)) return;
  SetCasterPace(Milli(skillData->SkillValue2).ToFloat());
  // The run goes on under this pose. As RunOver does nothing here, it is the last pulse that ends
  // the skill.
  Pose(AnimationName::Skill_Attack1, skillData->EventTime, [this] { Pulse(skillData->SkillValue1); });
}

// A count of 0 never comes to an end.
void Skill_Chase_RangeDMG::Pulse(uint32_t count) {
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  for (Ptr<ActorBase> victim : Backwards(Struck(caster->logicPosition, DamageRadius())))
    Hurt(victim, victim->logicPosition - caster->logicPosition);
  // A count of 3 pulses at once, after 0.2 and after 0.4 seconds, then ends.
  if (count == 1) return Kill();
  DelayDo(0.2_lf, [this, count] { Pulse(count - 1); });
}

void Skill_Chase_RangeDMG::Kill() {
  ChargeSkill::Kill();
  // Pulse ends the skill through Kill and not through Rest, so the idle pose has to be restored
  // here.
  if (!IsCasterDead()) caster->PlayAnimation(AnimationName::Idle);
}

void Skill_Repeated_Chase::StartMagic() {
  uint32_t most = skillData->SkillValue1;
  // SkillValue1 is the exact number of sprints normally, and the upper limit of a draw in a
  // frenzy.
  maxAttackCount = IsFrenzy() ? LRandom::Range(1u, most + 1) : most;
  Prepare(true);
  BeforeFastRun();
}

// Decides before each sprint whether there is another; blows and walls both lead back here.
// Without a frenzy the target must be within Distance every time.
void Skill_Repeated_Chase::BeforeFastRun() {
  Ptr<ActorBase> prey = caster->targetObject;
  if (!prey || caster->isRemove || curAttackCount >= maxAttackCount) return Rest();
  bool isNear = LVector2::Distance(prey->logicPosition, caster->logicPosition) < Cells(skillData->Distance);
  if (!IsFrenzy() && !isNear) return Rest();
  // Compares the count from before this sprint, so a frenzied caster takes his ready pose only
  // once, ahead of the first. With a maximum of 3, the counts 0, 1 and 2 run and 3 rests.
  if (curAttackCount++ > 0 && IsFrenzy()) return FastRun();
  Pose(IsFrenzy() ? AnimationName::Skill_Attack2_Ready : AnimationName::Skill_Attack1_Ready, skillData->ReadyTime,
       [this] { FastRun(); });
}

void Skill_Repeated_Chase::FastRun() { RunAt(NearestEnemy(), AnimationName::FastRun); }

// Whatever he brushes makes him stumble for a frame.
void Skill_Repeated_Chase::ColliderEnter(Ptr<Collider2DBase> touched) {
  caster->SetPosition(caster->lastPosition);
  ChargeSkill::ColliderEnter(touched);
}

void Skill_Repeated_Chase::FinalAttack() {
  Halt();
  Pose(IsFrenzy() ? AnimationName::Skill_Attack2 : AnimationName::Skill_Attack1, skillData->EventTime,
       [this] { DamageTarget(); });
  // Both timers start now. With an EventTime of 0.3 the blow falls at 0.3 and the next sprint is
  // decided at 0.5, so the blow always comes first.
  DelayDo(skillData->EventTime + 0.2_lf, [this] { BeforeFastRun(); });
}

void Skill_Repeated_Chase::DamageTarget() {
  // Aims anew at where the target stands when the blow falls; without a target the old direction
  // stays.
  if (target) attackDirect = target->logicPosition - caster->attackPos();
  ShowSwing();
  StrikeCone(Victims(caster->logicPosition, DamageRadius()), DamageRadius(), caster->attackPos());
}

void Skill_Bump_Chicken::StartMagic() {
  if (IsBig()) {
    Pose(AnimationName::Anger, Milli(skillData->SkillValue4), [this] {
      // The anger and the ReadyTime below are counted from the same moment. If the anger lasts
      // longer, this comes in the middle of the charge and must not replace its pose.
      if (!running) caster->PlayAnimation(AnimationName::Skill_Loop_Attack1_Ready);
    });
  } else {
    // Every sub-type but 1 needs a MonsterSmallChicken as its caster. A speedPar of 2 turns the
    // default speeds of 3 and 0.002 into 6 and 0.004.
    LFloat speedPar = As<MonsterSmallChicken>(caster)->speedPar;
    maxSpeed *= speedPar;
    accSpeed *= speedPar;
    caster->PlayAnimation(AnimationName::Skill_Loop_Attack1_Ready);
  }
  DelayDo(skillData->ReadyTime, [this] { Attack(); });
}

void Skill_Bump_Chicken::Attack() {
  if (IsCasterDead()) return Kill();
  tails = BattleFeedback::HeldEffect(caster->view, skillData->MainEffect);
  AddBodyCollider();
  constexpr uint32_t blindly = 3;
  if (skillData->SkillSubType != blindly) {
    RunAt(AnyVictim(), AnimationName::Skill_Loop_Attack1);
    return;
  }
  int x = LRandom::Range(-1000, 1000), y = LRandom::Range(-1000, 1000);
  // Only the direction counts, as UpdateLogic normalizes it; the length of the run comes from
  // ShotRadius.
  Run({x, y});
}

void Skill_Bump_Chicken::ColliderEnter(Ptr<Collider2DBase> touched) {
  Ptr<SceneTrapChikenHouse> coop = As<SceneTrapChikenHouse>(touched->owner);
  if (!coop) return ChargeSkill::ColliderEnter(touched);
  // Minions pay no heed to a coop: it neither stops nor hurts them.
  if (!IsBig() || isRemove) return;
  Recoil();
  Rest();
  ShowEffect(caster->logicPosition, skillData->HitEffect);
  uint32_t damage = skillData->SkillValue1, stun = skillData->SkillValue2, hen = skillData->SkillValue3;
  caster->ReduceHp(nullptr, damage, 0u, "", "");
  caster->AddBuff(nullptr, stun, plainBuffFigure);
  coop->BreakOut(caster, hen);
}

void Skill_Bump_Chicken::OnRemoved() {
  ChargeSkill::OnRemoved();
  // The effect was hung on the caster's view and not on the skill, so it has to be taken away
  // whichever way the charge ends.
  DestroyView(tails);
}

void Skill_Avoid::StartMagic() {
  SetCasterImmune(true);
  layer = LayerType::Bump;
  AddCircle(0.1_lf);
  KillAfter(skillData->Duration);
  // Without a known striker he stays where he is, but the immunity and the time limit above
  // already hold.
  if (!caster->beHitObject) return;
  LVector2 away = caster->logicPosition - caster->beHitObject->logicPosition;
  int side = DrawChance() <= 5000 ? -1 : 1;
  // Adds a sideways part to the way towards the striker. If away is (1, 0), the sum is (-1, 1) or
  // (-1, -1) before it is normalized, a diagonal past him on either side.
  direct = (LVector2(-away.y, away.x) * side - away).Normalized();
  caster->PlayAnimation(AnimationName::Avoid);
  rolling = true;
}

void Skill_Avoid::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  if (!rolling || isRemove) return;
  if (IsOverHole(*caster, logicPosition)) return FallUnlessCarried(*caster, logicPosition);
  caster->logicPosition = logicPosition += direct * 0.02_lf;
}

void Skill_Avoid::ColliderWall(LVector2) {
  // Takes back the step that led into the wall before the dodge ends early.
  caster->SetPosition(caster->lastPosition);
  Kill();
}

void Skill_Avoid::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (LayerUtil::IsWall(touched->owner->layer)) ColliderWall(logicPosition);
}

void Skill_Avoid::Kill() {
  MonsterSkill::Kill();
  if (!IsCasterDead()) caster->PlayAnimation(AnimationName::Idle);
}
