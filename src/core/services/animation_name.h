// The names of the animation states that rules and windows play by name. Rigs name theirs the same way: the gesture of
// assets/Rigs/Figure.xml that lists a state says what it looks like. With "_Ready" a figure cowers, glows and trembles
// until the next state. An Attack, Bump or Call lunges once, a Skill_Loop_Attack leans forward and pours on and on.
// Anger, Roar, Earthquake and Weather swell and shake.
#pragma once
#include <array>

// clang-format off
#define ANIMATION_NAMES(NAME) \
  NAME(Run) NAME(Idle) NAME(Death) NAME(Stand) NAME(Up) NAME(Grow) NAME(Jump) NAME(Pull) NAME(Roar) NAME(Avoid) \
  NAME(Dizzy) NAME(Learn) NAME(Sleep) NAME(Awake) NAME(Alive) NAME(Broken) NAME(Revive) NAME(CastUp) NAME(CastDown) \
  NAME(QuickRun) NAME(Disappear) NAME(DeathExplosion) NAME(Rise) NAME(Anger) NAME(Hide) NAME(EggsIdle) \
  NAME(EggsBroken) NAME(Npc2Boss) NAME(Earthquake) NAME(Weather) NAME(Idle2) NAME(JumpReady) NAME(Flying) \
  NAME(Fall) NAME(Stay1) NAME(Stay2) NAME(Stay3) NAME(Skill_Bump) NAME(Skill_Bump_Ready) NAME(Skill_Call) \
  NAME(Skill_Call_Ready) NAME(Normal_Attack1) NAME(Normal_Attack1_Ready) NAME(Normal_Attack2) \
  NAME(Normal_Attack2_Ready) NAME(Skill_Attack1) NAME(Skill_Attack1_Hold) NAME(Skill_Attack1_Ready) \
  NAME(Skill_Attack2) NAME(Skill_Attack2_Ready) NAME(Skill_Loop_Attack1) NAME(Skill_Loop_Attack1_Ready) \
  NAME(Skill_Loop_Attack2) NAME(Skill_Loop_Attack2_Ready) NAME(Skill_Attack3) NAME(Skill_Attack3_Ready) \
  NAME(AttackReady) NAME(Attack1) NAME(Attack1Ready) NAME(Attack2) NAME(Attack2Ready) NAME(RotatingAttack) \
  NAME(RotatingAttackReady) NAME(HeroSkillAttackMove) NAME(HeroSkillAttackStand) NAME(HeroShootAttackMove) \
  NAME(HeroShootAttackStand) NAME(HeroAssaultAttackMove) NAME(HeroAssaultAttackStand) NAME(FastRun)
// clang-format on

struct AnimationName {
#define NAME(name) static constexpr const char* name = #name;
  ANIMATION_NAMES(NAME)
#undef NAME
#define NAME(name) name,
  static constexpr std::array all = {ANIMATION_NAMES(NAME)};
#undef NAME
};
