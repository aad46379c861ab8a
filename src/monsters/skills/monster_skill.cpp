/*
 * Gives monster skills their shared steps: timed poses, a ground mark, a follow-up skill and aimed
 * blows. Pose and KillAfter both rest on DelayDo, so a skill is a chain of delayed callbacks.
 * Changes to the caster's pace are remembered and undone in OnRemoved, which overrides must
 * therefore call.
 */
#include "monsters/skills/monster_skill.h"

#include "skills/skill_util.h"

void MonsterSkill::Pose(const char* pose, LFloat seconds, Step next) {
  if (pose) caster->PlayAnimation(pose);
  DelayDo(seconds, std::move(next));
}

void MonsterSkill::ShowCasting() const {
  if (caster->isAI && caster->skillBase == this) caster->PlayAnimation(AnimationName::Skill_Attack1);
}

void MonsterSkill::ShowMark(const std::string& resName, LFloat fuse) {
  LoadView(resName, logicPosition);
  // ReadyTime 0.8, EventTime 0.2 and a fuse of 0.5 fill the mark in 1.5 s.
  FillWithin(view, skillData->ReadyTime + skillData->EventTime + fuse);
}

void MonsterSkill::KillAfter(LFloat seconds) {
  DelayDo(seconds, [this] { Kill(); });
}

void MonsterSkill::GoOnWith(uint32_t skillId) const {
  SkillUtil::UseSkill(caster, Make<SkillData>(SkillCFG::items[skillId]));
}

void MonsterSkill::SetCasterImmune(bool isImmune) { caster->actorData->isImmune.Set(isImmune, this); }

void MonsterSkill::SetCasterPace(float animationSpeed) {
  setPace = true;
  caster->SetAnimationSpeed(animationSpeed);
}

void MonsterSkill::OnRemoved() {
  SkillBase::OnRemoved();
  // Only a skill that changed the pace resets it, and only once.
  if (std::exchange(setPace, false)) caster->SetAnimationSpeed(1);
}

void MonsterSkill::AddBodyCollider() {
  const Collider2DBase& body = *caster->m_collider2DBase;
  AddCircle(body.raduis);
  m_collider2DBase->SetSize(body.raduis, body.offsetX, body.offsetY);
}

Ptr<ActorBase> MonsterSkill::AnyOrNone(const Actors& actors) { return actors.IsEmpty() ? nullptr : AnyOf(actors); }

Ptr<ActorBase> MonsterSkill::TakeAny(Actors& actors) {
  Ptr<ActorBase> drawn = AnyOrNone(actors);
  actors.Remove(drawn);
  return drawn;
}

void MonsterSkill::StrikeCone(const Actors& candidates, LFloat reach, LVector2 eye) {
  for (Ptr<ActorBase> actor : Backwards(candidates)) {
    LVector2 way = actor->logicPosition - caster->attackPos();
    // Reach and angle are measured from the attack point, but sight from `eye`.
    if (way.Magnitude() <= reach && IsInCone(attackDirect, way, skillData->Angle) && IsInSight(eye, way))
      Strike(actor, way);
  }
}
