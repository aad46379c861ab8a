// Held skills that pour out of the caster: breath, lightning and beams.
#pragma once
#include "skills/skill_inputs.h"

class SkillStream : public SkillBasePress {
 public:
  using SkillBasePress::SkillBasePress;

 protected:
  void WindUpByAI(const char* readyState, std::function<void()> begin);
  bool IsWindingUp() const { return caster->isAI && !isReady; }
  void FollowEnemy();  // a monster turns after him
  // The step of a monster in a rage: whether it has begun. From then on the aim whirls round.
  bool Whirl();
};

// A cone of Angle degrees and ShotRange cells.
class Skill_Blow : public SkillStream {
 public:
  using SkillStream::SkillStream;
  void StartMagic() override;
  void UpdateLogic() override;
  void UpdateRenderPosition(float interpolation) override;
  void OnRemoved() override;

 protected:
  virtual void DoDamage();
  virtual bool Reaches(LVector2 way) const;
  void AIAttack(const char* animationName);

 private:
  void Blow() const;
  void StandAtMouth();
  void LoadAssets();
};

// It whirls, and hurts all round.
class Skill_Blow_Anger : public Skill_Blow {
 public:
  using Skill_Blow::Skill_Blow;
  void StartMagic() override;
  void UpdateLogic() override;
  void AutoLockTarget() override {}

 private:
  bool Reaches(LVector2) const override { return true; }
};

// A chain: the nearest one in the cone, then up to SkillValue1 more, each within SkillValue2 thousandths of a cell.
class Skill_Electric : public SkillStream {
 public:
  using SkillStream::SkillStream;
  void StartMagic() override;
  void UpdateLogic() override;

 protected:
  virtual void AIAttack();
  virtual void FindEnemy(LVector2 direction);
  virtual void ShowLightings();
  bool CanStrike(LVector2 from, LVector2 direction, LVector2 way) const;
  void DrawBolt(int index, LVector2 from, LVector2 to);

  Actors findTargets;  // those struck in this pulse, in the order of the hops

 private:
  static constexpr LFloat effectLenght = 0.8_lf;  // of a bolt that strikes nobody
  Ptr<ActorBase> NearestOf(const Actors& victims, LVector2 srcPos, LVector2 norVec) const;
  void DoDamage();
  void UpdateBolts();
  LVector2 FreeEnd(LVector2 from) const;  // of a bolt along the aim

  std::vector<Handle<Node>> lightnings;
  std::optional<LVector2> targetPos;  // where it touches the ground
};

// A bolt for each of up to SkillValue1 in the cone.
class Skill_Electric_Mult : public Skill_Electric {
 public:
  using Skill_Electric::Skill_Electric;

 private:
  void FindEnemy(LVector2 direction) override;
  void ShowLightings() override;
};

// The chain, whirling. Its end is the end of the rage. Heroes never get it going.
class Skill_Electric_Anger : public Skill_Electric {
 public:
  using Skill_Electric::Skill_Electric;
  void UpdateLogic() override;
  void AutoLockTarget() override {}
  void OnRemoved() override;

 private:
  void AIAttack() override;
};

// A beam that grows, lags behind the aim, and ends at the first thing in its way. It may drain.
class Skill_Line : public SkillStream {
 public:
  using SkillStream::SkillStream;
  void StartMagic() override;
  void AutoLockTarget() override;
  void UpdateLogic() override;
  void RecordLastPos() override;
  void UpdateRenderPosition(float interpolation) override;
  void Kill() override;

 private:
  virtual void UpdateEffect();
  virtual void DoDamage(Ptr<ActorBase> actorBase, LVector2 dir);
  void DrainAround(Ptr<ActorBase> struck, LVector2 dir);
  void Begin();

  LFloat currBeamLength;
  Handle<Node> hitEffect, lineRenderer;
  LVector2 castEffectPos, castEffectLastPos, beamEnd, lastBeamEnd;
};
