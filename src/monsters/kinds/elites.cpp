/*
 * Bends the common hunt with one trick for each monster here. The first kinds pick their skill by
 * a recent hit or a draw and leave the moving and striking to Hunt. The spirit has two states,
 * told apart by whether host is set: outside it decides for itself, inside it waits for an event
 * or for the loss of the buff. The tree steers its own position round its master.
 */
#include "monsters/kinds/elites.h"

#include "actors/hits/damage_math.h"
#include "bosses/world8_boss.h"
#include "core/math/bezier.h"
#include "core/math/lquaternion.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "monsters/actor_boss.h"

namespace {
constexpr LFloat reflexTime = 0.2_lf;  // seconds in which a hit is answered
}

// A hit at 10.0 selects skill 1 up to and including 10.2, and skill 0 after that.
bool MonsterOnion::FindSkill() { return SelectSkill(Now() - beHitTime <= reflexTime ? 1 : 0); }

bool MonsterElementKiller::FindSkill() { return SelectSkill(Now() - beHitTime <= reflexTime ? 0 : 1); }

void MonsterElementKiller::Decide() {
  Hunt({.withoutSkill = &ActorMonster::MoveAway, .waiting = &ActorMonster::MoveAway});
}

bool MonsterPurplePotato::FindSkillProbability() {
  constexpr uint32_t rareSkill = 5011;
  constexpr int rareChance = 3000;
  if (Now() < attackInterval) return false;
  // A reference, so clearing it empties currSkillData itself, and a skill left from an earlier
  // call can't pass for a find.
  Ptr<SkillData>& chosen = actorData->currSkillData;
  chosen = nullptr;
  // The draw is made only when the base search came up with the rare skill. A lost draw leaves
  // nothing chosen, and the next call searches again.
  if (ActorMonster::FindSkill() && chosen->Id == rareSkill && !Happens(rareChance)) chosen = nullptr;
  return bool(chosen);
}

void MonsterShadowFire::Decide() {
  if (!RunsScared()) Hunt({.outOfReach = &ActorMonster::MoveAway});
}

void MonsterAbyessLoard::AddAbyss(Ptr<BaseObject> abyss) {
  if (!abysses.Contains(abyss)) abysses.Add(abyss);
}

void MonsterAbyessLoard::DamageDie() {
  MonsterCommon::DamageDie();
  for (int i = abysses.Count() - 1; i >= 0; i--) abysses[i]->Kill();
}

void MonsterEightClaws::Init() {
  DelayDo(1, [this] {
    if (MapManager::currWorld == ParameterUInt(Tuning::EightfingerWorld))
      AddBuff(this, ParameterUInt(Tuning::EightfingerBuff), plainBuffFigure);
  });
  events.Add(EventType::EightClawsOut, {this, &MonsterEightClaws::HearOut});
  events.Add(EventType::EightClawsDie, {this, &MonsterEightClaws::HearDie});
}

void MonsterEightClaws::OnRemoved() {
  ActorMonster::OnRemoved();
  events.Clear();
}

// A host can also be rid of it without a word: he is removed, or the buff runs out.
void MonsterEightClaws::UpdateLogic() {
  if (host && (host->isRemove || !host->HasBuffType(BuffType::EightClawsSpirit))) JumpOut();
  ActorMonster::UpdateLogic();
}

void MonsterEightClaws::Decide() {
  if (host || RunsScared()) return;
  if (!FindTarget()) return Idle();
  FindSkill() && MayAttack() ? Attack() : MoveAway();
}

void MonsterEightClaws::HearOut(const EventData& event) {
  if (IsHost(event)) JumpOut();
}

void MonsterEightClaws::HearDie(const EventData& event) {
  if (!IsHost(event)) return;
  actorData->isDizzy.Set(false, this);
  DamageDie();
}

void MonsterEightClaws::Die() {
  if (host) LeaveHost();  // its loot lies where the heroes can get it
  ActorMonster::Die();
}

// It waits at the origin of the level, where nobody gets to.
void MonsterEightClaws::EnterHost(Ptr<ActorBase> newHost) {
  host = newHost;
  SetPosition(LVector2::zero);
  SetVisible(false, this);
  actorData->isDizzy.Set(true, this);
}

void MonsterEightClaws::LeaveHost() {
  // Takes the place and forgets the host in one step. The host must not be null, which the callers
  // check.
  SetPosition(std::exchange(host, nullptr)->logicPosition);
  SetVisible(true, this);
}

// LeaveHost comes first, because logicPosition is the origin until then. The spirit stays dizzy
// for the second of its flight, and on landing waits a full attack interval before it may strike.
void MonsterEightClaws::JumpOut() {
  LeaveHost();
  LVector2 from = logicPosition, to = MapManager::FindPosByRange(from, 5 * MapManager::textSize, from);
  auto fly = [=, this](LFloat t) { logicPosition = throwArc.At(LMath::Clamp01(t), from, to); };
  ContinueDo(1, fly, [this] {
    attackInterval = Now() + Milli(actorData->cfgVo->AttackInterval);
    actorData->isDizzy.Set(false, this);
  });
}

void MonsterDefenceTree::Init() {
  if (master) originDir = master->logicPosition - logicPosition;
  DelayDo(1, [this] {
    if (!actorData->isDead) Cast(0);
  });
}

// He circles over everything, and nothing pushes him out of his ring.
void MonsterDefenceTree::UpdateLogic() {
  ActorBase::UpdateLogic();
  if (!master) return;
  // Added in every update: a MoveSpeed of 500 gives 0.5 * 2 = 1 degree.
  moveAngle += Milli(actorData->cfgVo->MoveSpeed) * 2;
  LVector2 direct = LQuaternion::AngleAxis(moveAngle, LVector3::forward) * LVector3(originDir.Normalized());
  LVector2 endPos = master->logicPosition + direct * originDir.Magnitude();
  // Keeps 98% of the old place, so each update closes 2% of the gap: 10 units off become 9.8.
  logicPosition = LVector2::Lerp(endPos, logicPosition, 0.98_lf);
}

void MonsterDefenceTree::Kill() {
  ActorMonster::Kill();
  // Looked at after the base Kill, so that the tree which leaves the list empty makes the call.
  if (Ptr<World8Boss> boss = As<World8Boss>(master); boss && boss->pets.IsEmpty()) boss->DelayCallBone();
}
