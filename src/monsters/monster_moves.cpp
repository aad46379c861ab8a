// Where a monster goes.
#include "actors/body/battle_util.h"
#include "actors/hits/damage_math.h"
#include "core/math/lmath.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "monsters/actor_monster.h"

namespace {
LVector2 CellNear(LVector2 pos, int range) { return MapManager::GetPos(MapManager::FindGridByRange(pos, range)); }

// Out to the distance and at most `beyond` farther; when cornered, anywhere around the threat.
void Escape(ActorBase& actor, LVector2 threat, LFloat distance, LFloat beyond) {
  LVector2 refuge = MapManager::FindEscapePos(actor.logicPosition, threat, distance, beyond);
  // Getting his own position back means that no refuge was found. The second draw is centred on
  // the threat, so it may even lead past it.
  if (refuge == actor.logicPosition) refuge = MapManager::FindPosByRange(threat, distance + beyond);
  if (MapManager::CanPath(refuge)) actor.movement->MoveTo(refuge);
}
}  // namespace

void ActorMonster::Daze() { PlayAnimation(AnimationName::Idle); }

// A monster with a master roams around wherever the master stands now, the others around
// originPos.
LVector2 ActorMonster::PatrolPos() const {
  return MapManager::FindPosByRange(master ? master->logicPosition : originPos,
                                    MilliCells(actorData->cfgVo->PatrolRange));
}

void ActorMonster::Idle() {
  // patroTime holds the moment from which the next stroll is allowed, not that of the last one.
  if (Now() <= patroTime) return;
  patroTime = Now() + LRandom::Range(2.0_lf, 5.0_lf);
  movement->MoveTo(PatrolPos());
}

void ActorMonster::MoveTo() {
  // moveTime also paces MoveAway, MoveScare, MoveNear and MoveTeleport, so a change to what it
  // holds touches them all. From here on a target is taken for granted.
  if (!IsDue(moveTime, 0.5_lf)) return;
  LVector2 goal = targetObject->logicPosition;
  if (!MapManager::CanPath(goal)) return;
  if (actorData->cfgVo->Fly == 1) return movement->FlyTo(goal);
  movement->MoveTo(goal);
  // No way found, round too much: as far as he knows one.
  LVector2 way = goal - logicPosition;
  // arrive still being true means that the last MoveTo set nothing going. For a goal 12 away he
  // tries points at 6, 4 and 3, and stops at the first that gets him moving.
  for (int share = 2; share <= 4 && movement->arrive; share++) movement->MoveTo(logicPosition + way / share);
}

// A charge, a leap or a push has left him inside a landmark, where no way begins.
void ActorMonster::ReturnToGround() {
  if (MapManager::CanWalk(logicPosition) || !movement->arrive || actorData->cfgVo->MoveSpeed == 0) return;
  movement->FlyTo(actorData->mapRoom->NearestGround(logicPosition));
}

void ActorMonster::MoveAway() {
  if (targetObject && TargetDistance() < awayDistance && IsDue(moveTime, moveAwayIntevalTime))
    Escape(*this, targetObject->logicPosition, awayDistance, 0.5_lf);
}

void ActorMonster::MoveScare(int range) {
  if (Now() <= moveTime) return;
  // The random tenth keeps monsters that were scared together from turning in step.
  moveTime = Now() + LRandom::Range(1.0_lf, 1.1_lf);
  movement->MoveTo(CellNear(logicPosition, range));
}

void ActorMonster::MoveAround() { MoveNear(targetObject->logicPosition, 3); }

void ActorMonster::MoveNear(LVector2 pos, int range) {
  if (Now() <= moveTime) return;
  LVector2 cell = MapManager::FindGridByRange(pos, range);
  if (!MapManager::IsPath(cell)) return;
  // Set only once a usable cell is found, so a failed draw is repeated at the next call instead of
  // costing a second.
  moveTime = Now() + 1;
  movement->MoveTo(MapManager::GetPos(cell));
}

// True means that destination is filled; on false it is zero and must not be used.
bool ActorMonster::MoveTeleport(LVector2& destination) {
  destination = LVector2::zero;
  if (!IsDue(moveTime, 1)) return false;
  LVector2 goal = targetObject->logicPosition;
  if (Ptr<MapRoom> room = targetObject->actorData->mapRoom; room != actorData->mapRoom) {
    BattleUtil::EnterRoom(this, room);
    // Read after EnterRoom, so that the cell is sought around his place in the new room.
    destination = CellNear(logicPosition, 2);
    return true;
  }
  auto way = MapManager::FindPath(MapManager::GetGrid(logicPosition), MapManager::GetGrid(goal));
  int leap = ToInt(actorData->cfgVo->ParameterValue);  // cells
  // With a leap of 3, a way of 5 cells takes him to its third cell, and a way of 2 straight to the
  // goal. ParameterValue has to be at least 1.
  destination = !way ? CellNear(goal, 2) : way->Count() >= leap ? (*way)[leap - 1] : goal;
  return true;
}

void ActorMonster::MoveToTarget() { IsInReach() ? Attack() : MoveTo(); }

void ActorMonster::MoveAwayTarget() {
  if (!IsInReach()) return MoveTo();
  MoveAvoid(TargetDistance(), actorData->currSkillData->Distance * MapManager::textSize);
  Attack();
}

void ActorMonster::MoveAvoid(LFloat distance, LFloat shotRange) {
  if (!IsDue(avoidTime, 1)) return;
  // With a Distance of 5 and a shotRange of 10, he stays put from 5 on. Any nearer, he seeks a
  // place 7 to 10 away, so the retreat doesn't aim beyond his own range.
  LFloat keep = LMath::Min(actorData->currSkillData->Distance, 0.9_lf * shotRange);
  if (distance >= keep) return;
  keep = LMath::Max(keep, 0.7_lf * shotRange);
  Escape(*this, targetObject->logicPosition, keep, shotRange - keep);
}
