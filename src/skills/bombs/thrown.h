// Things that are thrown to a point. They fly over everything, with a shadow under them, and act where they land.
#pragma once
#include "skills/skill_sub_base.h"

class ThrownBomb : public SkillSubBase {
 public:
  using SkillSubBase::SkillSubBase;
  void Shoot(LVector2 pos, LFloat flyTime) { Throw(pos, throwArc, flyTime); }
  void UpdateRenderPosition(float interpolation) override;

 protected:
  void Start() override;
  virtual void Land();
  void Throw(LVector2 pos, Arc arc, LFloat flyTime);
  void Blast();

  Handle<Node> shadow;
  LVector2 targetPos;
};

// A monster's flies from the monster, wherever it was put.
class JumpBomb : public ThrownBomb {
 public:
  using ThrownBomb::ThrownBomb;

 private:
  void Start() override;
};

// An egg.
class JumpBombMonster : public ThrownBomb {
 public:
  using ThrownBomb::ThrownBomb;
  int skillType = 0;  // 1: the actor SkillValue1 hatches, otherwise SkillValue2

 private:
  void Start() override { LoadAssets(skillData->MainEffect); }
  void Land() override;
};

// Rings of waves spread from where it lands.
class JumpCrossBomb : public ThrownBomb {
 public:
  using ThrownBomb::ThrownBomb;

 private:
  void Start() override { LoadAssets(skillData->MainEffect); }
  void Land() override;
  void ShootWave(uint32_t ring) const;
};

// It bounces on in ever smaller hops, and bursts at each.
class JumpMultBomb : public ThrownBomb {
 public:
  using ThrownBomb::ThrownBomb;
  void Shoot(LVector2 originPos, LVector2 targetPos, int max, int count);
  // The way from one landing to the next, of which `left` are to come.
  static LVector2 NextHop(LVector2 lastHop, int left, int max) { return lastHop * (LFloat(left) / max); }

 private:
  void Land() override;

  int hops = 0, hopsLeft = 0;
};

// It lies ticking for SkillValue2 milliseconds.
class JumpTimerBomb : public ThrownBomb {
 public:
  using ThrownBomb::ThrownBomb;
  void Shoot(LVector2 pos) { ThrownBomb::Shoot(pos, skillData->FlyTime); }

 private:
  void Land() override;
};
