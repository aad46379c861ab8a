/*
 * Throws bombs or eggs from the caster to one point or a ring of points, and shows where the bombs
 * will strike. LandingPoints turns a point into the ring: Strikes feeds it the moving aim for the
 * marks, and ExecuteAttack feeds it targetPoint for the bombs, so the two agree. What is thrown
 * acts by itself once released. The egg skills pick random points instead, and a volley keeps
 * itself going by timer until its eggs run out.
 */
#include "skills/aimed/bombs_at_point.h"

#include "core/simulation/action_manager.h"
#include "skills/bombs/thrown.h"

void Skill_Appoint_Throwing::UpdateRenderPosition(float interpolation) {
  Skill_Appoint_Base::UpdateRenderPosition(interpolation);
  if (!aimEffect) return;
  List<LVector2> strikes = Strikes(LVector2::Lerp(aimEffectLastPos, aimEffectPos, LFloat(interpolation)));
  for (size_t i = 0; int(i) < strikes.Count(); i++) {
    // The first mark is the aim effect itself; the others are made once, when the list first gets
    // that long, and afterwards only moved.
    if (i == marks.size()) marks.emplace_back(i ? KeepEffect(skillData->AimEffect, strikes[i]) : aimEffect.Get());
    PlaceView(marks[i], strikes[i]);
  }
}

void Skill_Appoint_Throwing::CastOver() {
  Skill_Appoint_Base::CastOver();
  for (Node* mark : marks) DestroyView(mark);
}

List<LVector2> Skill_Appoint_Throwing::LandingPoints(LVector2 point) const {
  uint32_t count = skillData->SkillValue1;
  if (count == 1) return {point};
  List<LVector2> points;
  for (LVector2 side : Spokes(FirstSide().Normalized(), count, RingStep(count)))
    points.Add(point + side * skillData->DamageRange * MapManager::textSize);
  return points;
}

void Skill_Appoint_Jump_MultBomb::ExecuteAttack() {
  LVector2 from = caster->logicPosition;
  int hops = int(skillData->SkillValue2);
  for (LVector2 point : LandingPoints(targetPoint)) Release<JumpMultBomb>(from)->Shoot(from, point, hops, hops);
}

List<LVector2> Skill_Appoint_Jump_MultBomb::Strikes(LVector2 point) const {
  List<LVector2> strikes;
  int hops = int(skillData->SkillValue2);
  for (LVector2 at : LandingPoints(point)) {
    // Walks the same hops as JumpMultBomb. With 3 hops and a first way of 9, the strikes lie 9, 15
    // and 17 from the caster: the ways are 9, then 9 * 2/3 = 6, then 6 * 1/3 = 2.
    LVector2 way = at - caster->logicPosition;
    for (int left = hops; left > 0; at += way) {
      strikes.Add(at);
      way = JumpMultBomb::NextHop(way, --left, hops);
    }
  }
  return strikes;
}

void Skill_Appoint_Jump_TimerBomb::ExecuteAttack() {
  for (LVector2 point : LandingPoints(targetPoint))
    Release<JumpTimerBomb>(caster->logicPosition, attackDirect)->Shoot(point);
}

void Skill_Appoint_Jump_Bomb::StartMagic() {
  Skill_Appoint_Base::StartMagic();
  angerShootCount = int(skillData->SkillValue1);
}

void Skill_Appoint_Jump_Bomb::AIAttack() {
  bool isVolley = skillData->SkillSubType == EggVolley && angerShootCount > 0;
  caster->PlayAnimation(isVolley ? AnimationName::Skill_Loop_Attack1 : AnimationName::Skill_Attack1);
  targetPoint = RandomPoint(caster->logicPosition, ShotRadius());
  ActionManager::Instance().DelayDo(skillData->EventTime, [this, isVolley] {
    ExecuteAttack();
    // A volley is still throwing here; GoOnWithVolley kills the skill with its last egg.
    if (!isVolley) AIFinish();
  });
}

void Skill_Appoint_Jump_Bomb::ExecuteAttack() {
  switch (skillData->SkillSubType) {
    case Bombs:
      for (LVector2 point : LandingPoints(targetPoint))
        Release<JumpBomb>(caster->logicPosition, attackDirect)->Shoot(point, skillData->FlyTime);
      return;
    case Eggs:
      for (uint32_t i = 0, eggs = skillData->SkillValue1; i < eggs; i++) ThrowEgg(caster->logicPosition);
      return Kill();
    case EggVolley:
      return GoOnWithVolley();
  }
}

void Skill_Appoint_Jump_Bomb::ThrowEgg(LVector2 from) {
  // Replaces the aimed point, so each egg gets a random one of its own.
  targetPoint = RandomPoint(caster->logicPosition, ShotRadius());
  Release<JumpBombMonster>(from, attackDirect)->Shoot(targetPoint, skillData->FlyTime);
}

void Skill_Appoint_Jump_Bomb::GoOnWithVolley() {
  if (angerShootCount < 1) return;
  ThrowEgg(caster->attackPos());
  // The first egg goes at once, so 3 eggs take two EventTimes, and the skill ends with the third.
  if (--angerShootCount == 0) return Kill();
  DelayDo(skillData->EventTime, [this] { GoOnWithVolley(); });
}

void Skill_Appoint_Jump_Bomb::Kill() {
  if (isRemove) return;
  Skill_Appoint_Base::Kill();
  if (skillData->SkillSubType == EggVolley) caster->PlayAnimation(AnimationName::Idle);
}
