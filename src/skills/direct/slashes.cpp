/*
 * Strikes at close range, by a cut through a sector before the caster or by a jump to the nearest
 * victim. Slash runs on the pulses of the held skill and at the release of the charged one. The
 * jump passes through two timers of 0.2 s: DamageTarget hides the caster, TurnUp shows and places
 * him, and then the blow falls.
 */
#include "skills/direct/slashes.h"

#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"

namespace {
constexpr LFloat bladeOffset = 0.1_lf;
}

template <class Input>
void SkillSlash<Input>::Slash() {
  LVector2 centre = this->caster->logicPosition, aim = this->attackDirect;
  const SkillData& skill = *this->skillData;
  auto covers = [&](LVector2 way) { return IsInCone(aim, way, skill.Angle) && this->IsInSight(centre, way); };
  for (Ptr<ActorBase> victim : Backwards(this->Struck(centre, this->ShotRadius(), covers)))
    this->Strike(victim, Towards(centre, victim->logicPosition));
  this->TouchGroundInSight(centre, aim, skill.Angle);
  this->caster->PlayAnimation(AnimationName::Skill_Attack1);
  ShowAlong(skill.MainEffect, centre + aim.Normalized() * bladeOffset, aim, -90);
}

void Skill_Slash_Series::UpdateLogic() {
  SkillBasePress::UpdateLogic();
  if (IsPulseDue()) Slash();
}

void Skill_Slash_Capacity::CastOver() {
  SkillBaseCapacity::CastOver();
  Slash();
}

void Skill_Slash_Trans::StartMagic() {
  SkillBaseCapacity::StartMagic();
  if (skillData->SkillSubType == AtPress && !isRemove) ExecuteAttack();
}

void Skill_Slash_Trans::CastOver() {
  SkillBaseCapacity::CastOver();
  if (skillData->SkillSubType == AtRelease) ExecuteAttack();
}

void Skill_Slash_Trans::ExecuteAttack() {
  Ptr<ActorBase> nearest;
  LFloat best = LFloat::MaxValue;
  for (Ptr<ActorBase> victim : Backwards(Prey(caster->logicPosition, ShotRadius()))) {
    LFloat distance = LVector2::Distance(victim->logicPosition, caster->logicPosition);
    // On a tie the one met first stays, which is the later in the list, as the loop runs
    // backwards.
    if (distance >= best) continue;
    best = distance;
    nearest = victim;
  }
  // May be null: he then vanishes and turns up near his own place without a blow.
  DamageTarget(nearest);
}

void Skill_Slash_Trans::DamageTarget(Ptr<ActorBase> victim) {
  caster->SetVisible(false, this);
  ShowEffect(caster->logicPosition, skillData->MainEffect);
  ActionManager::Instance().DelayDo(0.2_lf, [this, victim] { TurnUp(victim); });
}

void Skill_Slash_Trans::TurnUp(Ptr<ActorBase> victim) {
  // Comes before the check for death, or a caster killed meanwhile would stay hidden.
  caster->SetVisible(true, this);
  if (caster->actorData->isDead) return;
  LVector2 from = caster->logicPosition;
  ShowEffect(from, skillData->SubEffect);
  LVector2 beside = victim ? victim->logicPosition : from, place = MapManager::FindPosByRange(beside, Cells(2), from);
  // If the place is refused he stays where he was, but the blow still falls.
  if (IsInSight(beside, place - beside)) caster->SetPosition(place);  // not behind a wall, or the gate of a cage
  if (!victim) return;
  caster->PlayAnimation(AnimationName::Skill_Attack1);
  caster->logicEulerAngles.y = victim->logicPosition.x < caster->logicPosition.x ? 180 : 0;
  ActionManager::Instance().DelayDo(0.2_lf, [this, victim] { Strike(victim); });
}
