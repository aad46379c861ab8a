/*
 * Settles what simple monsters do next, mostly by handing Hunt the steps for cases such as no
 * skill being ready. Cases that aren't named keep their defaults. Where a kind knows fear,
 * RunsScared is asked first, and a true answer ends the decision. The last two kinds do without
 * Hunt and combine moving and attacking themselves.
 */
#include "monsters/kinds/hunters.h"

#include "actors/body/battle_feedback.h"

namespace {
// True means that the panic step is already taken, so the caller must not hunt as well.
bool PanicsInFlames(ActorMonster& monster) {
  if (!monster.HasBuffType(BuffType::Fire)) return false;
  monster.MoveScare(3);
  return true;
}
}  // namespace

void MonsterCommon::Decide() {
  if (!RunsScared()) Hunt();
}

void MonsterGiant::Decide() {
  if (!RunsScared()) Hunt({.withoutSkill = &ActorMonster::MoveAround});
}

void MonsterLighting::Decide() { Hunt({.withoutSkill = &ActorMonster::MoveAround}); }

void MonsterMoveAway::Decide() {
  if (!RunsScared()) Hunt({.withoutSkill = &ActorMonster::MoveAway, .waiting = &ActorMonster::MoveAway});
}

void MonsterSmallYeti::Decide() {
  if (RunsScared()) return;
  Hunt({.withoutSkill = CurrHp(0, 0.5_lf) ? &ActorMonster::Idle : &ActorMonster::MoveAway,
        .waiting = &ActorMonster::MoveAway});
}

void MonsterLittleMouse::Decide() {
  // The null step replaces the default one, so nothing is done without a target.
  if (!RunsScared()) Hunt({.withoutTarget = nullptr});
}

void MonsterGoblinShield::Decide() {
  if (!RunsScared() && !PanicsInFlames(*this)) Hunt();
}

void MonsterFlyGoblin::Decide() {
  if (!RunsScared() && !PanicsInFlames(*this)) Hunt({.withoutSkill = &ActorMonster::MoveAround});
}

void MonsterGoblinArcher::Decide() {
  if (RunsScared() || PanicsInFlames(*this)) return;
  Hunt({.withoutSkill = &ActorMonster::MoveAway, .waiting = &ActorMonster::MoveAway});
}

void MonsterLittleDemon::Decide() {
  if (!RunsScared()) Hunt({.withoutSkill = IsDesperate() ? &ActorMonster::MoveAway : &ActorMonster::MoveAround});
}

bool MonsterLittleDemon::FindSkill() { return IsDesperate() ? SelectSkill(1) : ActorMonster::FindSkill(); }

void MonsterLavalBall::Decide() {
  if (RunsScared() || !FindTarget()) return;
  RandomMove();
  if (FindSkill()) MayAttack() ? Attack() : Idle();
}

void MonsterHamsterBall::UpdateLogic() {
  ActorMonster::UpdateLogic();
  if (IsLock() || RunsScared() || !FindTarget()) return;
  RunAway();
  // A cast under way blocks the next one, but not the running above.
  if (FindSkill() && !skillBase) Attack();
}

void MonsterHamsterBall::RunAway() {
  // Picks a new goal at most once a second, so he gets some way towards each.
  if (IsDue(runawayTime, 1)) movement->MoveTo(PatrolPos());
}

void MonsterHamsterBall::LoadAssetsComplete() { BattleFeedback::HeldEffect(view, "com_dustTail", {0.1f, 0.1f, 0}); }
