// Complete skills that no line of the table of classes names: a row that wants one needs only that line.
#pragma once
#include "skills/aimed/areas_at_point.h"
#include "skills/direct/launchers.h"

class Skill_Appoint_Jump_CrossBomb : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void ExecuteAttack() override;
};

// One mine, or SkillValue1 around the point, Angle degrees apart. For those, the oldest beyond SkillValue2 go.
class Skill_Appoint_Mine : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void ExecuteAttack() override;

 private:
  void MakeRoom() const;
};

// He leaves a bomb and turns up at the farthest walkable point along the aim.
class Skill_Appoint_Move : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void StartMagic() override;
  void UpdateLogic() override;
  void ExecuteAttack() override;

 private:
  bool isFinish = false;
  LVector2 lastPos;
};

// It strikes at its end, and heals the caster for each victim of stone.
class Skill_Appoint_Petrified : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void ExecuteAttack() override;
  void Kill() override;
};

// A pulsing area. At its end a healing ball comes back.
class Skill_Appoint_PhaseBall : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;
  void Kill() override;

 private:
  void DoDamage() override;
};

// After SkillValue2 milliseconds all in it get its buffs. Friends heal as long as they sleep.
class Skill_Appoint_Sleep : public Skill_Appoint_Pulsing {
 public:
  using Skill_Appoint_Pulsing::Skill_Appoint_Pulsing;
  void ExecuteAttack() override;

 private:
  void Lull();
  void DoDamage() override;

  Actors actors;
};

// Up to SkillValue1 rushes along the aim; each hit starts the next.
template <class Input>
class SkillRushes : public Input {
 public:
  using Input::Input;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void ColliderWall(LVector2) override { this->Kill(); }

 protected:
  void BeginRushes(LFloat power);

 private:
  void Rush();

  int count = 0;
  LFloat rushPower;
  Ptr<ActorBase> damageTarget;  // whom he struck last
};

class Skill_Assault_Series : public SkillRushes<SkillBase> {
 public:
  using SkillRushes::SkillRushes;
  void StartMagic() override { BeginRushes(0); }
};

class Skill_Assault_Series_Capacity : public SkillRushes<Skill_Cast_Capacity> {
 public:
  using SkillRushes::SkillRushes;
  void DelayDestory() override {}
  void AIDoFinish() override {}
  void ExecuteAttack() override { BeginRushes(addPower); }
};

// Bouncing seekers at up to SkillValue1 victims in range.
class Skill_Cast_Capacity_Bouncy : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void ExecuteAttack() override;
};

// From the full charge on it fires by itself in every Interval.
class Skill_Cast_Capacity_Series_Slash : public Skill_Cast_Capacity {
 public:
  using Skill_Cast_Capacity::Skill_Cast_Capacity;
  void UpdateLogic() override;
  void ExecuteAttack() override;
};

// It strikes once, and blinds everybody in it.
class Skill_Fog : public SkillBaseDown {
 public:
  using SkillBaseDown::SkillBaseDown;
  void StartMagic() override;
};
