// Projectiles that turn towards somebody in every frame.
#pragma once
#include "skills/projectiles/cast_base.h"

class Cast_Follow_Normal : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  Ptr<ActorBase> followTarget;

  void UpdateLogic() override;
  virtual void Follow() { Seek(nullptr); }

 protected:
  bool HasLostTarget() const;
  void Seek(Ptr<ActorBase> excluded);
  void Steer();
};

// After a hit a copy leaves the victim for the next one. It passes obstacles.
class Cast_Follow_Bouncy : public Cast_Follow_Normal {
 public:
  using Cast_Follow_Normal::Cast_Follow_Normal;
  uint32_t level = 3;  // hits left, its own among them

  void Follow() override { Seek(damageActor); }
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void TargetDamage(Ptr<ActorBase> struck) override;
  void AddHp() override;

 private:
  void BouncyBall();

  Ptr<ActorBase> damageActor;  // whom the last copy struck
  Ptr<ActorBase> actorObject;  // whom this one did
};

// Bound to one target. It sticks where it ends, and bursts SkillValue2 milliseconds later.
class Cast_Follow_Delay : public Cast_Follow_Normal {
 public:
  using Cast_Follow_Normal::Cast_Follow_Normal;
  void Follow() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  void Burst();

  LVector2 endPos;
  bool isEnd = false;  // it has touched something, and steers no more
};

// It hits SkillValue2 times.
class Cast_Follow_Multi : public Cast_Follow_Normal {
 public:
  using Cast_Follow_Normal::Cast_Follow_Normal;
  void TargetDamage(Ptr<ActorBase> struck) override { DamageTarget(struck, skillData->SkillValue2); }
};

// It ends in a ring of smaller ones.
class Cast_Follow_Split : public Cast_Follow_Normal {
 public:
  using Cast_Follow_Normal::Cast_Follow_Normal;
  int level = 0;  // 1: a piece

  void LoadAssets() override { level ? LoadFlyingView(skillData->PreEffect) : Cast_Base::LoadAssets(); }
  void Kill() override;
};
