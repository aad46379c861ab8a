/*
 * Drops a rock on a cell and lets it go off in one of two ways. SetData places it and starts both
 * the fall and the fuse. Land strikes whoever is below and bursts the rock, or leaves it as an
 * obstacle until Explode. Both ways end in Burst, and the removal takes the cell out of
 * dropStones.
 */
#include "scene/items/drop_explosive_stone.h"

#include "actors/body/battle_util.h"
#include "bosses/world7_boss.h"
#include "map/grid/map_grid.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

namespace {
constexpr LFloat fallRadius = Cells(1), blastRadius = Cells(1.5_lf);
}

void DropExplosiveStone::SetData(Ptr<ActorBase> caster, Ptr<SkillData> skillData_, LVector2 posGrid) {
  constexpr uint32_t row = 80002;
  _caster = caster;
  skillData = skillData_;
  // Has to come before Fall, which switches off the collider that is set up here.
  SetItemData(caster->actorData->mapRoom, row, MapManager::GetPos(posGrid));
  dropStones.Add(posGrid);
  if (Ptr<World7Boss> boss = As<World7Boss>(caster)) boss->w7BossStones.Add(this);
  LFloat fuse = Milli(skillData->SkillValue4);
  // Fall returns the seconds until Land, 2 or 3, so a fuse of 1.5 ends 3.5 or 4.5 seconds from
  // now.
  DelayDo(Fall("W7_Boss_FallRock") + fuse, [this] { Explode(); });
}

void DropExplosiveStone::Warn() { ShowReach(skillData->SubEffect, logicPosition, fallRadius, fallSeconds); }

void DropExplosiveStone::Land() {
  List<Ptr<ActorBase>> below = BattleUtil::DamageList(_caster, skillData, logicPosition, fallRadius);
  if (below.IsEmpty()) return BlockCell();
  for (Ptr<ActorBase> target : below) target->ReduceHp(_caster, skillData, LVector2::zero, 0);
  Burst();
}

void DropExplosiveStone::Explode() {
  for (Ptr<ActorBase> target : Backwards(BattleUtil::DamageList(_caster, skillData, logicPosition, blastRadius)))
    target->ReduceHp(nullptr, skillData->SkillValue3, 0, "", "");
  ShowReach(skillData->CastEffect, logicPosition, blastRadius);
  Burst();
}

// Kill leaves the boss's list alone: he walks it when he dies.
void DropExplosiveStone::Burst() {
  if (Ptr<World7Boss> boss = As<World7Boss>(_caster)) boss->w7BossStones.Remove(this);
  Kill();
}

void DropExplosiveStone::OnRemoved() {
  FallingStone::OnRemoved();
  dropStones.Remove(Cell());
}
