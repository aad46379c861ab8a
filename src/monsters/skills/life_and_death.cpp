/*
 * Brings pets into the room and lets monsters destroy themselves. Skill_Call picks its way of
 * summoning by sub-type, and its paths all end in Call, which makes one pet for a limited time.
 * The caster's list of pets is the shared count that decides whether an old one must go or how
 * many are missing. The death skills run on timed poses, and lurking also on a collider.
 */
#include "monsters/skills/life_and_death.h"

#include "actors/body/battle_feedback.h"
#include "map/grid/map_grid.h"
#include "skills/bombs/bombs.h"
#include "skills/bombs/thrown.h"

void Skill_Call::StartMagic() {
  enum : uint32_t { One = 1, Several, Ring, MissingOnes, MissingOnesStaying };
  constexpr uint32_t callsByAttackPose = 3009;  // an actor
  bool isOdd = caster->actorData->cfgId == callsByAttackPose;
  const char* call = isOdd ? AnimationName::Skill_Attack1 : AnimationName::Skill_Call;
  switch (skillData->SkillSubType) {
    case One:
      // The test for an empty list matters when SkillValue2 is 0: 0 >= 0 would hold, and pets[0]
      // would not exist.
      if (!caster->pets.IsEmpty() && caster->pets.Count() >= int(PetCount())) caster->pets[0]->Kill();
      return caster->isAI ? Announce(AnimationName::Skill_Call_Ready, call, [this] { CallOne(); }) : CallOne();
    case Several:
      ShowEffect(caster->logicPosition, skillData->MainEffect);
      for (uint32_t i = 0; i < PetCount(); i++) Call(PlaceNear(caster->logicPosition));
      return Kill();
    case Ring:
      SetCasterImmune(true);
      return Announce(AnimationName::Skill_Call_Ready, call, [this] { CallRing(); });
    case MissingOnes:
      return Announce(isOdd ? "" : AnimationName::Skill_Attack1_Ready, call, [this] {
        TopUp();
        Kill();
      });
    case MissingOnesStaying:
      return Pose(call, skillData->EventTime, [this] {
        TopUp();
        // Duration starts after the pets have been called, so the skill lasts EventTime plus
        // Duration.
        KillAfter(skillData->Duration);
      });
    default:
      return Kill();
  }
}

void Skill_Call::CallOne() {
  LVector2 place = PlaceNear(caster->logicPosition);
  ShowEffect(place, skillData->MainEffect);
  Call(place);
  Kill();
}

void Skill_Call::CallRing() {
  // Spokes supplies only the directions. Each is brought to length one and then stretched, so the
  // pets stand on a circle of ShotRadius.
  for (LVector2 outward : Spokes(LVector2::up, PetCount(), skillData->Angle))
    Call(caster->logicPosition + outward.Normalized() * ShotRadius());
  Kill();
}

void Skill_Call::TopUp() {
  // Counted in signed numbers: with 3 pets where 2 are wanted, missing is -1 and the loop does not
  // run, while unsigned it would wrap to a huge number. With 5 wanted, 1 present and at most 3 at
  // once, 3 are called.
  int missing = int(PetCount()) - caster->pets.Count(), mostAtOnce = int(skillData->SkillValue3);
  for (int left = std::min(missing, mostAtOnce); left > 0; left--) {
    LVector2 place = PlaceNear(caster->logicPosition);
    Call(place);
    ShowEffect(place, skillData->MainEffect);
  }
}

void Skill_Call_Walk::StartMagic() {
  LVector2 goal = MapManager::FindPosByRange(caster->logicPosition, ShotRadius());
  if (!MapManager::CanPath(goal)) return Kill();
  // Without a way UpdateLogic throws no eggs and does not wait for an arrival; the skill then
  // simply runs out its Duration.
  hasWay = MapManager::FindPath(MapManager::GetGrid(logicPosition), MapManager::GetGrid(goal)).has_value();
  caster->movement->MoveTo(goal);
  KillAfter(skillData->Duration);
}

void Skill_Call_Walk::UpdateLogic() {
  MonsterSkill::UpdateLogic();
  if (!hasWay) return;
  // Asked before the pulse, so no egg is thrown in the update that finds him arrived.
  if (caster->movement->arrive) return Kill();
  if (!IsPulseDue()) return;
  Ptr<JumpBombMonster> egg = Release<JumpBombMonster>(caster->logicPosition);
  egg->skillType = 1;
  egg->Shoot(MapManager::FindPosByRange(caster->logicPosition, Cells(2), caster->logicPosition), skillData->FlyTime);
}

void Skill_Death_Explosion::StartMagic() {
  // The caster is dead already, so unlike in other skills his death is no reason to stop.
  Pose(AnimationName::DeathExplosion, skillData->ReadyTime, [this] { DoDamage(); });
  if (skillData->SkillSubType == Blast) ShowEffect(caster->logicPosition, skillData->MainEffect, skillData->ReadyTime);
}

void Skill_Death_Explosion::DoDamage() {
  LVector2 centre = caster->logicPosition;
  if (skillData->SkillSubType == Blast) {
    ShowEffect(centre, skillData->SubEffect);
    StrikeAround(centre, DamageRadius());
    TouchGroundAround(centre, DamageRadius());
  }
  if (skillData->SkillSubType == Bombs) Release<BombJumpSplit>(centre);
  Kill();
}

void Skill_KillSelf::StartMagic() {
  if (skillData->SkillSubType == AtOnce) return AttackReady();
  if (skillData->SkillSubType != Lurking) return;
  AddCircle(MilliCells(skillData->SkillValue1));
  // The collider doubles as a flag for "not yet lit". With SkillValue2 = 4000 and a touch after 2
  // s, the timer at 4 s finds it off and does nothing.
  DelayDo(Milli(skillData->SkillValue2), [this] {
    if (m_collider2DBase->enable) AttackReady();
  });
}

void Skill_KillSelf::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (m_collider2DBase->enable && VictimOf(touched)) AttackReady();
}

void Skill_KillSelf::AttackReady() {
  // Turned off first, so that neither a further touch nor the timer lights a second fuse. Sub-type
  // AtOnce adds no circle, hence the null test.
  if (m_collider2DBase) m_collider2DBase->enable = false;
  fuse = BattleFeedback::HeldEffect(caster->view, skillData->MainEffect);
  Pose(AnimationName::Skill_Attack1_Ready, skillData->ReadyTime, [this] {
    if (IsCasterDead()) return Kill();
    Pose(AnimationName::Skill_Attack1, skillData->EventTime, [this] {
      fuse = nullptr;  // it goes out with him
      if (!IsCasterDead()) caster->DamageDie();
      Kill();
    });
  });
}

void Skill_KillSelf::OnRemoved() {
  MonsterSkill::OnRemoved();
  // Puts out the flames when the skill ends before its last step, as when the caster is killed
  // during the wind-up.
  DestroyView(fuse);
}
