// No content uses this yet.
// The ten kinds of object of the second skill system.
#include "actors/body/actor_factory.h"
#include "actors/body/battle_feedback.h"
#include "core/contacts/qtree.h"
#include "core/math/bezier.h"
#include "data/tables/cells.h"
#include "map/grid/path.h"
#include "map/rooms/map_room.h"
#include "scene/states/scene_base.h"
#include "skills/second/damage.h"
#include "skills/second/skill_base_new.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

namespace {
// From its start on it touches whoever it meets, but never its caster.
class TouchingSkill : public SkillBaseNew {
 public:
  void DelayStart() override {
    SkillBaseNew::DelayStart();
    AddMovingCircle(*this, ColliderLayer::Bullet, skillData->Size);
    // Without this there may be no fighter in the quadtree to touch. It comes before the caster's
    // collider is read, since filing may be what gives him one.
    SkillUtilNew::FileActors(mapRoom);
    if (caster->collider) collider->ignoreList.Add(caster->collider);
  }

 protected:
  // Only fighters are checked against TargetType; anything else is struck without asking. False
  // means that the blow did not count, so that callers do not end the skill on a friend.
  bool Hit(Ptr<BaseObject> target) {
    if (As<ActorBase>(target) && !Damage::CanDamage(caster, target, skillData->TargetType)) return false;
    target->ReduceHpBySkill(caster, skillData, direct, damageAdd);
    return true;
  }
};

class Bullet : public TouchingSkill {
 public:
  void ColliderEnter(Ptr<Collider> other) override {
    // Several contacts may arrive in one step; once the bullet has been killed, the rest must not
    // hit or explode again.
    if (isRemove) return;
    if (As<ActorBase>(other->baseObject)) {
      if (!Hit(other->baseObject)) return;
      BulletExplode();
      Kill();
    } else if (Ptr<SceneBase> item = As<SceneBase>(other->baseObject)) {
      if (!item->canAttack) return;
      Hit(item);
      BulletExplode();
      // The item is hit and the explosion shown either way, but a BulletCross other than 0 lets
      // the bullet fly on.
      if (item->sceneData->mapItemVo->BulletCross == 0) Kill();
    } else if (other->colliderLayer == ColliderLayer::Wall) {
      // A bounce takes the place of the explosion and the end, so a bouncing bullet goes on until
      // it meets somebody or its time is up.
      if (auto bounce = Feature(SkillFeature::Bounce)) return Bounce(*bounce, other->baseObject->logicPosition);
      Kill();
      BulletExplode();
    }
  }

  void LoadAssets() override {
    view = CreateEffect(skillData->MainEffect, logicPosition);
    // Turns the picture at once, so that it is not seen unturned before the first regular update.
    UpdateRenderPosition(1);
    if (auto trail = Feature(SkillFeature::Trail))
      BattleFeedback::HeldEffect(view, trail->skillFeatureVo->FeatureEffect);
  }

  void UpdateRenderPosition(float interpolation) override {
    SkillBaseNew::UpdateRenderPosition(interpolation);
    if (!view) return;
    // With 2 the picture only looks right or left, and straight up or down counts as left; with 1
    // it turns along the whole direction. Other values leave it as the base class placed it.
    if (skillData->IsRotate == 2) {
      view->euler = {0, direct.x > 0 ? 0.f : 180.f, 0};
      MirrorParticles(view, direct.x <= 0);
    } else if (skillData->IsRotate == 1) {
      view->euler = AnglesAlong(direct).ToVector3();
      TurnParticles(view, direct, -90);
    }
  }

 private:
  // Each bounce lengthens the life and changes the damage. With the feature's Parameter "500,200"
  // the bullet lives 0.5 longer and a damageAdd of 1 becomes 1.2, then 1.4 after the next wall.
  void Bounce(const FeatureData& bounce, LVector2 wallPos) {
    killTime += bounce.valueNum1;
    damageAdd += bounce.valueNum2;
    direct = Rebound(direct, Path::GetNormal(direct, logicPosition, wallPos));
    // Steps back to where it was before the contact, so that the next step does not begin inside
    // the wall. The normal above has to be taken from the point of contact first.
    logicPosition = lastPosition;
    SkillUtilNew::ShowEffect(bounce.skillFeatureVo->FeatureEffect, logicPosition);
  }

  void BulletExplode() {
    SkillUtilNew::ShowEffect(skillData->HitEffect, logicPosition);
    Ptr<FeatureData> blast = Feature(SkillFeature::Explode);
    if (!blast) return;
    SkillUtilNew::ShowEffect(skillData->SubEffect, logicPosition);
    SkillUtilNew::ShowEffect(blast->skillFeatureVo->FeatureEffect, logicPosition);
    Damage::DamageRangeAttr(caster, skillData, logicPosition, blast->valueNum1, blast->valueNum2);
  }
};

// An area that hits again and again, also in the frame in which it ends.
class RangeDamage : public SkillBaseNew {
 public:
  void StartLogic() override {
    SkillBaseNew::StartLogic();
    // Starts at 0, so the area hits in its first step. With Interval 0.5, a hit at 2.0 is followed
    // by one in the first step after 2.5. Nothing asks whether the base step has just ended the
    // area, which gives the last frame its hit.
    if (attackInterval < Now()) {
      attackInterval = Now() + skillData->Interval;
      Damage::DamageRange(caster, skillData, logicPosition, skillData->DamageRange, skillData->DamageAdd, nullptr);
    }
    if (auto pull = Feature(SkillFeature::Pull)) Draw(*pull);
  }

  void LoadAssets() override {
    if (skillData->MoveWay != SkillMoveType::Fly) return SkillBaseNew::LoadAssets();
    view = CreateEffect(skillData->MainEffect, logicPosition);
    logicEulerAngles = lastEulerAngles = AnglesAlong(direct);
    if (skillData->IsRotate == 1) TurnParticles(view, direct, -90);
  }

  void Kill() override {
    // Keeps the follow-up skill to a single release when Kill is called more than once.
    if (isRemove) return;
    SkillBaseNew::Kill();
    ReleaseFollowUp(SubSkillReleaseType::RangeOver);
  }

 private:
  // One step of the pull, repeated as long as the area lasts. second.Mass is a factor here, so a
  // greater value draws the actor farther, and 0 holds him in place.
  void Draw(const FeatureData& pull) {
    for (Ptr<BaseObject> object : Damage::DamageList(caster, skillData, logicPosition, pull.valueNum1))
      if (Ptr<ActorBase> actor = As<ActorBase>(object))
        actor->UpdatePosition(Towards(actor->logicPosition, logicPosition) * pull.valueNum2 *
                              actor->actorData->second.Mass);
  }

  LFloat attackInterval;  // when it hits next
};

class BombDamage : public SkillBaseNew {
 public:
  void DelayStart() override {
    SkillBaseNew::DelayStart();
    // A bomb that jumps has not arrived yet, so it neither strikes nor ends here. Any other goes
    // off the moment it starts.
    if (skillData->MoveWay == SkillMoveType::Jump) return;
    SkillUtilNew::ShowEffect(skillData->SubEffect, logicPosition);
    Damage::DamageRange(caster, skillData, logicPosition, skillData->DamageRange, damageAdd, nullptr);
    Kill();
  }
  void Kill() override {
    if (isRemove) return;
    SkillBaseNew::Kill();
    ReleaseFollowUp(SubSkillReleaseType::BombOver);
  }
  void UpdateRenderPosition(float interpolation) override {
    SkillBaseNew::UpdateRenderPosition(interpolation);
    // The mark shows where the bomb will land and must not travel with it.
    PlaceView(rangeEffect, targetPos);
  }
};

class Call : public SkillBaseNew {
 public:
  explicit Call(int monsterId) : monsterId(monsterId) {}
  void DelayStart() override {
    SkillBaseNew::DelayStart();
    // The monster joins the caster's camp; a caster that is no actor has none, and nothing is
    // called.
    if (Ptr<ActorBase> actor = As<ActorBase>(caster))
      ActorFactory::CreateMonster(mapRoom, uint32_t(monsterId), logicPosition, actor->actorData->campType);
  }

 private:
  int monsterId;
};

// A cone that hits again and again.
class Blow : public SkillBaseNew {
 public:
  void UpdateDirect() override {
    AimAtEnemy();
    if (angle != 0) direct = Turned(direct, angle);
  }

  void StartLogic() override {
    // The base StartLogic is not called, so this has to watch killTime itself. A held cone also
    // ends with its cast, whose OnRemoved sets isOver.
    if (Now() > killTime || (skillData->PressType == PressType::PressHold && skillData->isOver)) return Kill();
    LVector2 aim = skillData->direct;
    logicEulerAngles =
        aim.x > 0 ? AnglesAlong(aim) : LVector3(0, 0, LVector2::Angle(direct.Normalized(), LVector2::up));
    if (skillData->FollowsCaster()) UpdatePos(aim);
    // The gate for the next hit: the cone follows the caster and turns in each step, but hurts
    // only once per Interval.
    if (damageTime >= Now()) return;
    damageTime = Now() + skillData->Interval;
    DoDamage();
  }

  void LoadAssets() override {
    view = CreateEffect(skillData->MainEffect, logicPosition);
    logicEulerAngles = lastEulerAngles = AnglesAlong(direct);
  }

  void UpdateRenderPosition(float interpolation) override {
    SkillBaseNew::UpdateRenderPosition(interpolation);
    LFloat height = LMath::Abs(direct.y);
    // The particles take their steepness from the cone but up or down from the skill's aim: direct
    // (0.8,0.6) with an aim that points down is drawn along (0.8,-0.6).
    TurnParticles(view, {direct.x, skillData->direct.y < 0 ? -height : height});
  }

 protected:
  virtual void DoDamage() {
    LFloat opening = ToInt(skillData->ExtraValue);
    HitAlong(direct, [&](LVector2 way) { return IsInCone(direct, way, opening); });
  }

  // Strikes whoever is in DamageRange, is covered by the given shape and has no wall before him.
  // The shape judges the way from here to the target; the ray for walls follows aim and is as long
  // as that way. Cone and beam differ only in the shape they pass.
  template <class Reaches>
  void HitAlong(LVector2 aim, Reaches reaches) {
    for (Ptr<BaseObject> target :
         Backwards(Damage::DamageList(caster, skillData, logicPosition, skillData->DamageRange))) {
      LVector2 way = target->logicPosition - logicPosition;
      if (!reaches(way) || !mapRoom->qTree->RayCast(logicPosition, aim, way.Magnitude(), ColliderLayer::Wall).IsEmpty())
        continue;
      SkillUtilNew::ShowEffect(skillData->HitEffect, target->logicPosition);
      target->ReduceHpBySkill(caster, skillData, way, skillData->DamageAdd);
    }
  }

 private:
  LFloat damageTime;  // when it hits next
};

// A beam.
class BlowRect : public Blow {
  void DoDamage() override {
    LFloat width = Cells(ToInt(skillData->ExtraValue)) / 1000;
    LVector2 aim = skillData->direct;
    HitAlong(aim, [&](LVector2 way) {
      LFloat slope = aim.y / aim.x;
      // The distance of the target from the line of the beam. For aim (4,3) and a target at (4,2)
      // it is |0.75 * 4 - 2| / 1.25 = 0.8, inside a beam 2 wide.
      LFloat aside =
          aim.x == 0 ? LMath::Abs(way.x) : LMath::Abs(slope * way.x - way.y) / LMath::Sqrt(slope * slope + 1);
      // The line runs both ways from the caster; the angle leaves out those behind him.
      return aside <= width / 2 && LVector2::Angle(aim, way) < 90;
    });
  }
};

// It stands where it will strike; only its picture falls.
class Meteorite : public SkillBaseNew {
 public:
  void DelayStart() override {
    SkillBaseNew::DelayStart();
    List<int32_t> fall = WholeNumbersOf(skillData->ExtraValue);  // an angle in radians, and a height
    LFloat height = Cells(fall[1]) / 1000;
    // ExtraValue needs both numbers, and the angle must not be 0, since its tangent divides. An
    // angle of 1 starts the picture to the right by about 0.64 of the height, an angle of 2 to the
    // left by about 0.46.
    startPos = meteoritePos = meteoriteLastPos = logicPosition + LVector2(height / LMath::Tan(fall[0]), height);
    startTime = Now();
    // Puts the time limit behind the strike, which comes after DurationTime; otherwise the
    // meteorite could be gone before it lands.
    killTime += 1;
    DelayDo(skillData->DurationTime, [this] { DelayBomb(); });
  }
  void UpdateLogic() override {
    SkillBaseNew::UpdateLogic();
    // After 0.5 of a DurationTime of 2, the picture has come a quarter of the way.
    meteoritePos = LVector2::Lerp(startPos, logicPosition, (Now() - startTime) / skillData->DurationTime);
  }
  void RecordLastPos() override {
    SkillBaseNew::RecordLastPos();
    meteoriteLastPos = meteoritePos;
  }
  void LoadAssets() override {
    meteoriteObj = CreateEffect(skillData->MainEffect, logicPosition);
    // The shadow is the view, so the base class handles it at the place of the strike. The falling
    // picture has its own handle, which this class moves and destroys.
    view = CreateEffect(skillData->ShadowEffect, logicPosition);
    rangeEffect = CreateEffect(skillData->DamageRangeEffect, logicPosition);
  }
  void UpdateRenderPosition(float interpolation) override {
    SkillBaseNew::UpdateRenderPosition(interpolation);
    PlaceView(meteoriteObj, meteoriteLastPos, meteoritePos, interpolation);
  }
  void OnRemoved() override {
    SkillBaseNew::OnRemoved();
    DestroyView(meteoriteObj);
  }

 private:
  void DelayBomb() {
    Impact(skillData->DamageAdd, SubSkillReleaseType::BombOver);
    Kill();
  }

  LVector2 meteoritePos, meteoriteLastPos;
  LFloat startTime;
  Handle<Node> meteoriteObj;
};

// The caster dashes through everybody.
class Stab : public TouchingSkill {
 public:
  void StartLogic() override {
    if (Now() > killTime) return Kill();
    // The caster is moved first and the skill then takes the place he really reached, so its
    // circle stays with him if something holds him back. No time enters here: moveSpeed is the way
    // of one step.
    if (Ptr<ActorBase> actor = As<ActorBase>(caster)) actor->UpdatePosition(direct * moveSpeed);
    logicPosition = caster->logicPosition;
  }
  void ColliderEnter(Ptr<Collider> other) override {
    if (isRemove) return;
    bool isActor = bool(As<ActorBase>(other->baseObject));
    // Hit runs for every actor that is met, whether or not it ends the dash. A Bump stops only
    // where the hit counted and passes friends by; a wall ends both kinds.
    if (isActor ? Hit(other->baseObject) && EndsAtAHit() : other->colliderLayer == ColliderLayer::Wall) Kill();
  }

 private:
  virtual bool EndsAtAHit() const { return false; }
};

// The same up to the first one.
class Bump : public Stab {
  bool EndsAtAHit() const override { return true; }
};

// The caster leaps.
class Jump : public SkillBaseNew {
 public:
  void DelayStart() override {
    SkillBaseNew::DelayStart();
    constexpr Arc leap{0.4_lf, 0.4_lf, 0.8_lf, 0.8_lf};
    // Copies, because the steps below overwrite logicPosition while the arc still needs its
    // starting point.
    LVector2 from = logicPosition, to = targetPos;
    SkillUtilNew::ShowEffect(skillData->MainEffect, from);
    ContinueDo(
        skillData->DurationTime, [=, this](LFloat t) { caster->logicPosition = logicPosition = leap.At(t, from, to); },
        [=, this] {
          // Sets the exact landing point before the impact, so that the damage does not depend on
          // where the last step of the arc left him.
          caster->logicPosition = logicPosition = to;
          Impact(skillData->DamageAdd, SubSkillReleaseType::Jump);
          Kill();
        });
  }
  void LoadAssets() override {
    shadow = CreateEffect(skillData->ShadowEffect, logicPosition);
    rangeEffect = CreateEffect(skillData->DamageRangeEffect, logicPosition);
  }
  void UpdateRenderPosition(float interpolation) override {
    SkillBaseNew::UpdateRenderPosition(interpolation);
    PlaceView(rangeEffect, targetPos);
  }
};

// Only Call reads its Release entry, but all creators need the same signature to stand in one
// table.
template <class Kind>
Ptr<SkillBaseNew> CreateKind(const List<int32_t>&) {
  return Make<Kind>();
}

// From SkillType 1 on.
const SkillKind skillKinds[] = {
    {.create = CreateKind<Bullet>, .hasAngle = true},
    {CreateKind<RangeDamage>},
    {CreateKind<BombDamage>},
    {[](const List<int32_t>& entry) -> Ptr<SkillBaseNew> { return Make<Call>(entry[4]); }},
    {CreateKind<Blow>},
    {CreateKind<Meteorite>},
    {.create = CreateKind<Stab>, .isSingle = true},
    {.create = CreateKind<Jump>, .isSingle = true},
    {.create = CreateKind<Bump>, .isSingle = true},
    {CreateKind<BlowRect>},
};
}  // namespace

// The place in the table is the type: 1 gives Bullet, 10 BlowRect, while 0 and 11 give nullptr and
// release nothing. A new kind therefore goes at the end, or the later types would shift.
const SkillKind* SkillKind::Of(uint32_t skillType) {
  return skillType >= 1 && skillType <= std::size(skillKinds) ? &skillKinds[skillType - 1] : nullptr;
}
