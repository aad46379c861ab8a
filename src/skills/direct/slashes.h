// Close combat. A charge adds nothing to it.
#pragma once
#include "skills/skill_inputs.h"

// A cut through a sector of Angle degrees and ShotRange cells, which stops at walls.
template <class Input>
class SkillSlash : public Input {
 public:
  using Input::Input;

 protected:
  void Slash();
};

// Held: one in every Interval.
class Skill_Slash_Series : public SkillSlash<SkillBasePress> {
 public:
  using SkillSlash::SkillSlash;
  void StartMagic() override { LoadAimEffect(); }
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override { PlaceAimEffect(interpolation); }
};

// One at the release. Monsters only make the gesture.
class Skill_Slash_Capacity : public SkillSlash<SkillBaseCapacity> {
 public:
  using SkillSlash::SkillSlash;
  void CastOver() override;
};

// The caster vanishes, turns up beside the nearest victim and strikes him: at the release, or at the press.
class Skill_Slash_Trans : public SkillBaseCapacity {
 public:
  using SkillBaseCapacity::SkillBaseCapacity;
  void StartMagic() override;
  void CastOver() override;
  void ExecuteAttack() override;

 private:
  enum : uint32_t { AtRelease, AtPress };
  void DamageTarget(Ptr<ActorBase> victim);
  void TurnUp(Ptr<ActorBase> victim);
};
