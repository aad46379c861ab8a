/*
 * These traps run on the logic clock instead of waiting for somebody. SetItemData first lets the
 * base load the row, then reads its own times from it, and UpdateLogic checks the clock in every
 * frame. The spikes pass through their states by comparing stateOverTime with Now(). The electric
 * trap and the beam trap wait until a delayed call sets isReady, and then act whenever IsDue says
 * so. The bubble machine puts bubbles into its own room, which move, bounce and end by themselves.
 */
#include "scene/traps/timed_traps.h"

#include "actors/body/battle_feedback.h"
#include "core/contacts/collider2d.h"
#include "core/contacts/layer_util.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "scene/traps/trap_words.h"
#include "skills/objects/trap_skills.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

using namespace Trap;

void SceneTrapLurker::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  SetCollider(LayerType::Terrain);
  // Become sets the look and the collider but not stateOverTime, so a row that starts with 3
  // (Down) changes to Up at the first update with the clock past zero.
  Become(LurkerTrapStatusType(ToUInt(Row().ParamValue1)));
}

void SceneTrapLurker::UpdateLogic() {
  constexpr LFloat warningTime = 0.5_lf;  // the tips show before they rise
  LFloat left = stateOverTime - Now();
  // Only the last half second of Down warns: with 2 seconds of Down the tips show after 1.5. Once
  // left is negative they are hidden, in the same frame in which the status changes.
  bool warns = currStatus == LurkerTrapStatusType::Down && 0 <= left && left < warningTime;
  if (std::exchange(isWarning, warns) != warns) ShowChild("Tips", warns);
  if (left < 0) ChangeStatus();
  // Runs from the end, because RemoveAt shifts the entries behind it. An actor leaves the list
  // before the stab, so one touch costs him one stab however long he stays on the cell.
  for (int i = actorList.Count() - 1; i >= 0; i--) {
    Ptr<ActorBase> actor = actorList[i];
    if (!Covers(actor->logicPosition)) continue;
    actorList.RemoveAt(i);
    Stab(*actor);
  }
}

void SceneTrapLurker::ChangeStatus() {
  using enum LurkerTrapStatusType;
  Become(currStatus == Up ? Flat : currStatus == Flat ? Down : Up);
  // Read after Become, so it is the length of the new status. It counts from Now(), not from the
  // planned end: a change due at 10.00 but made at 10.03 lets a state of 1000 last until 11.03.
  const std::string& length = currStatus == Up     ? Row().ParamValue2
                              : currStatus == Flat ? Row().ParamValue3
                                                   : Row().ParamValue4;
  stateOverTime = Now() + Milli(length);
}

void SceneTrapLurker::Become(LurkerTrapStatusType status) {
  currStatus = status;
  m_collider2DBase->enable = status == LurkerTrapStatusType::Up;
  ShowChild("UpStatus", status == LurkerTrapStatusType::Up);
  if (status != LurkerTrapStatusType::Down) ShowEffect("EnvirFX_SprickOut");
}

void SceneTrapLurker::ActorEnter(ActorBase& actor) {
  if (Covers(actor.logicPosition)) Stab(actor);
  else if (!actorList.Contains(&actor)) actorList.Add(&actor);
}

void SceneTrapLurker::Stab(ActorBase& actor) {
  BattleFeedback::Effect(actor.logicPosition, "EnvirFX_SprickHit");
  actor.ReduceHp(nullptr, ParameterText(Tuning::LurkingSpikesDamage), 0, LVector2::zero, 0, "", "");
}

void SceneTrapElectric::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  period = Milli(Row().ParamValue2);
  LFloat firstWait = Milli(Row().ParamValue1);
  DelayDo(firstWait, [this] { isReady = true; });
}

void SceneTrapElectric::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (isReady && IsDue(damageTime, period)) Effect();
}

void SceneTrapElectric::Effect() {
  const std::string &shock = Row().ParamValue3, &radius = Row().ParamValue4, &buffs = Row().ParamValue5;
  ShowEffect(shock);
  for (Ptr<ActorBase> unit : UnitsWithin(Reach(radius))) unit->AddBuff(nullptr, buffs);
}

void SceneTrapReleaseSkill::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  skillData = Make<SkillData>(SkillCFG::items[ToUInt(Row().ParamValue1)]);
  dir = Direction(Row().ParamValue2);
  LFloat pause = Milli(Row().ParamValue3), firstWait = Milli(Row().ParamValue4);
  // The pause counts from the end of the beam: a Duration of 2 seconds and a pause of 3000 give a
  // shot every 5 seconds.
  period = pause + skillData->Duration;
  Mirror();
  DelayDo(firstWait, [this] { isReady = true; });
}

void SceneTrapReleaseSkill::Mirror() {
  // Changes dir in place, so dir must have been read from the row before, and a second call would
  // turn it again.
  dir = Turned(dir, *mapRoom);
  // A zero direction, which Direction gives for an unknown side, ends up as "Down".
  ShowChild(dir.x == 0 ? (dir.y > 0 ? "Up" : "Down") : (dir.x > 0 ? "Right" : "Left"), true);
}

void SceneTrapReleaseSkill::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (isReady && IsDue(releaseTime, period)) RealeaseSkill();
}

void SceneTrapReleaseSkill::RealeaseSkill() {
  PlayAnimation("Attack");
  Make<TrapSkillLine>(mapRoom)->SetData(skillData, dir, this, logicPosition);
}

void SceneTrapBubbleMachine::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  intervalTime = Milli(Row().ParamValue2);
}

void SceneTrapBubbleMachine::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  if (!IsDue(shotTime, intervalTime)) return;
  uint32_t bubbleRow = ToUInt(Row().ParamValue3);
  Make<SceneItemBubble>(mapRoom)->SetItemData(mapRoom, bubbleRow, logicPosition);
  PlayAnimation("Attack");
}

void SceneItemBubble::SetItemData(Ptr<MapRoom> room, uint32_t sceneValueId, LVector2 pos) {
  SceneItemBase::SetItemData(room, sceneValueId, pos);
  isStatic = false;
  direct = RandomOffset(1);
  speed = Milli(Row().ParamValue3);
  SetRoundCollider(LayerType::Bullet, 0.16_lf);
  view = CreateEffect(Row().ParamValue2, pos);
  DelayDo(Milli(Row().ParamValue4), [this] { Kill(); });
}

void SceneItemBubble::UpdateLogic() {
  SceneItemBase::UpdateLogic();
  // A step for each logic frame, not scaled by time: a row value of 20 moves the bubble 0.04 units
  // a frame.
  logicPosition += 2 * (direct.Normalized() * speed);
}

void SceneItemBubble::ColliderWall(LVector2 colliderPos) {
  direct = Rebound(direct, MapManager::GetNormal(direct, colliderPos));
}

void SceneItemBubble::ColliderEnter(Ptr<Collider2DBase> other) {
  if (LayerUtil::IsWall(other->owner->layer)) ColliderWall(other->Pos);
  else SceneItemBase::ColliderEnter(other);
}

void SceneItemBubble::ActorEnter(ActorBase& actor) {
  if (IsDead(actor)) return;
  uint32_t buffId = ToUInt(Row().ParamValue6);
  // O2 takes the buff away; every other type gives it.
  if (BubbleType(ToUInt(Row().ParamValue1)) == BubbleType::O2) actor.DeleteBuff(buffId);
  else actor.AddBuff(nullptr, buffId, plainBuffFigure);
  Kill();
}

void SceneItemBubble::Kill() {
  ShowEffect(Row().ParamValue5);
  SceneItemBase::Kill();
}
