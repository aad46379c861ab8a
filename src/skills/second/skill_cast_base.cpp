// No content uses this yet.
#include "skills/second/skill_cast_base.h"

#include "actors/body/actor_base.h"
#include "core/services/animation_name.h"
#include "engine/log.h"
#include "map/grid/path.h"
#include "skills/second/damage.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

// The order matters: AutoLockTarget reads the caster and the skill and finds direct, which
// UpdateDirect and LoadAimEffect then use. Resetting isInitDirect here means that a direction
// aimed by hand has to come in through SetDirect afterwards.
void SkillCastBase::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_) {
  caster = caster_;
  skillData = skillData_;
  SetPosition(caster->logicPosition);
  status = readying;
  skillData->DamageAdd = 1;
  skillData->isOver = skillData->isInitDirect = false;
  caster->actorData->attackState = true;
  moveSpeed = skillData->ReadySpeed;
  // Until the first Attack this is the moment of the press, from which a charge is measured.
  attackTime = Now();
  AutoLockTarget();
  caster->UpdateDirect(direct);
  LoadAimEffect();
  PlayAnimation(skillData->ReadyAction, skillData->ReadySpeed);
  // A charge (PressUp) stops here: ForceOver makes its attack and starts its cooldown when the
  // player lets go. For a tap or a hold the cooldown already runs from the press, and the attack
  // follows after ReadyTime.
  if (skillData->PressType != PressType::PressDown && skillData->PressType != PressType::PressHold) return;
  skillData->cdTime = Now() + skillData->CD;
  DelayDo(skillData->ReadyTime, [this] { StartAttack(); });
}

void SkillCastBase::AutoLockTarget() {
  target = Damage::FindEnemy(caster, skillData, caster->logicPosition, skillData->FindRange);
  LVector2 moving = caster->actorData->moveDirect;
  // Not normalized on purpose: the length is the distance, and SkillCastAppoint adds it to the
  // caster's position to land on the target. From (2,0) to a target at (5,4) it is (3,4). The two
  // fallbacks, the way he walks and the side he faces, have length 1.
  if (target) direct = target->logicPosition - caster->logicPosition;
  else if (moving != LVector2::zero) direct = moving.Normalized();
  else direct = caster->logicEulerAngles.y == 0 ? LVector2::right : LVector2::left;
  skillData->direct = direct;
}

void SkillCastBase::SetDirect(LVector2 dir) {
  skillData->direct = direct = dir.Normalized();
  skillData->isInitDirect = true;
}

void SkillCastBase::StartAttack() {
  Attack();
  if (caster->isAI) DestroyGameOject();
  // This replaces what ForceOver may have set while the cast was readying. With ReadyTime 0.5 and
  // SkillActionTime 0.3, a tap let go at 0.2 gets 1.0 there, and the attack at 0.5 makes it 0.8.
  destroyTime =
      Now() + (skillData->PressType == PressType::PressHold ? skillData->DurationTime : skillData->SkillActionTime);
}

void SkillCastBase::Attack() {
  status = attacking;
  moveSpeed = skillData->ActSpeed;
  PlayAnimation(skillData->SkillAction, skillData->ActSpeed);
  // Must come before attackTime is overwritten below, as it still holds the start of the charge.
  // With TimeAdd 1.5 and PowerAdd 2, letting go after 1.6 gives DamageAdd 2, while after 1.4 it
  // stays at the 1 from SetData.
  if (skillData->PressType == PressType::PressUp && skillData->TimeAdd > 0 && Now() - attackTime >= skillData->TimeAdd)
    skillData->DamageAdd = skillData->PowerAdd;
  attackTime = Now() + skillData->CD;
  ReleaseSkill();
}

void SkillCastBase::ReleaseSkill() { ReleaseAt(caster->attackPos()); }

void SkillCastBase::ReleaseAt(LVector2 point) { SkillUtilNew::ReleaseSkill(caster, skillData, point, direct, 0); }

// The point is asked for when each delay runs out, not now, so it can follow someone who moves.
// "0,300,600" releases at 0, 0.3 and 0.6 seconds; an empty ExtraValue2 releases nothing.
void SkillCastBase::ReleaseLater(std::function<LVector2()> point) {
  for (int32_t delay : WholeNumbersOf(skillData->ExtraValue2))
    DelayDo(LFloat::Thousandths(delay), [this, point] { ReleaseAt(point()); });
}

void SkillCastBase::ForceOver() {
  // A second call does nothing, and neither does one after OnRemoved, which sets the same flag.
  if (std::exchange(forceOver, true)) return;
  switch (skillData->PressType) {
    case PressType::PressUp:
      Attack();
      caster->ShowPower(0);
      skillData->cdTime = Now() + skillData->CD;
      destroyTime = Now() + skillData->SkillActionTime;
      break;
    case PressType::PressHold:
      StopAllAction();
      destroyTime = Now();
      break;
    case PressType::PressDown:
      // Let go while readying, a tap still gets its attack, so the cast must outlast both the rest
      // of the ready time and the gesture.
      destroyTime = status == readying ? Now() + skillData->SkillActionTime + skillData->ReadyTime : Now();
      break;
    default:
      LogInfo("技能ID:" + std::to_string(skillData->Id) + "技能释放类型错误：" + std::to_string(skillData->PressType));
  }
  DestroyGameOject();
}

void SkillCastBase::UpdateLogic() {
  BaseObject::UpdateLogic();
  UpdateAimEffect();
  // With destroyTime 0 the cast stays open, as a charge does until the player lets go. A held
  // skill attacks again each time CD has passed since its last attack.
  if (destroyTime > 0 && Now() > destroyTime) Kill();
  else if (skillData->PressType == PressType::PressHold && status == attacking && !forceOver && Now() > attackTime)
    Attack();
}

void SkillCastBase::Kill() {
  if (isRemove) return;
  // Asked before the base Kill, because OnRemoved empties the caster's slot and the answer would
  // be lost.
  bool isHis = caster->skillCastBase == this;
  BaseObject::Kill();
  caster->ShowPower(0);
  if (isHis && !caster->isAI) caster->UpdateAnimation();
}

void SkillCastBase::OnRemoved() {
  // isOver also reaches the released objects through the shared skill data: a held Blow ends
  // itself when it sees it.
  forceOver = skillData->isOver = true;
  DestroyGameOject();
  // If the caster has begun another cast meanwhile, the slot and attackState belong to that one
  // and must stay.
  if (caster->skillCastBase != this) return;
  caster->skillCastBase = nullptr;
  caster->actorData->attackState = false;
}

void SkillCastBase::PlayAnimation(const std::string& name, int speed) {
  bool runs = caster->actorData->moveState && speed >= 1;
  if (!name.empty()) caster->PlayAnimation(name + "_" + (runs ? AnimationName::Run : AnimationName::Stand));
}

void SkillCastBase::UpdateAnimation() {
  const SkillData& skill = *skillData;
  if (status != readying) return;
  if (skill.PressType == PressType::PressUp && skill.ReadySpeed > 0) PlayAnimation(skill.ReadyAction, skill.ReadySpeed);
  if (skill.PressType == PressType::PressHold && skill.ActSpeed > 0) PlayAnimation(skill.SkillAction, skill.ActSpeed);
}

void SkillCastBase::LoadAimEffect() {
  if (skillData->AimEffect.empty()) return;
  UpdateAimEffect();
  // Without this copy the first drawn frames would slide the effect in from the default position.
  RecordLastPos();
  aimEffect = CreateEffect(skillData->AimEffect, aimEffectPos);
}

void SkillCastBase::UpdateAimEffect() {
  aimEffectPos = caster->attackPos();
  aimEffectAngle = AnglesAlong(direct);
}

void SkillCastBase::RecordLastPos() {
  aimEffectLastPos = aimEffectPos;
  aimEffectLastAngle = aimEffectAngle;
}

void SkillCastBase::UpdateRenderPosition(float interpolation) {
  constexpr LVector2 overHim(0, 0.1_lf);
  PlaceView(aimEffect, aimEffectLastPos, aimEffectPos, interpolation);
  TurnView(aimEffect, aimEffectLastAngle, aimEffectAngle, interpolation);
  PlaceView(chargeEffect, caster->lastPosition + overHim, caster->logicPosition + overHim, interpolation);
}

void SkillCastBase::DestroyGameOject() {
  DestroyView(aimEffect);
  DestroyView(chargeEffect);
}

namespace {
// Releases at a point that the player appoints.
class SkillCastAppoint : public SkillCastBase {
 public:
  void SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_) override {
    SkillCastBase::SetData(caster_, skillData_);
    LFloat reach = skillData->AttackDistance;
    targetPos = caster->logicPosition + (target ? direct : direct.Normalized() * reach);
    // Has to follow the base SetData, which cannot place the mark itself because UpdateAimEffect
    // is empty here. Both positions are set so that the mark does not glide to its place.
    aimEffectPos = aimEffectLastPos = target ? targetPos : caster->logicPosition + direct * reach;
  }
  void SetDirect(LVector2 dir) override {
    constexpr int fullStick = 80;
    SkillCastBase::SetDirect(dir);
    // Uses dir as it came, not the normalized direct, so that the length of the push sets the
    // distance: (40,0) with AttackDistance 6 gives a point 3 to the right.
    targetPos = aimEffectPos = caster->logicPosition + dir * skillData->AttackDistance / fullStick;
  }
  void ReleaseSkill() override { ReleaseAt(targetPos); }
  // The base version would pull the mark back to the caster's attackPos in every step.
  void UpdateAimEffect() override {}

 protected:
  LVector2 targetPos;
};

// Several times, around that point or on the locked target.
class SkillCastAppointRand : public SkillCastAppoint {
  void ReleaseSkill() override {
    ReleaseLater([this] {
      bool isOnTarget = target && skillData->featureDatas.Contains(SkillFeature::OnTarget);
      return isOnTarget ? target->logicPosition : Path::FindPosByRange(targetPos, skillData->FindRange);
    });
  }
};

// Several times, around the caster.
class SkillCastBaseRand : public SkillCastBase {
  void ReleaseSkill() override {
    // Where he stood is captured at the release, so that without FollowsCaster the later ones stay
    // around that place even if he walks on.
    ReleaseLater([this, stood = caster->logicPosition] {
      return Path::FindPosByRange(skillData->FollowsCaster() ? caster->logicPosition : stood, skillData->FindRange);
    });
  }
};

Ptr<SkillCastBase> CreateCast(int32_t releaseType) {
  if (releaseType == 1) return Make<SkillCastBase>();
  if (releaseType == 2) return Make<SkillCastAppoint>();
  if (releaseType == 3) return Make<SkillCastAppointRand>();
  if (releaseType == 4) return Make<SkillCastBaseRand>();
  return nullptr;
}
}  // namespace

void SkillUtilNew::UseSkill(Ptr<ActorBase> caster, Ptr<SkillData> skillData) {
  Ptr<SkillCastBase> cast = CreateCast(skillData->skillVo->ReleaseType);
  if (!cast) return;
  cast->SetData(caster, skillData);
  caster->skillCastBase = cast;
}
