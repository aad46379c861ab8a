/*
 * Sets off mines by touch or by time and passes the blast on. Explosion strikes around the mine,
 * and 0.2 seconds later BombOther walks allMineList, which Start and OnRemoved keep up to date.
 */
#include "skills/objects/mines.h"

#include "core/simulation/action_manager.h"
#include "map/grid/map_grid.h"
#include "skills/objects/areas.h"

void Mine::Start() {
  LoadAssets(skillData->MainEffect);
  FillWithin(view, skillData->Duration);
  allMineList.Add(this);
  AddCircle(0.1_lf);
  DelayDo(skillData->Duration, [this] { Explosion(); });
}

void Mine::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (VictimOf(touched)) Explosion();
}

void Mine::Explosion() {
  // Raised before Kill, since MineFire::Kill reads it to choose the pond. It also keeps two mines
  // in reach of each other from going off in turns for ever.
  if (std::exchange(isExplosion, true)) return;
  Kill();
  StrikeAround(logicPosition, DamageRadius());
  ShowSubEffect(logicPosition);
  ActionManager::Instance().DelayDo(0.2_lf, [this] { BombOther(); });
}

void Mine::BombOther() const {
  for (Ptr<Mine> other : Backwards(allMineList))
    if (LVector2::Distance(other->logicPosition, logicPosition) < DamageRadius()) other->Explosion();
}

void Mine::OnRemoved() {
  SkillSubBase::OnRemoved();
  allMineList.Remove(this);
}

void MineFire::Kill() {
  Mine::Kill();
  if (isExplosion) Release<PondArea>(MapManager::GetPos(MapManager::GetGrid(logicPosition)));
  else ShowEffect(logicPosition, skillData->MissEffect);
}
