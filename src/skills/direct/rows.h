// Skills that lay one thing after the other. The laying runs on global timers, and outlives them.
#pragma once
#include "skills/skill_inputs.h"

// An arc of SkillValue1 posts or mines before the caster, Angle degrees apart. While it is held he sees where.
class Skill_Shield : public SkillBaseUp {
 public:
  using SkillBaseUp::SkillBaseUp;
  void StartMagic() override;
  void UpdateLogic() override;
  void RecordLastPos() override;
  void UpdateRenderPosition(float interpolation) override;
  void CastOver() override;

 private:
  void PlanArc();
  void ShowShield(int index);
  void Lay(LVector2 pos) const;

  bool plane = false;  // released: the points stay
  std::vector<Handle<Node>> shields;
  List<LVector2> shieldsPos, shieldsLastPos;
};

enum class WaveType : uint32_t { Normal = 1, Stone, Target };

// A monster marks where his waves will rise. Whoever breaks his cast before that has wiped the marks away.
class MarkedWaves : public SkillBaseUp {
 public:
  using SkillBaseUp::SkillBaseUp;
  void CastOver() override;
  void OnRemoved() override;

 protected:
  virtual void ExecuteAttack() = 0;
  void AnnounceWaves();
  // For the wave that comes so many seconds after the first.
  void Mark(const std::string& resName, LVector2 pos, LFloat later);
  void LetGo();  // nothing breaks it any more

  std::vector<Handle<Node>> marks;
  bool isLetGo = false;
};

// A wave or a wall along the aim, cell by cell, to its length or to the end of the floor.
class Skill_Wave : public MarkedWaves {
 public:
  using MarkedWaves::MarkedWaves;
  void StartMagic() override;
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override { PlaceAimEffect(interpolation); }

 private:
  void ExecuteAttack() override;
  void ShootWave(uint32_t step);
  uint32_t Length() const { return skillData->SkillValue1; }  // in cells
  LVector2 PlaceOf(uint32_t step) const { return targetPoint + aimDirect.Normalized() * Cells(int(step)); }
  void TakeAim();

  LVector2 aimDirect, targetPoint;
};

// A monster marks some places of his target, and then a wave rises on each.
class Skill_Wave_Follow_Target : public MarkedWaves {
 public:
  using MarkedWaves::MarkedWaves;
  void StartMagic() override;

 private:
  void CreateAlarm(uint32_t count);
  void ExecuteAttack() override;
  void ShootWave(uint32_t count);
  uint32_t WaveCount() const { return skillData->SkillValue1; }

  List<LVector2> targetPoints;
};
