// Posts that nobody walks through.
#pragma once
#include "core/simulation/lifetimes.h"
#include "skills/skill_sub_base.h"

// It stops one projectile.
class ShieldWall : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  static inline auto& shieldWalls = PerMap<List<Ptr<ShieldWall>>>();

  // Whether a point stands in a post, and the way out.
  static bool FixPos(LVector2 pos, LVector2& offset);
  void Break() { Kill(); }
  void Kill() override;
  void OnRemoved() override;

 protected:
  void Start() override;
};

// It hurts those whom it touches as it rises.
class ShieldWallDamage : public ShieldWall {
 public:
  using ShieldWall::ShieldWall;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
  void MoveToLayer(LayerType newLayer);

  bool canDamage = true;
};

// A trap that raises a ring of hurting posts around the first one who steps on it.
class PrisonShield : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  void Start() override;

  bool isTrigger = false;
};
