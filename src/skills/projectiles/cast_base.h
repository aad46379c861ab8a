// The straight projectile, and the base of all others: it flies until its time is up or it strikes something, and then
// hurts whom it struck and all around.
#pragma once
#include "skills/skill_sub_base.h"

class Cast_Base : public SkillSubBase {
 public:
  using SkillSubBase::LoadAssets;
  using SkillSubBase::SkillSubBase;

  LFloat speed;  // half of the way of a logic frame

  void LoadAssets() override;
  void UpdateLogic() override;
  void ColliderWall(LVector2 colliderPos) override;
  void ColliderEnter(Ptr<Collider2DBase> collider2DBase) override { Shoot(collider2DBase); }

  virtual void Shoot(Ptr<Collider2DBase> collider2DBase);  // it has touched something
  virtual void AddHp();                                    // heals the caster for a hit
  virtual void TargetDamage(Ptr<ActorBase> actorObject);
  virtual void RangeDamage(Ptr<ActorBase> excludeActor);

 protected:
  void Start() override;
  void Fly() { logicPosition += direct.Normalized() * speed * 2; }
  void PointView();  // along its flight
  void SetRadius(LFloat radius) { m_collider2DBase->SetSize(radius, 0, 0); }

  // Whether a touch stops it: an obstacle, or somebody whom it may hurt.
  bool IsStoppedBy(Ptr<Collider2DBase> touched) const;
  static void BreakSceneItem(Ptr<Collider2DBase> touched);
  // A hit without a push, now and again after every Interval, also when the projectile is gone.
  void DamageTarget(Ptr<ActorBase> actorObject, uint32_t count);
};
