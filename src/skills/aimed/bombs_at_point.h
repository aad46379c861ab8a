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
using Skill_Appoint_BombSplit = Skill_Appoint_Placing<BombJumpSplit>;
using Skill_Appoint_RangeTrigger = Skill_Appoint_Placing<RangeTrigger>;
using Skill_Appoint_ShieldPrison = Skill_Appoint_Placing<PrisonShield>;

// It throws SkillValue1 things.
class Skill_Appoint_Throwing : public Skill_Appoint_Base {
 public:
  using Skill_Appoint_Base::Skill_Appoint_Base;

 protected:
  // The point itself for a single one; for more, a ring around it that begins on this side.
  List<LVector2> LandingPoints(LVector2 firstSide) const;
};

// Each hops SkillValue2 times.
class Skill_Appoint_Jump_MultBomb : public Skill_Appoint_Throwing {
 public:
  using Skill_Appoint_Throwing::Skill_Appoint_Throwing;
  void ExecuteAttack() override;
};

class Skill_Appoint_Jump_TimerBomb : public Skill_Appoint_Throwing {
 public:
  using Skill_Appoint_Throwing::Skill_Appoint_Throwing;
  void ExecuteAttack() override;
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
