// A rock that a boss lets fall on a cell. If it strikes nobody, it lies there and explodes later.
#pragma once
#include "core/simulation/lifetimes.h"
#include "scene/items/drop_stone.h"

class DropExplosiveStone : public FallingStone {
 public:
  using FallingStone::FallingStone;
  static inline auto& dropStones = PerMap<List<LVector2>>();  // cells that one is falling or lying on

  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 posGrid);
  void OnRemoved() override;

 private:
  void Warn() override;
  void Land() override;
  void Explode();
  void Burst();

  Ptr<ActorBase> _caster;
  Ptr<SkillData> skillData;
};
