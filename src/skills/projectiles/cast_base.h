// The straight projectile, and the base of all others: it flies until its time is up or it strikes something, and then
// hurts whom it struck and all around.
#pragma once
#include "skills/skill_sub_base.h"

class Cast_Base : public SkillSubBase {
 public:
  using SkillSubBase::LoadAssets;
  using SkillSubBase::SkillSubBase;

  LFloat speed;  // half of the way of a logic frame

  void LoadAssets() override { LoadFlyingView(skillData->MainEffect); }
  void UpdateLogic() override;
  void ColliderWall(LVector2 colliderPos) override;
  void ColliderEnter(Ptr<Collider2DBase> collider2DBase) override { Shoot(collider2DBase); }

  virtual void Shoot(Ptr<Collider2DBase> collider2DBase);  // it has touched something
  virtual void AddHp();                                    // heals the caster for a hit
  virtual void TargetDamage(Ptr<ActorBase> actorObject);
  virtual void RangeDamage(Ptr<ActorBase> excludeActor);

 protected:
  void Start() override;
  virtual void ShowMissEffect() const { ShowEffect(logicPosition, skillData->MissEffect); }
  // A smaller one of its own kind, out of the place where it ended.
  template <class Piece>
  Ptr<Piece> ReleasePiece(LVector2 pieceDirect, LFloat ahead, LFloat power) const {
    Ptr<Piece> piece = Make<Piece>(CasterRoom());
    piece->level = 1;
    piece->SetData(caster, skillData, logicPosition + pieceDirect * ahead, pieceDirect, power);
    return piece;
  }
  void Fly() { logicPosition += direct.Normalized() * speed * 2; }
  void LoadFlyingView(const std::string& resName);
  void PointView();  // along its flight
  void SetRadius(LFloat radius) { m_collider2DBase->SetSize(radius, 0, 0); }

  // Whether a touch stops it: an obstacle, or somebody whom it may hurt.
  bool IsStoppedBy(Ptr<Collider2DBase> touched) const;
  static void BreakSceneItem(Ptr<Collider2DBase> touched);
  void Pierce(Ptr<Collider2DBase> touched);  // a hit after which it flies on
  // A hit without a push, at least one: now and again after every Interval, also when the projectile is gone.
  void DamageTarget(Ptr<ActorBase> actorObject, uint32_t count);
};
