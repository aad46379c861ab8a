// Projectiles that release more at every end. A piece is of the same class, with level 1, and wears the PreEffect.
#pragma once
#include "skills/projectiles/cast_base.h"

// SkillValue2 pieces all round, which pass whom it struck.
class Cast_Line_Split : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  int level = 0;

  void LoadAssets() override { LoadFlyingView(level ? skillData->PreEffect : skillData->MainEffect); }
  void TargetDamage(Ptr<ActorBase> struck) override;
  void Kill() override;

 private:
  void Start() override;

  Ptr<ActorBase> target;
};

// Pieces on the diagonals, and waves along the axes as far as there is floor. The pieces send waves too.
class Cast_Line_Split_CrossBomb : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  int level = 0;

  void LoadAssets() override { LoadFlyingView(level ? skillData->PreEffect : skillData->MainEffect); }
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  void ShootWave(uint32_t ring);

  List<int> directs;  // rays that have met a wall
  Ptr<BaseObject> lastContactObject;
};

// Widening rings of SkillValue2 waves.
class Cast_Line_Split_Wave : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  void Kill() override;

 private:
  void ShootWave(uint32_t ring);
};

class Cast_Line_Split_Follow_Wave : public Cast_Line_Split_Wave {
 public:
  using Cast_Line_Split_Wave::Cast_Line_Split_Wave;
};

// SkillValue4 pieces hop away, touch nothing, and burst where they land.
class Cast_Line_Split_Jump : public Cast_Base {
 public:
  using Cast_Base::Cast_Base;
  int level = 0;

  void LoadAssets() override { LoadFlyingView(level ? skillData->PreEffect : skillData->MissEffect); }
  void UpdateLogic() override;
  void Kill() override;

 private:
  void Start() override;
  void ShowMissEffect() const override {}  // it is the ball's view
  void SplitBall();
};
