/*
 * Moves traps round a closed loop of places, with a pause at each. SetWay turns the row's texts
 * into places, speed and pause; it comes after the base set-up, since it reads logicPosition and
 * mapRoom. From then on the frame logic asks IsWaiting and, if the pause is over, calls Advance,
 * which takes a step or, at the end of a leg, picks the next place. The platform moves its riders
 * before itself. The bouncy ball leaves touching to a separate item that follows it and calls
 * Bounce.
 */
#include "scene/traps/movers.h"

#include "actors/body/battle_feedback.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "scene/traps/trap_words.h"

using namespace Trap;

void SceneTrapMover::SetWay(const std::string& offsets, const std::string& speedText, const std::string& pause) {
  offsetPosList = Offsets(offsets);
  speed = Milli(speedText);
  pauseTime = Milli(pause);
  // Mirror fills posList, from which UpdateDirect takes the first leg, so this order is fixed. A
  // second Mirror would turn the offsets again and append the places twice.
  Mirror();
  UpdateDirect();
}

void SceneTrapMover::Mirror() {
  for (LVector2& offset : offsetPosList) {
    offset = Turned(offset, *mapRoom);
    posList.Add(logicPosition + offset * MapManager::textSize);
  }
}

void SceneTrapMover::UpdateDirect() {
  nextTime = Now() + pauseTime;
  LVector2 from = posList[currIndex];
  // With three places the index runs 1, 2, 0, 1; the list must hold at least one.
  currIndex = (currIndex + 1) % posList.Count();
  direct = (posList[currIndex] - from).Normalized();
}

bool SceneTrapMover::IsWaiting() const { return nextTime >= Now(); }
// Steps below 0.06 can't jump across this window: a pace text of 20 gives 2 * 0.02 = 0.04.
bool SceneTrapMover::IsArriving() const { return LVector2::Distance(logicPosition, posList[currIndex]) < 0.03_lf; }

void SceneTrapMover::Advance() {
  if (IsArriving()) {
    // Snapping to the exact place keeps small errors from adding up over the rounds.
    logicPosition = posList[currIndex];
    UpdateDirect();
  } else {
    logicPosition += Step();
  }
}

void SceneTrapMover::SmokeAtStartAndStop() {
  // Unequal means that the noted state still holds, as in moving and not waiting. showEffect lets
  // the very first call through.
  if (showEffect && isMoving != IsWaiting()) return;
  isMoving = !IsWaiting();
  showEffect = true;
  ShowEffect("EnvirFX_MovetileSMK");
}

bool SceneTrapMoveGround::CanStand(LVector2 pos) {
  return std::ranges::any_of(sceneTrapMoveGround.Entries(), [&](auto platform) { return platform->Covers(pos); });
}

void SceneTrapMoveGround::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapMover::SetItemData(room, sceneValueId, pos);
  isStatic = false;
  sceneTrapMoveGround.Add(this);
  const std::string &pace = Row().ParamValue1, &pause = Row().ParamValue2, &offsets = Row().ParamValue3;
  SetWay(offsets, pace, pause);
}

void SceneTrapMoveGround::UpdateLogic() {
  SmokeAtStartAndStop();
  if (IsWaiting()) return;
  // Riders go first, while Covers and direct still belong to this step; Advance may already turn
  // to the next leg.
  ForEachHero([&](ActorBase& hero) {
    if (Covers(hero.logicPosition)) hero.logicPosition += RidersStep();
  });
  if (IsArriving()) BattleFeedback::SoundOfKeyInSight(logicPosition, Sounds::Platform);
  Advance();
}

// At the stop they slide on a little.
LVector2 SceneTrapMoveGround::RidersStep() const {
  if (!IsArriving()) return Step();
  LVector2 rest = posList[currIndex] - logicPosition;
  // With 0.02 left on x the platform goes 0.02 and its riders 0.04.
  return 2 * (direct.y == 0 ? LVector2(rest.x, 0) : LVector2(0, rest.y));
}

void SceneTrapMoveSnag::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapMover::SetItemData(room, sceneValueId, pos);
  isStatic = false;
  SetCollider(LayerType::Skill);
  const std::string &offsets = Row().ParamValue1, &pace = Row().ParamValue2, &pause = Row().ParamValue3;
  SetWay(offsets, pace, pause);
}

void SceneTrapMoveSnag::UpdateLogic() {
  SmokeAtStartAndStop();
  if (!IsWaiting()) Advance();
}

void SceneTrapMoveSnag::ActorEnter(ActorBase& actor) {
  // Immunity is tested first, so an immune actor doesn't use up the second.
  if (!actor.actorData->isImmune && IsDue(effectTime, 1))
    actor.ReduceHp(nullptr, ParameterText(Tuning::PendulumDamage), 0, actor.logicPosition - logicPosition, 0, "", "");
}

void SceneTrapBouncyBall::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneTrapMover::SetItemData(room, sceneValueId, pos);
  const std::string &offsets = Row().ParamValue1, &pace = Row().ParamValue2, &pause = Row().ParamValue3;
  SetWay(offsets, pace, pause);
  if (posList.Count() == 1) SetCollider(LayerType::Obstacle);
  else MapManager::SetPathData(Cell());
  Make<SceneItemBouncy>(mapRoom)->SetData(this);
}

void SceneTrapBouncyBall::UpdateLogic() {
  SceneTrapMover::UpdateLogic();
  if (!IsWaiting()) Advance();
}

void SceneTrapBouncyBall::Bounce(ActorBase& actor) {
  const std::string &buffs = Row().ParamValue4, &damage = Row().ParamValue5;
  actor.ReduceHp(nullptr, damage, 0, actor.logicPosition - logicPosition, 0, buffs, "");
  PlayAnimation("Attack");
}

void SceneItemBouncy::SetData(Ptr<SceneTrapBouncyBall> ball) {
  casterBall = ball;
  SetPosition(ball->logicPosition);
  SetCollider(LayerType::Skill, 0.21_lf);
}

void SceneItemBouncy::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  logicPosition = casterBall->logicPosition;
}

void SceneItemBouncy::ActorEnter(ActorBase& actor) {
  // One flag serves for all actors: after a bounce, whoever touches the ball within half a second
  // is ignored.
  if (std::exchange(isRecovering, true)) return;
  casterBall->Bounce(actor);
  DelayDo(0.5_lf, [this] { isRecovering = false; });
}
