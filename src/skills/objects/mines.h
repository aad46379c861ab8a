// Mines go off when a victim touches them, and at the end of their time. Each sets off all others in its reach.
#pragma once
#include "core/simulation/lifetimes.h"
#include "skills/skill_sub_base.h"

class Mine : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  static inline auto& allMineList = PerMap<List<Ptr<Mine>>>();  // of all casters, the oldest first

  void Explosion();  // a Kill alone takes it away quietly
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void OnRemoved() override;

 protected:
  void Start() override;

  bool isExplosion = false;

 private:
  void BombOther() const;
};

// It leaves a burning pond on its cell.
class MineFire : public Mine {
 public:
  using Mine::Mine;
  void ShowSubEffect(LVector2) override {}  // it is the pond's view
  void Kill() override;
};
