// Skills that put something at their point, or throw it there. It lives on by itself.
#pragma once
#include "skills/aimed/skill_appoint_base.h"
#include "skills/bombs/bombs.h"
#include "skills/objects/areas.h"
#include "skills/objects/mines.h"
#include "skills/objects/shield_wall.h"

template <class Object>
class Skill_Appoint_Placing : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void ExecuteAttack() override { Release<Object>(targetPoint); }
};

using Skill_Appoint_Bomb = Skill_Appoint_Placing<Bomb>;
using Skill_Appoint_MineFire = Skill_Appoint_Placing<MineFire>;
using Skill_Appoint_RangeTrigger = Skill_Appoint_Placing<RangeTrigger>;
using Skill_Appoint_ShieldPrison = Skill_Appoint_Placing<PrisonShield>;

class Skill_Appoint_BombSplit : public Skill_Appoint_Placing<BombJumpSplit> {
 public:
  using Skill_Appoint_Placing::Skill_Appoint_Placing;

 private:
  LFloat AimedRadius() const override { return MilliCells(skillData->SkillValue3); }
};

// It throws SkillValue1 things, and marks where each will strike.
class Skill_Appoint_Throwing : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;
  void UpdateRenderPosition(float interpolation) override;
  void CastOver() override;

 protected:
  // The point itself for a single one; for more, a ring around it that begins on this side. The rims of all blasts meet
  // at the point.
  List<LVector2> LandingPoints(LVector2 point) const;
  virtual LVector2 FirstSide() const { return endDirect; }
  virtual List<LVector2> Strikes(LVector2 point) const { return LandingPoints(point); }

 private:
  std::vector<Handle<Node>> marks;
};

// Each hops SkillValue2 times.
class Skill_Appoint_Jump_MultBomb : public Skill_Appoint_Throwing {
 public:
  using Skill_Appoint_Throwing::Skill_Appoint_Throwing;
  void ExecuteAttack() override;

 private:
  List<LVector2> Strikes(LVector2 point) const override;
};

class Skill_Appoint_Jump_TimerBomb : public Skill_Appoint_Throwing {
 public:
  using Skill_Appoint_Throwing::Skill_Appoint_Throwing;
  void ExecuteAttack() override;

 private:
  LVector2 FirstSide() const override { return LVector2::up; }
};

// Bombs; or eggs to anywhere near the caster, all at once or one in every EventTime.
class Skill_Appoint_Jump_Bomb : public Skill_Appoint_Throwing {
 public:
  using Skill_Appoint_Throwing::Skill_Appoint_Throwing;
  void StartMagic() override;
  void AIAttack() override;
  void ExecuteAttack() override;
  void Kill() override;

 private:
  enum : uint32_t { Bombs = 1, Eggs, EggVolley };
  void ThrowEgg(LVector2 from);
  void GoOnWithVolley();

  int angerShootCount = 0;  // eggs left
};
