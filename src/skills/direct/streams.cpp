/*
 * Runs the held streams: a breath that fills a cone, lightning that leaps or forks, and a beam
 * that grows. Monsters begin through WindUpByAI, and until its timer has run their updates stop
 * early. After that the aim and the picture change frame by frame, while damage waits for
 * IsPulseDue. The Anger classes call Whirl before the update of their parent, to turn the aim.
 * RecordLastPos keeps the previous state, from which UpdateRenderPosition blends to the present
 * one.
 */
#include "skills/direct/streams.h"

#include "core/contacts/ephysics2d.h"

namespace {
constexpr LFloat lips = 0.04_lf;  // how far before the attack point bolts and beams begin
}

void SkillStream::WindUpByAI(const char* readyState, std::function<void()> begin) {
  caster->PlayAnimation(readyState);
  DelayDo(skillData->ReadyTime + skillData->EventTime, std::move(begin));
}

void SkillStream::FollowEnemy() {
  if (!caster->isAI) return;
  AutoLockTarget();
  FaceTowards(actorDirect);
}

bool SkillStream::Whirl() {
  // Runs during the wind-up too, when the callers skip the rest of their UpdateLogic.
  UpdateAction();
  // Ten degrees a frame, a full turn in 36 frames.
  if (isReady) endDirect = Turned(endDirect, 10);
  return isReady;
}

void Skill_Blow::StartMagic() {
  if (caster->isAI)
    return WindUpByAI(AnimationName::Skill_Loop_Attack1_Ready, [this] { AIAttack(AnimationName::Skill_Loop_Attack1); });
  LoadAssets();
  LoadAimEffect();
}

void Skill_Blow::AIAttack(const char* animationName) {
  FindNearEnemy();
  if (!target) return Kill();
  isReady = true;
  // Both are set, so the breath points at the target from its first frame. LoadAssets turns the
  // effect by attackDirect and so has to come after.
  attackDirect = endDirect = target->logicPosition - caster->attackPos();
  LoadAssets();
  caster->PlayAnimation(animationName);
}

void Skill_Blow::LoadAssets() {
  StandAtMouth();
  // Makes the last state equal to the present one, or the effect would first be drawn sweeping in
  // from an old place.
  SkillAgent::RecordLastPos();
  mainEffect = CreateEffect(skillData->MainEffect, logicPosition);
  UpdateRenderPosition(1);
}

void Skill_Blow::StandAtMouth() {
  logicPosition = Muzzle();
  logicEulerAngles = AnglesAlong(attackDirect);
}

void Skill_Blow::UpdateLogic() {
  SkillStream::UpdateLogic();
  if (IsWindingUp()) return;
  FollowEnemy();
  Blow();
  StandAtMouth();
  if (IsPulseDue()) DoDamage();
}

void Skill_Blow::Blow() const {
  LVector2 mouth = caster->attackPos();
  // Ground counts if its centre lies in range and in the cone. The half circle that Reaches grants
  // close by doesn't apply here.
  TouchGround(caster->logicPosition, 4, [&](LVector2 centre) {
    return LVector2::Distance(centre, mouth) < ShotRadius() && IsInCone(attackDirect, centre - mouth, skillData->Angle);
  });
}

// Within half a cell the cone is a half circle.
bool Skill_Blow::Reaches(LVector2 way) const {
  // A victim on the very spot has no angle and is hit. With Angle 60, one who is 45 degrees off is
  // hit at 0.4 cells but not at 2, where the limit is 30.
  LFloat off = LVector2::Angle(attackDirect, way);
  return way == LVector2::zero || (way.Magnitude() <= Cells(LFloat::half) && off <= 90) || off < skillData->Angle / 2;
}

void Skill_Blow::DoDamage() {
  LVector2 mouth = caster->attackPos();
  auto covers = [this](LVector2 way) { return Reaches(way); };
  for (Ptr<ActorBase> victim : Backwards(Struck(mouth, ShotRadius(), covers)))
    Strike(victim, victim->logicPosition - mouth);
}

void Skill_Blow::UpdateRenderPosition(float interpolation) {
  PlaceAimEffect(interpolation);
  PlaceView(mainEffect, lastPosition, logicPosition, interpolation);
  TurnView(mainEffect, lastEulerAngles, logicEulerAngles, interpolation);
  TurnParticles(mainEffect, attackDirect);
}

void Skill_Blow::OnRemoved() {
  SkillStream::OnRemoved();
  FadeOut(std::exchange(mainEffect, nullptr), 2);
}

void Skill_Blow_Anger::StartMagic() {
  WindUpByAI(AnimationName::Skill_Loop_Attack2_Ready, [this] { AIAttack(AnimationName::Skill_Loop_Attack2); });
}

void Skill_Blow_Anger::UpdateLogic() {
  if (Whirl()) Skill_Blow::UpdateLogic();
}

void Skill_Electric::StartMagic() {
  if (caster->isAI) WindUpByAI(AnimationName::Skill_Loop_Attack1_Ready, [this] { AIAttack(); });
}

void Skill_Electric::AIAttack() {
  isReady = true;
  caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
}

void Skill_Electric::UpdateLogic() {
  SkillStream::UpdateLogic();
  if (IsWindingUp()) return;
  if (IsPulseDue()) {
    FindEnemy(attackDirect);
    DoDamage();
    // Set by UpdateBolts in an earlier frame, so it may still be empty at the first pulse.
    if (targetPos) TouchGround(*targetPos);
  }
  UpdateBolts();
}

bool Skill_Electric::CanStrike(LVector2 from, LVector2 direction, LVector2 way) const {
  return IsInCone(direction, way, skillData->Angle) && IsInSight(from, way);
}

void Skill_Electric::FindEnemy(LVector2 direction) {
  findTargets.Clear();
  LVector2 source = caster->logicPosition;
  uint32_t hops = skillData->SkillValue1;
  LFloat hopRange = MilliCells(skillData->SkillValue2);
  // One victim more than hops, since the first is reached without one: SkillValue1 of 3 allows
  // four.
  while (uint32_t(findTargets.Count()) <= hops) {
    auto covers = [&](LVector2 way) { return CanStrike(source, direction, way); };
    Ptr<ActorBase> next = NearestOf(
        findTargets.IsEmpty() ? Struck(source, ShotRadius(), covers) : Prey(source, hopRange), source, direction);
    if (!next) return;
    findTargets.Add(next);
    // Has to be read before source moves on. The next leap must lie in a cone around this one, so
    // the chain keeps running forward.
    direction = next->logicPosition - source;
    source = next->logicPosition;
  }
}

Ptr<ActorBase> Skill_Electric::NearestOf(const Actors& victims, LVector2 srcPos, LVector2 norVec) const {
  Ptr<ActorBase> nearest;
  LFloat best = LFloat::MaxValue;
  for (Ptr<ActorBase> victim : Backwards(victims)) {
    LVector2 way = victim->logicPosition - srcPos;
    // The victim at the source is in findTargets and at distance 0, so without this test he could
    // be chosen again as the nearest.
    if (victim == caster || findTargets.Contains(victim)) continue;
    // The victims from Prey come without a test for cone and sight, so it is made here.
    if (way.Magnitude() >= best || !CanStrike(srcPos, norVec, way)) continue;
    nearest = victim;
    best = way.Magnitude();
  }
  return nearest;
}

void Skill_Electric::DoDamage() {
  for (Ptr<ActorBase> victim : findTargets)
    if (!victim->actorData->isDead && victim != caster) Strike(victim);
}

void Skill_Electric::UpdateBolts() {
  findTargets.RemoveAll([](Ptr<ActorBase> victim) { return victim->actorData->isDead; });
  // Hides the bolts left over from a longer chain. Bolt 0 is spared even without victims, as the
  // free bolt uses it: with three bolts and no victim, 1 and 2 are hidden.
  for (size_t i = size_t(std::max(1, findTargets.Count())); i < lightnings.size(); i++)
    if (lightnings[i]) lightnings[i]->SetActive(false);
  if (!findTargets.IsEmpty()) return ShowLightings();
  LVector2 hand = Muzzle(lips), end = FreeEnd(hand);
  // Taken before the end is moved for drawing, so the ground is touched where the ray from the
  // hand stopped.
  targetPos = end;
  // Aimed into a wall before his face it has no length and no direction: there his feet tell how far it flies.
  if (end == hand) end += FreeEnd(caster->logicPosition) - caster->logicPosition;
  DrawBolt(0, hand, end);
}

LVector2 Skill_Electric::FreeEnd(LVector2 from) const {
  EHit2D hit;
  EPhysics2D::RaycastObstacle(from, attackDirect, effectLenght, false, hit);
  return hit.hitPos;
}

void Skill_Electric::ShowLightings() {
  targetPos = caster->logicPosition;
  LVector2 from = caster->attackPos() + Towards(caster->attackPos(), findTargets[0]->logicPosition) * lips;
  for (int i = 0; i < findTargets.Count(); i++) {
    LVector2 to = findTargets[size_t(i)]->logicPosition;
    // Draws from the old end and moves it on to this victim, where the next bolt starts.
    DrawBolt(i, std::exchange(from, to), to);
  }
}

void Skill_Electric::DrawBolt(int index, LVector2 from, LVector2 to) {
  // Bolts are made when first needed and reused afterwards. Callers count up from 0, so index is
  // at most one past the last.
  if (size_t(index) == lightnings.size()) lightnings.emplace_back(KeepEffect(skillData->MainEffect, from));
  Node* bolt = lightnings[size_t(index)];
  StretchBolt(bolt, from, to);
  if (bolt) bolt->SetActive(true);
}

void Skill_Electric_Mult::FindEnemy(LVector2) {
  findTargets.Clear();
  LVector2 hand = caster->attackPos();
  uint32_t mostBolts = skillData->SkillValue1;
  auto covers = [&](LVector2 way) { return CanStrike(hand, attackDirect, way); };
  // Keeps the first ones and turns their order round: a, b, c with two bolts gives b, a.
  for (Ptr<ActorBase> victim : Struck(hand, ShotRadius(), covers))
    if (uint32_t(findTargets.Count()) < mostBolts) findTargets.Insert(0, victim);
}

void Skill_Electric_Mult::ShowLightings() {
  for (int i = 0; i < findTargets.Count(); i++) DrawBolt(i, caster->attackPos(), findTargets[size_t(i)]->logicPosition);
}

void Skill_Electric_Anger::AIAttack() {
  if (caster->actorData->isDead) return Kill();
  isReady = true;
  caster->PlayAnimation(AnimationName::Skill_Loop_Attack2);
  SkillBase::AutoLockTarget();
  if (target) endDirect = target->logicPosition - caster->attackPos();
}

void Skill_Electric_Anger::UpdateLogic() {
  if (Whirl()) Skill_Electric::UpdateLogic();
}

void Skill_Electric_Anger::OnRemoved() {
  Skill_Electric::OnRemoved();
  // Done at the removal, so a cast that is broken off clears it as well.
  caster->actorData->isAnger = false;
}

void Skill_Line::AutoLockTarget() {
  SkillStream::AutoLockTarget();
  if (target) endDirect = target->logicPosition - caster->attackPos();
}

void Skill_Line::StartMagic() {
  lerpValue = caster->isAI ? 0.95_lf : 0.7_lf;
  if (!caster->isAI) return Begin();
  WindUpByAI(AnimationName::Skill_Loop_Attack1_Ready, [this] {
    caster->PlayAnimation(AnimationName::Skill_Loop_Attack1);
    Begin();
  });
}

void Skill_Line::Begin() {
  isReady = true;
  // One common point for all four, so the first frame draws no sweep from elsewhere.
  castEffectPos = castEffectLastPos = beamEnd = lastBeamEnd = Muzzle(lips);
  LoadCastEffect(castEffectPos, 0);
  lineRenderer = KeepEffect(skillData->MainEffect, castEffectPos);
  hitEffect = KeepEffect(skillData->HitEffect, castEffectPos);
}

void Skill_Line::UpdateLogic() {
  SkillStream::UpdateLogic();
  if (IsWindingUp()) return;
  FollowEnemy();
  UpdateEffect();
}

void Skill_Line::UpdateEffect() {
  // Grows by 0.2 a frame up to the range: with 0.9 it goes from 0.8 to 0.9.
  currBeamLength = LMath::Min(ShotRadius(), currBeamLength + 0.2_lf);
  castEffectPos = Muzzle(lips);
  EHit2D hit = EPhysics2D::RaycastLine(castEffectPos, attackDirect, currBeamLength, caster, EPhysics2D::beamRadius);
  beamEnd = hit.hitPos;
  // Whatever is no actor gives null here, and then the pulse isn't asked for.
  if (Ptr<ActorBase> struck = As<ActorBase>(hit.hitObj); struck && IsPulseDue())
    DoDamage(struck, Towards(castEffectPos, beamEnd));
}

void Skill_Line::DoDamage(Ptr<ActorBase> actorBase, LVector2 dir) {
  constexpr uint32_t plain = 1, draining = 2;
  if (skillData->SkillSubType == plain) Hurt(actorBase, dir);
  else if (skillData->SkillSubType == draining) DrainAround(actorBase, dir);
  else LogWrongSubType();
}

// The caster gets a share of all that it takes. It pushes only after two seconds.
void Skill_Line::DrainAround(Ptr<ActorBase> struck, LVector2 dir) {
  ShowEffect(struck->logicPosition, skillData->SubEffect);
  // The two seconds hold back the push on the struck one alone; those around him get theirs from
  // the first pulse.
  uint32_t lost = Drain(struck, Now() - pressTime > 2 ? dir : LVector2::zero);
  for (Ptr<ActorBase> victim : Backwards(Struck(struck->logicPosition, DamageRadius())))
    if (victim != struck) lost += Drain(victim, Towards(struck->logicPosition, victim->logicPosition));
  uint32_t share = skillData->SkillValue1;  // thousandths
  // Multiplied first, as whole numbers drop the rest: 50 lost at a share of 300 gives 15, but 3
  // lost gives 0.
  caster->AddHp(lost * share / 1000);
}

void Skill_Line::RecordLastPos() {
  SkillStream::RecordLastPos();
  castEffectLastPos = castEffectPos;
  lastBeamEnd = beamEnd;
}

void Skill_Line::UpdateRenderPosition(float interpolation) {
  LFloat t = LMath::Clamp01(LFloat(interpolation));
  LVector2 from = LVector2::Lerp(castEffectLastPos, castEffectPos, t), to = LVector2::Lerp(lastBeamEnd, beamEnd, t);
  PlaceView(castEffect, from);
  PlaceView(hitEffect, to);
  DrawBeam(lineRenderer, from, to, caster->logicPosition);
}

void Skill_Line::Kill() {
  SkillStream::Kill();
  // StartMagic put the monster into its attack animation; this takes him out of it again.
  if (caster->isAI) caster->PlayAnimation(AnimationName::Idle);
}
