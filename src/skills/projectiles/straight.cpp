/*
 * Varies the straight flight by replacing single steps of the base class. Some change only the
 * size, one rebounds from walls, one returns to its caster and one sticks and waits as a bomb. The
 * pulsing ones hurt all around them in flight and leave to Pulse what each victim suffers. The
 * Start methods call the base first, because they change values that it has just set.
 */
#include "skills/projectiles/straight.h"

#include "actors/body/battle_feedback.h"
#include "map/grid/map_grid.h"
#include "skills/objects/areas.h"

void Cast_Line_Big::Start() {
  Cast_Base::Start();
  SetRadius(0.12_lf);
}

void Cast_Line_RadiusByCFG::Start() {
  Cast_Base::Start();
  SetRadius(Milli(skillData->SkillValue4));
}

void Cast_Line_PingPang::ColliderWall(LVector2 colliderPos) {
  // No damage and no Kill here, so a wall only turns it; a hit or the end of its time still stops
  // it.
  direct = Rebound(direct, MapManager::GetNormal(direct, colliderPos));
  PointView();
}

void Cast_Line_Back::Start() {
  Cast_Base::Start();
  // Thrown from inside an obstacle, it ends at once.
  if (MapManager::mapObstacles.Contains(MapManager::Key(MapManager::GetGrid(originPos)))) return Kill();
  // With a speed of 0.14 and a FlyTime of 1 it loses 0.0098 per frame, and falls below zero after
  // 15 frames.
  deceleration = speed / skillData->FlyTime * 0.07_lf;
  // A limit for the whole trip, as the way home does not look at FlyTime.
  KillAfter(10);
}

void Cast_Line_Back::UpdateLogic() {
  UpdateAction();
  if (back) return FlyHome();
  if (speed < 0) return TurnHome();
  speed -= deceleration;
  Cast_Base::UpdateLogic();
}

void Cast_Line_Back::TurnHome() {
  speed = 0;
  back = true;
}

// A step that would carry it past the caster brings it home too.
void Cast_Line_Back::FlyHome() {
  speed += 0.015_lf;
  // Aimed anew in each frame, so it finds a caster who has moved.
  LVector2 way = caster->logicPosition - logicPosition, step = way.Normalized() * MapManager::textSize * speed * 2;
  logicPosition += step;
  // With 0.3 to go and a step of 0.28, the 0.02 left count as arrived. A step longer than the way
  // gives a negative number, which passes too.
  if (way.Magnitude() - step.Magnitude() < 0.05_lf) Kill();
}

void Cast_Line_Back::Shoot(Ptr<Collider2DBase> touched) {
  Pierce(touched);
  // Actors are pierced, an obstacle sends it back early. Met on the way home, an obstacle sets its
  // speed to 0 again.
  if (touched->owner->layer == LayerType::Obstacle) TurnHome();
}

void Cast_Line_BombStone::Start() {
  Cast_Base::Start();
  // Waiting as a bomb counts too, so Duration replaces the FlyTime of the base.
  destoryTime = Now() + skillData->Duration;
}

void Cast_Line_BombStone::UpdateLogic() {
  UpdateAction();
  if (!isBomb) Fly();
  if (destoryTime < Now()) Kill();
}

void Cast_Line_BombStone::Shoot(Ptr<Collider2DBase> touched) {
  // The first touch only makes it stick; once it is a bomb, the next one sets off the full hit
  // with its damage all around.
  if (isBomb) return Cast_Base::Shoot(touched);
  if (!IsStoppedBy(touched)) return;
  if (Ptr<ActorBase> victim = Struck(touched)) Hurt(victim, direct, addPower);
  isBomb = true;
  // It flew turned along its direction, while the bomb stands unturned.
  lastEulerAngles = logicEulerAngles = {};
  LoadAssets(skillData->SubEffect);
}

void Cast_Line_BombStone::Kill() {
  Cast_Base::Kill();
  if (isBomb) ShowMissEffect();
}

// Moves first, so the pulse spreads from the new position.
void Cast_Line_Pulsing::UpdateLogic() {
  Cast_Base::UpdateLogic();
  if (!IsPulseDue()) return;
  for (Ptr<ActorBase> victim : Backwards(Struck(logicPosition, DamageRadius()))) {
    ShowBolt(skillData->SubEffect, logicPosition, victim->logicPosition);
    ShowEffect(victim->logicPosition, skillData->HitEffect);
    Pulse(victim);
  }
}

void Cast_Line_ElectricBall::Start() {
  Cast_Base::Start();
  if (caster->isAI) audioPlayer.Start(logicPosition, skillData->MusicStart, skillData->MusicLoop);
}

void Cast_Line_ElectricBall::Pulse(Ptr<ActorBase> victim) { Hurt(victim, LVector2::zero, addPower); }

void Cast_Line_ElectricBall::Kill() {
  Cast_Base::Kill();
  if (caster->isAI) BattleFeedback::SoundInSight(logicPosition, skillData->MusicOver);
}

void Cast_Line_ElectricBall::OnRemoved() {
  Cast_Base::OnRemoved();
  // Stopped at removal, so the loop ends whatever ended the ball.
  audioPlayer.Stop();
}

void Cast_Line_Sprite::Pulse(Ptr<ActorBase> victim) {
  // Only collected during the flight and paid out at the end: pulses of 12, 8 and 10 heal the
  // caster by 30 at once.
  allDamage += Drain(victim, Towards(logicPosition, victim->logicPosition), addPower);
}

void Cast_Line_Sprite::Kill() {
  Cast_Base::Kill();
  caster->AddHp(allDamage);
}

void Cast_Line_Dizzy::TargetDamage(Ptr<ActorBase> struck) {
  Cast_Base::TargetDamage(struck);
  uint32_t missChance = skillData->SkillValue3;  // of 10,000
  // A higher SkillValue3 makes the buff rarer: at 3000 about seven hits in ten bring it.
  if (LRandom::Range(0u, 10000u) > missChance) caster->AddBuff(caster, skillData->SkillValue4, plainBuffFigure);
}

void Cast_Line_PondArea::Kill() {
  Cast_Base::Kill();
  // The pond appears wherever the flight ends, be it at a victim, a wall or in the open.
  Release<PondArea>(logicPosition, LVector2::zero, addPower);
}
