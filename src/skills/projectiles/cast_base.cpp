/*
 * Gives projectiles their common life: Start sets collider, speed and end time, UpdateLogic moves
 * them until that time, and a touch or a wall ends them earlier. Shoot is the usual answer to a
 * touch and Pierce the one that lets the projectile fly on. Both go through the virtual
 * TargetDamage and RangeDamage, which subclasses replace to change what a hit does. Subclasses
 * that adjust the collider or the end time have to call this Start first, since it creates and
 * sets them.
 */
#include "skills/projectiles/cast_base.h"

#include "core/contacts/layer_util.h"
#include "core/simulation/action_manager.h"
#include "scene/scene_item_base.h"
#include "skills/objects/shield_wall.h"

void Cast_Base::Start() {
  layer = LayerType::Bullet;
  AddCircle(0.05_lf);
  m_collider2DBase->ignoreList.Add(caster);
  // Fly uses it twice per frame: a BulletSpeed of 2 gives 0.14, a way of 0.28 in each logic frame.
  speed = skillData->BulletSpeed * 0.07_lf;
  destoryTime = Now() + skillData->FlyTime;
  LoadAssets();
}

void Cast_Base::LoadFlyingView(const std::string& resName) {
  LoadView(resName, originPos);
  PointView();
}

void Cast_Base::PointView() {
  // Both angles get the same value, so the view snaps to the new direction instead of turning
  // through the frames between.
  lastEulerAngles = logicEulerAngles = AnglesAlong(direct);
  if (skillData->look && skillData->look->IsUpright) MirrorParticles(view, direct.x > 0);
  else TurnParticles(view, direct, -90);
}

void Cast_Base::UpdateLogic() {
  SkillSubBase::UpdateLogic();
  // Running out of time shows the MissEffect but hurts nobody, unlike the end at a wall.
  if (destoryTime >= Now()) return Fly();
  ShowMissEffect();
  Kill();
}

void Cast_Base::ColliderWall(LVector2) {
  ShowMissEffect();
  RangeDamage(nullptr);
  Kill();
}

bool Cast_Base::IsStoppedBy(Ptr<Collider2DBase> touched) const {
  Ptr<ActorBase> actor = As<ActorBase>(touched->owner);
  // Things that are no actors need only the right layer; an actor whom the caster may not hurt is
  // flown through.
  return LayerUtil::IsDamageLayer(touched->owner->layer) && (!actor || BattleUtil::CanDamage(caster, actor, skillData));
}

void Cast_Base::BreakSceneItem(Ptr<Collider2DBase> touched) {
  if (Ptr<SceneItemBase> item = As<SceneItemBase>(touched->owner)) item->Break();
}

void Cast_Base::Shoot(Ptr<Collider2DBase> touched) {
  if (!IsStoppedBy(touched)) return;
  Ptr<ActorBase> struck = Struck(touched);
  if (struck) TargetDamage(struck);
  else if (Ptr<ShieldWall> wall = As<ShieldWall>(touched->owner)) wall->Break();
  else BreakSceneItem(touched);
  // The one struck is left out, as he has had his damage above. After an obstacle this is null,
  // and nobody is spared.
  RangeDamage(struck);
  ShowMissEffect();
  TouchGround(logicPosition);
  Kill();
}

void Cast_Base::Pierce(Ptr<Collider2DBase> touched) {
  if (Ptr<ActorBase> victim = Struck(touched)) {
    RangeDamage(victim);
    TargetDamage(victim);
  }
  BreakSceneItem(touched);
  TouchGround(logicPosition);
}

void Cast_Base::AddHp() {
  // Above 1 it is a number of points, otherwise a share of the maximum: 30 heals 30, while 0.1
  // heals 50 of a maximum of 500.
  caster->AddHp(skillData->AddHp > 1 ? skillData->AddHp : skillData->AddHp * caster->actorData->maxHp);
}

void Cast_Base::TargetDamage(Ptr<ActorBase> actorObject) {
  AddHp();
  Strike(actorObject, direct, addPower);
}

void Cast_Base::RangeDamage(Ptr<ActorBase> excludeActor) {
  ShowSubEffect(logicPosition);
  HurtAround(logicPosition, DamageRadius(), addPower, excludeActor);
}

void Cast_Base::DamageTarget(Ptr<ActorBase> actorObject, uint32_t count) {
  AddHp();
  Strike(actorObject, LVector2::zero, addPower);
  // The test also keeps the unsigned count from wrapping when it starts at 0. Each repetition
  // heals the caster again.
  if (count > 1)
    ActionManager::Instance().DelayDo(skillData->Interval, [=, this] { DamageTarget(actorObject, count - 1); });
}
