// No content uses this yet.
#include "skills/second/skill_base_new.h"

#include "actors/body/actor_base.h"
#include "core/contacts/qtree.h"
#include "core/math/bezier.h"
#include "data/tables/cells.h"
#include "skills/second/damage.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

// Gives the owner a circle as its collider, linked both ways. A circle needs only the first of the
// three sizes.
void AddMovingCircle(BaseObject& owner, int layer, LFloat radius) {
  Collider& collider = *(owner.collider = Make<Collider>());
  collider.baseObject = &owner;
  collider.isActiveCollider = true;
  collider.colliderShape = ColliderShape::Circle;
  collider.colliderLayer = layer;
  collider.SetColliderSize(radius, 0, 0);
}

// Stores the release's data and derives its speeds. Placing, aiming and views wait for DelayStart,
// after delayTime. The direction is brought to length 1, so that moveSpeed alone sets the length
// of a step.
void SkillBaseNew::SetData(Ptr<BaseObject> caster_, Ptr<SkillData> skillData_, LVector2 targetPos_, LVector2 direct_,
                           LFloat angle_, LFloat offsetX_, LFloat offsetY_, LFloat delayTime) {
  caster = caster_;
  skillData = skillData_;
  targetPos = targetPos_;
  direct = direct_.Normalized();
  angle = angle_;
  offsetX = offsetX_;
  offsetY = offsetY_;
  moveSpeed = skillData->MoveSpeed;
  damageAdd = skillData->DamageAdd;
  int32_t way = skillData->MoveWay;
  // For these two ways the extra value is one number in ten-thousandths: 50 changes the speed by
  // 0.005 a frame.
  if ((way == SkillMoveType::Fly || way == SkillMoveType::Back) && !skillData->MoveExtraValue.empty())
    changeSpeed = LFloat(ToInt(skillData->MoveExtraValue)) / 10000;
  // For an orbit it must hold two numbers, in thousandths of a cell: 1500 and 20 mean a radius of
  // 1.5 cells that grows by 0.02 a frame.
  if (way == SkillMoveType::Surround) {
    List<int32_t> orbit = WholeNumbersOf(skillData->MoveExtraValue);
    flyRaduis = Cells(orbit[0]) / 1000;
    flyAddValue = Cells(orbit[1]) / 1000;
  }
  if (auto homing = Feature(SkillFeature::Homing)) damageAdd *= homing->valueNum2;
  DelayDo(delayTime, [this] { DelayStart(); });
}

void SkillBaseNew::DelayStart() {
  isStart = true;
  // The lifetime counts from here, so the delay does not shorten it.
  killTime = Now() + skillData->DurationTime;
  // The order matters: the search for an enemy measures from logicPosition, so placing comes
  // before aiming. The orbit and the arc need the final direction and target, so they come after
  // it.
  UpdatePos(direct);
  startPos = logicPosition;
  UpdateDirect();
  if (auto homing = Feature(SkillFeature::Homing); homing && skillData->MoveWay == SkillMoveType::Fly) {
    followEffect = CreateEffect(homing->skillFeatureVo->FeatureEffect, logicPosition);
    // Hidden until Home has found someone to mark.
    if (followEffect) followEffect->SetActive(false);
  }
  if (skillData->MoveWay == SkillMoveType::Surround) SetSurroundPos();
  if (skillData->MoveWay == SkillMoveType::Jump) StartArc();
  LoadAssets();
}

// The offset turns with the direction, and is mirrored to the left, so that "across" stays above.
void SkillBaseNew::UpdatePos(LVector2 dir) {
  bool isRight = dir.x > 0;
  LFloat degrees = LVector2::Angle(isRight ? LVector2::right : LVector2::left, dir);
  // The formula below turns clockwise, so a counterclockwise turn becomes the rest of the circle.
  // A direction 30 degrees above the right gives 330, and an offset of one cell along it becomes
  // about (0.87, 0.5) cells.
  if (isRight ? dir.y > 0 : dir.y < 0) degrees = 360 - degrees;
  LVector2 v = LVector2(isRight ? offsetX : -offsetX, offsetY) * Cells(1);
  auto [sine, cosine] = LMath::SinCos(degrees * LMath::PI / 180);
  LVector2 turned{v.x * cosine + v.y * sine, -v.x * sine + v.y * cosine};
  Ptr<ActorBase> actor = As<ActorBase>(caster);
  SetPosition((!skillData->FollowsCaster() ? targetPos : actor ? actor->attackPos() : caster->logicPosition) + turned);
}

// Turns the aim to the nearest enemy and moves targetPos to him, so that an arc lands there too.
// With nobody in FindRange the given aim stays.
void SkillBaseNew::AimAtEnemy() {
  if (skillData->isInitDirect) return;
  Ptr<ActorBase> enemy = Damage::FindEnemy(caster, skillData, logicPosition, skillData->FindRange);
  if (!enemy) return;
  targetPos = enemy->logicPosition;
  direct = Towards(logicPosition, targetPos);
}

void SkillBaseNew::UpdateDirect() {
  AimAtEnemy();
  // Turned after aiming, so objects released at -15, 0 and 15 degrees stay spread around the
  // enemy. An orbit adds its angle in SetSurroundPos and would otherwise count it twice.
  if (skillData->MoveWay != SkillMoveType::Surround && angle != 0) direct = Turned(direct, angle);
}

void SkillBaseNew::SetSurroundPos() {
  // The orbit's centre moves with the caster if the row follows him, and otherwise stays at
  // startPos.
  logicPosition =
      (skillData->FollowsCaster() ? caster->logicPosition : startPos) + Turned(direct.Normalized(), angle) * flyRaduis;
}

void SkillBaseNew::StartArc() {
  // Both ends are fixed at the throw; an enemy who moves on is not followed.
  LVector2 from = logicPosition, to = targetPos;
  ContinueDo(
      skillData->DurationTime, [=, this](LFloat t) { logicPosition = throwArc.At(t, from, to); },
      [=, this] {
        // Impact measures from logicPosition, so the object is put exactly on its target first.
        logicPosition = to;
        Impact(damageAdd, SubSkillReleaseType::Jump);
        Kill();
      });
}

void SkillBaseNew::Impact(LFloat factor, int32_t moment) {
  Damage::DamageRange(caster, skillData, logicPosition, skillData->DamageRange, factor, nullptr);
  SkillUtilNew::ShowEffect(skillData->SubEffect, logicPosition);
  ReleaseFollowUp(moment);
}

void SkillBaseNew::ReleaseFollowUp(int32_t moment) {
  // A row without a follow-up, or with one meant for another moment, releases nothing.
  if (Ptr<SkillData> sub = skillData->subSkillData; sub && sub->SubSkillRelease == moment)
    SkillUtilNew::ReleaseSkill(caster, sub, logicPosition, LVector2::zero, 0);
}

void SkillBaseNew::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (isStart && !isRemove) StartLogic();
  // Asked again, because StartLogic may just have ended the object.
  if (collider && !isRemove) SkillUtilNew::FileActors(mapRoom);
}

void SkillBaseNew::StartLogic() {
  // A DurationTime of 0 sets no limit.
  if (skillData->DurationTime > 0 && Now() > killTime) return Kill();
  // A jump has no case here, since StartArc moves it.
  switch (skillData->MoveWay) {
    case SkillMoveType::Fly:
      if (auto homing = Feature(SkillFeature::Homing)) Home(*homing);
      // The speed changes before the step: 0.1 with a change of 0.005 makes a first step of 0.105.
      moveSpeed += changeSpeed;
      logicPosition += direct * moveSpeed;
      break;
    case SkillMoveType::Follow:
      // moveSpeed is a share here: 0.1 closes a tenth of the gap in each frame.
      if (skillData->FollowsCaster()) logicPosition = LVector2::Lerp(logicPosition, caster->logicPosition, moveSpeed);
      break;
    case SkillMoveType::Surround:
      SetSurroundPos();
      flyRaduis += flyAddValue;
      // On an orbit moveSpeed is in degrees a frame: 3 takes 120 frames for a full circle.
      angle += moveSpeed;
      break;
    case SkillMoveType::Back:
      FlyBoomerang();
      break;
  }
}

void SkillBaseNew::Home(const FeatureData& homing) {
  // A target is kept while he lives and stays within FindRange, even if another comes nearer; only
  // then is a new one sought.
  if (!followTarget || followTarget->actorData->isDead || followTarget->isRemove ||
      LVector2::Distance(followTarget->logicPosition, logicPosition) > skillData->FindRange)
    followTarget = Damage::FindEnemy(caster, skillData, logicPosition, skillData->FindRange);
  if (followEffect) followEffect->SetActive(bool(followTarget));
  if (!followTarget) return;
  // valueNum1 is the share of the turn made in a frame: 0 keeps the course, 1 points straight at
  // the target.
  direct = LVector2::Lerp(direct.Normalized(), Towards(logicPosition, followTarget->logicPosition), homing.valueNum1);
  PlaceView(followEffect, followTarget->logicPosition);
}

void SkillBaseNew::FlyBoomerang() {
  constexpr LFloat caughtWithin = 0.05_lf;
  if (!isBack) {
    // From a speed of 0.1 with a change of 0.04 the steps are 0.06, 0.02 and -0.02. The negative
    // one marks the turn, and the way home begins with 0.02 and 0.06.
    moveSpeed -= changeSpeed;
    logicPosition += direct * moveSpeed;
    isBack = moveSpeed < 0;
    return;
  }
  moveSpeed += changeSpeed;
  logicPosition += Towards(logicPosition, caster->logicPosition) * moveSpeed;
  if (LVector2::Distance(logicPosition, caster->logicPosition) < caughtWithin) Kill();
}

void SkillBaseNew::LoadAssets() {
  view = CreateEffect(skillData->MainEffect, logicPosition);
  rangeEffect = CreateEffect(skillData->DamageRangeEffect, logicPosition);
  if (skillData->MoveWay == SkillMoveType::Jump) shadow = CreateEffect(skillData->ShadowEffect, logicPosition);
}

void SkillBaseNew::UpdateRenderPosition(float interpolation) {
  BaseObject::UpdateRenderPosition(interpolation);
  PlaceView(rangeEffect, logicPosition);
  LVector2 way = startPos - targetPos;
  // The shadow shares the object's x but lies on the straight line from start to target. From (0,
  // 0) to (4, 2), an object at x = 1 has its shadow at y = 0.5.
  LFloat groundY = startPos.y + way.y * (logicPosition.x - startPos.x) / way.x;
  PlaceView(shadow, way.x == 0 ? logicPosition : LVector2(logicPosition.x, groundY));
}

void SkillBaseNew::Kill() {
  // A repeated Kill must not show MissEffect a second time.
  if (isRemove) return;
  BaseObject::Kill();
  SkillUtilNew::ShowEffect(skillData->MissEffect, logicPosition);
}

void SkillBaseNew::OnRemoved() {
  if (collider) collider->Remove();
  // These marks are handles of this class, made in DelayStart and LoadAssets, so they are cleared
  // here.
  for (Node* effect : {rangeEffect, shadow, followEffect}) DestroyView(effect);
}
