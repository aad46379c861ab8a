/*
 * Makes an actor follow a list of points: MoveTo and FlyTo fill paths, UpdateLogic takes one step
 * towards the first of them at each call, and Stop empties the list.
 */
#include "actors/body/movement.h"

#include "actors/body/actor_base.h"
#include "core/services/animation_name.h"
#include "map/grid/map_grid.h"

namespace {
constexpr LFloat reached = 0.05_lf, shortestWay = 0.01_lf;
constexpr LFloat walkPerFrame = 0.025_lf;  // with a MoveSpeed of 1000
}  // namespace

void Movement::MoveTo(LVector2 pos) {
  if (actorBase->actorData->isDead || LVector2::Distance(pos, actorBase->logicPosition) < shortestWay) return;
  targetPos = pos;
  auto way = MapManager::FindPath(MapManager::GetGrid(actorBase->logicPosition), MapManager::GetGrid(pos));
  if (!way) return;
  paths = std::move(*way);
  arrive = false;
  // The last point found gives way to pos itself, so that he ends at the place asked for.
  if (!paths.IsEmpty()) paths.RemoveAt(size_t(paths.Count() - 1));
  paths.Add(pos);
  actorBase->PlayAnimation(AnimationName::Run);
}

void Movement::FlyTo(LVector2 pos) {
  if (actorBase->actorData->isDead) return;
  arrive = false;
  targetPos = pos;
  paths = {pos};
  actorBase->PlayAnimation(AnimationName::Run);
}

void Movement::Stop() {
  paths.Clear();
  arrive = true;
}

void Movement::UpdateLogic() {
  if (paths.IsEmpty()) return;
  const ActorData& record = *actorBase->actorData;
  // Whoever is held keeps his path and walks on afterwards.
  if (record.isDead || record.isStay || record.isFrozen || record.isDizzy) return;
  LVector2 way = paths[0] - actorBase->logicPosition;
  if (way.Magnitude() <= reached) {
    paths.RemoveAt(0);
    if (!paths.IsEmpty()) return;
    arrive = true;
    return actorBase->PlayAnimation(AnimationName::Idle);
  }
  actorBase->UpdateDirect(way);
  // A MoveSpeed of 2000 and a speed of 1 make 0.025 * 2 = 0.05 units a step.
  actorBase->logicPosition +=
      way.Normalized() * walkPerFrame * LFloat::Thousandths(record.cfgVo->MoveSpeed) * record.speed;
}
