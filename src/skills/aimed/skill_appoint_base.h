// Skills that act at a point. A hero moves a marker there and lets go; a monster takes any point near him.
#pragma once
#include "map/grid/map_grid.h"
#include "skills/skill_inputs.h"

class Skill_Appoint_Base : public SkillBaseUp {
 public:
  using SkillBaseUp::SkillBaseUp;

  static constexpr LFloat paramValue = 0.4_lf;  // the share of ShotRange at which an aim of length 1 puts the point
  LVector2 targetPoint;

  void StartMagic() override;
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void CastOver() override;
  virtual void AIAttack();
  virtual void ExecuteAttack() {}  // at targetPoint

 protected:
  virtual void AIFinish() { ReleaseByAI(); }  // after a monster's ExecuteAttack
  LVector2 AimedPoint(LFloat range) const {
    return caster->logicPosition + endDirect * range * MapManager::textSize * paramValue;
  }
  LVector2 RandomPoint(LVector2 around, LFloat range) const;  // a walkable one, or `around`
};
