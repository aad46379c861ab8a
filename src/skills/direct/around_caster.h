// Skills of a tap. They need no aim, and work around their caster.
#pragma once
#include "skills/pull.h"
#include "skills/skill_inputs.h"

// An area that hurts in every Interval and heals its caster.
class Skill_Range : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override { pull.Enter(caster, touched); }
  void ColliderExit(Ptr<Collider2DBase> touched) override { pull.Exit(touched); }

 private:
  enum : uint32_t { Staying = 1, Following, Pulling, Halo };
  void AIAttack();
  void DoDamage();

  Pull pull;
  bool isAIOk = false;  // it works
};

// Its buffs for the caster, or for all in range.
class Skill_Buff : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;
};

// The buff SkillValue1 for all in range, and a bomb at the caster's feet.
class Skill_Bomb : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;
};

// SkillValue1 birds, about Angle degrees apart.
class Skill_Fly_Bird : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;

 private:
  void ExecuteAttack();
};

// The hero's second form, with the buff SkillValue2. It heals those around him in every Interval.
class Skill_Transformers : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;
  void UpdateLogic() override;
  void OnRemoved() override;
  bool IsUponCaster() const override { return true; }

 private:
  void ShowForm(bool isSecond) const;
};
