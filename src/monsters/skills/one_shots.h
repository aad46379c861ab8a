// Skills that are over as soon as they are cast. What they leave lives on by itself.
#pragma once
#include "monsters/skills/monster_skill.h"

class OneShotSkill : public MonsterSkill {
 public:
  using MonsterSkill::MonsterSkill;
  void StartMagic() final;

 protected:
  virtual void Act() = 0;
  void ReleaseBursts(uint32_t count) const;
  // Up to SkillValue1 different ones within ShotRange, and never more than every second one.
  void ForSomeVictims(const std::function<void(Ptr<ActorBase>)>& act) const;
  template <class Ball>
  void ReleaseOrbiters() const;
};

// SkillValue1 bursts drift away from the caster.
class Skill_Burst : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// With the chance SkillValue3, at least SkillValue1 and fewer than SkillValue2 of them.
class Skill_Immediate_Burst : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// With the chance SkillValue2, the row's buff for up to SkillValue1 victims.
class Skill_Immediate_Petrified : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// SkillValue1 shots, an Angle apart, the first one straight up.
class Skill_Immediate_Cast_Line : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// With the chance SkillValue4, balls that bounce on SkillValue2 times.
class Skill_Immediate_Cast_Bouncy : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// A blast around the caster.
class Skill_Immediate_WaterExplosion : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// At least SkillValue1 and fewer than SkillValue2 shots, in any directions.
class Skill_Immediate_Cast_Line_Rand : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Lightning that leaps to the nearest one not yet struck, SkillValue1 times.
class Skill_Immediate_ElectricChain : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// SkillValue1 balls circle the caster.
class Skill_Immediate_RotateBall : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// The same with sparks.
class Skill_Immediate_RotateElectric : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// SkillValue1 mines around the caster.
class Skill_Immediate_Mine : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Lightning from the caster to up to SkillValue1 victims.
class Skill_Immediate_RangeLighting : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Fire under the feet of some victims.
class Skill_Immediate_FirePond : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// A bomb that splits, in the middle of the caster's cell.
class Skill_Bomb_Split : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Sets up thorns (sub-type 1), a cleanser (2), a nest (3) or a snapper (4).
class Skill_Place_Item : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Leaves a burning cell (sub-type 1) or a pond.
class Skill_Death_Pond : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// The caster's friends of the MonsterType SkillValue1 lose the row's buff.
class Skill_Death_RoomRange : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};

// Only to be seen.
class Skill_Death_Create : public OneShotSkill {
 public:
  using OneShotSkill::OneShotSkill;
  void Act() override;
};
