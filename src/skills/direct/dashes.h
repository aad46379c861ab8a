// Charged skills in which the caster himself is the weapon. He can't act meanwhile.
#pragma once
#include "skills/direct/launchers.h"

// A rush of five frames through whoever is in the way.
class Skill_Assault : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void UpdateLogic() override;
  void CastOver() override;
  void DelayDestory() override {}  // it ends with the rush,
  void AIDoFinish() override {}    // a monster's too
  void ExecuteAttack() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  enum : uint32_t { Plain, Charged, Bursting };
  void LoadAsset();
  void Rush();
};

// He rolls as a rock, SkillValue1 legs of ShotRange cells, off the walls and ever slower, and ends in a blast.
class Skill_Roll : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void StartMagic() override;
  void UpdateLogic() override;
  void CastOver() override;
  void AIDoFinish() override {}
  void ExecuteAttack() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;

 private:
  struct RockPoint {
    LFloat speed;  // half of a frame's way towards it
    LVector2 point;
  };
  void PlanPath();
  void Roll();
  void RangeDamage() const;

  List<RockPoint> pathList;  // he is heading for the first
  Actors actorBases;         // each is hit once
};

// He hides in a shell, the longer the more it was charged, and then it bursts.
class Skill_Roll_Explosion : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void UpdateLogic() override;
  void CastOver() override;
  void ExecuteAttack() override;
  void Kill() override;
};
