// Things that circle their caster, and things that travel to somebody.
#pragma once
#include "skills/skill_sub_base.h"

// It starts on its orbit in its direction, and turns by twice BulletSpeed degrees a frame.
class Orbiter : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;

 protected:
  void Start() override;
  LVector2 NextOnOrbit();  // from the centre

  LFloat speed;  // the orbit's radius in cells
  LFloat angle;
};

// It strikes the first one whom it touches, friend or foe.
class RotateBall : public Orbiter {
 public:
  using Orbiter::Orbiter;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;
  void Kill() override;
  virtual void DamageTarget() {}

 protected:
  void Start() override;
};

// It circles loosely, and bursts at its end; twice when it has struck somebody.
class RotateBird : public RotateBall {
 public:
  using RotateBall::RotateBall;
  LVector2 offset;
  LVector2 targetPos;  // what it circles, unless SkillValue3 makes it follow the caster

  void UpdateLogic() override;
  void Kill() override;
  void DamageTarget() override { HurtAround(logicPosition, DamageRadius()); }

 private:
  void Start() override;
  LVector2 NextGoal();

  LFloat flyValue = Milli(100);  // the share of its radius that a spiralling one has reached
};

// In every Interval it zaps SkillValue2 victims near it.
class RotateElectric : public Orbiter {
 public:
  using Orbiter::Orbiter;
  void UpdateLogic() override;
};

// The soul of a sacrificed friend. It flies straight on, and heals the first hero or boss in its way.
class ToCasterBall : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;
  void ColliderEnter(Ptr<Collider2DBase> touched) override;

 private:
  void Start() override;
};

// It glides to its caster and heals him.
class HpBall : public SkillAgent {
 public:
  using SkillAgent::SkillAgent;
  void SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData, LVector2 originPos, const std::string& resName);
};

// It pops out and drifts, with a nudge towards an enemy once a second. It touches nothing.
class WaterBubble : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void UpdateLogic() override;

 private:
  void Start() override;

  bool isReady = false;
  LFloat findTime;
};

struct ReflectPath {
  LVector2 point, direct, normal;
};

// It travels from point to point, and touches nothing.
class Reflect : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  List<ReflectPath> pathList;  // filled before SetData
  int transCount = 0;

  void UpdateLogic() override;
  void Kill() override;

 private:
  void Start() override;
  void TakeNextPoint();

  LFloat speed;
  ReflectPath currRock;
};
