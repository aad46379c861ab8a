/*
 * Gives a released object its data and position before Start, which may rely on them; the helpers
 * time its end, its collider and its flight.
 */
#include "skills/skill_sub_base.h"

void SkillSubBase::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 originPos_, LVector2 direct_,
                           LFloat addPower_) {
  caster = caster_;
  skillData = skillData_;
  direct = direct_;
  addPower = addPower_;
  originPos = originPos_;
  SetPosition(originPos);
  Start();
}

void SkillSubBase::KillAfter(LFloat seconds) {
  DelayDo(seconds, [this] { Kill(); });
}

void SkillSubBase::ArmAfter(LFloat seconds) {
  m_collider2DBase->enable = false;
  DelayDo(seconds, [this] { m_collider2DBase->enable = true; });
}

void SkillSubBase::FlyArc(LVector2 from, LVector2 to, Arc arc, LFloat seconds, std::function<void()> land) {
  ContinueDo(
      seconds, [=, this](LFloat t) { logicPosition = arc.At(LMath::Clamp01(t), from, to); }, std::move(land));
}

void SkillSubBase::PlaceShadow(Node* shadow, LVector2 targetPos) const {
  if (!shadow) return;
  Vec3 at = view ? view->position : logicPosition.ToVector3(), from = originPos.ToVector3(), to = targetPos.ToVector3();
  // The height of the straight way at the view's x: from (0, 0) to (4, 2), an x of 1 gives 0.5.
  // With equal x it would divide by 0, so the view's own height stays.
  if (originPos.x != targetPos.x) at.y = from.y + (from.y - to.y) * (at.x - from.x) / (from.x - to.x);
  shadow->position = at;
}
