/*
 * Drives a fist round three states: Move follows a hero's row, Attack sweeps inwards to the boss's
 * column, Back draws out to the starting column. Two fists work as a pair: the main one looks for
 * a hero and leaves him in the other's actorTarget_, and a fist that smashes something sends both
 * back. States change through SetHandStatus, which also switches the collider and sets the clock.
 * The picture follows apart from this, in UpdateRenderPosition.
 */
#include "bosses/world2_boss_hand.h"

#include "bosses/world2_boss.h"
#include "core/services/resource_manager.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_resource_item.h"
#include "scene/items/falling.h"
#include "skills/objects/shield_wall.h"

namespace {
constexpr LFloat liningStep = 0.01_lf, sweepStep = 0.04_lf, backStep = 0.02_lf;  // world units in a logic frame
constexpr LFloat fistSight = MapManager::textSize * 12;                          // from the boss
constexpr const char* fistHit = "W2BossFistHit";
}  // namespace

void World2BossHand::SetData(Ptr<ActorBase> caster_, Ptr<SkillData> skillData_, LVector2 position, bool isMainHand_) {
  caster = caster_;
  skillData = skillData_;
  isMainHand = isMainHand_;
  originPos = position;
  SetPosition(position);
  layer = LayerType::Bullet;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  m_collider2DBase->SetSize(0.2_lf, 0.2_lf, 0, 0);
  m_collider2DBase->enable = false;
  // Without a view the fist still moves and strikes; its node handles stay empty, and their users
  // test for that.
  if (!caster->view) return;
  const char* name = isMainHand ? "Boss/World2_BossHand_Left" : "Boss/World2_BossHand_Right";
  ResourceManager::Instance()->LoadAvatar(name, [&](const Prefab* look) {
    if (!look) return;
    view = look->Instantiate(nullptr);
    PlaceView(view, position);
    moveEffect = view->FindDeep("MoveEffect");
    handRender = view->FindDeep("Hand_Parts");
    hatch = view->FindDeep("Hatch");
  });
}

void World2BossHand::SetHandStatus(World2BossHandStatus status) {
  bossHandStatus = status;
  // The 2 seconds count in Move alone, as the least time between entering it here and the next
  // sweep.
  moveTime = Now() + 2;
  m_collider2DBase->enable = status == World2BossHandStatus::Attack;
  if (moveEffect) moveEffect->SetActive(status != World2BossHandStatus::Attack);
}

void World2BossHand::UpdateLogic() {
  SkillAgent::UpdateLogic();
  switch (bossHandStatus) {
    case World2BossHandStatus::Move:
      return actorTarget ? LineUp() : FindTarget();
    case World2BossHandStatus::Attack:
      return Sweep();
    case World2BossHandStatus::Back:
      return DrawBack();
  }
}

void World2BossHand::FindTarget() {
  if (!isMainHand) {
    // Taking the hero empties the slot, so one handed over is used once.
    actorTarget = std::exchange(actorTarget_, nullptr);
    return;
  }
  if (Now() <= findTargetTime) return;
  findTargetTime = Now() + 1;
  Actors heroes;
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isDead && !player->isImmune && !player->isLeave &&
        LVector2::Distance(player->actorBase->logicPosition, caster->logicPosition) < fistSight)
      heroes.Add(player->actorBase);
  // A search that finds nobody also clears what was left for the other fist.
  otherWorld2BossHand->actorTarget_ = actorTarget = heroes.IsEmpty() ? nullptr : AnyOf(heroes);
}

void World2BossHand::LineUp() {
  // Its reach ends 8 cells below its starting row. There it gives the hero up but stays in Move
  // with the clock running on, so it may sweep at the next one almost at once.
  if (LFloat lowest = originPos.y - MapManager::textSize * reachDown; logicPosition.y < lowest) {
    actorTarget = nullptr;
    logicPosition.y = lowest;
    return;
  }
  LFloat gap = actorTarget->logicPosition.y - logicPosition.y;
  // Within one step it holds still, or it would jitter about the row: a gap of 0.025 shrinks to
  // 0.015, then 0.005, and stays.
  if (LMath::Abs(gap) > liningStep) logicPosition.y += gap > 0 ? liningStep : -liningStep;
  // Time alone decides; the fist sweeps even if it has not reached the hero's row.
  if (Now() > moveTime) SetHandStatus(World2BossHandStatus::Attack);
}

void World2BossHand::Sweep() {
  // Inwards() makes the way left positive for both fists: with the boss at 5 and the right fist at
  // 6, (5 - 6) * -1 is 1, and a step takes it to 5.96.
  if ((caster->logicPosition.x - logicPosition.x) * Inwards() > 0.1_lf) {
    logicPosition.x += sweepStep * Inwards();
    return;
  }
  actorTarget = nullptr;
  SetHandStatus(World2BossHandStatus::Back);
  ShowEffect({caster->logicPosition.x, logicPosition.y}, fistHit);
}

void World2BossHand::DrawBack() {
  // Half as fast as the sweep, and it may end less than a step past its column. The row is not
  // restored: Move goes on from the row of the sweep.
  if ((logicPosition.x - originPos.x) * Inwards() > 0) logicPosition.x -= backStep * Inwards();
  else SetHandStatus(World2BossHandStatus::Move);
}

void World2BossHand::ColliderEnter(Ptr<Collider2DBase> touched) {
  if (bossHandStatus != World2BossHandStatus::Attack || !Smashes(touched)) return;
  ShowEffect(logicPosition, fistHit);
  SetHandStatus(World2BossHandStatus::Back);
  // A fist still lining up stands at its column, so it is soon back in Move, but with a fresh 2
  // seconds. Neither target is cleared here, unlike at the end of a full sweep.
  otherWorld2BossHand->SetHandStatus(World2BossHandStatus::Back);
}

bool World2BossHand::Smashes(Ptr<Collider2DBase> touched) const {
  // This acts as well as answers. The first match ends the chain, so one contact has one effect;
  // on false the fist sweeps on.
  if (Ptr<World2Boss> boss = As<World2Boss>(touched->owner)) boss->ShieldBreak();
  else if (Ptr<ActorBase> victim = Struck(touched)) Hurt(victim);
  else if (Ptr<ShieldWall> wall = As<ShieldWall>(touched->owner)) wall->Kill();
  else if (Ptr<DropIce> ice = As<DropIce>(touched->owner)) ice->Break();
  else return false;
  return true;
}

// It has followed somebody up into a corner, and would hang there for good.
void World2BossHand::ColliderWall(LVector2) {
  if (bossHandStatus != World2BossHandStatus::Attack) return;
  actorTarget = nullptr;
  SetHandStatus(World2BossHandStatus::Back);
}

// The arm reaches from a hatch in the wall to the fist's cuff.
void World2BossHand::UpdateRenderPosition(float interpolation) {
  SkillAgent::UpdateRenderPosition(interpolation);
  if (!view || !handRender || !hatch) return;
  constexpr float thickness = 0.38f, cuff = 0.34f;
  float toWall = WallBeside().ToFloat() - view->position.x, toCuff = -cuff * float(Inwards());
  // Both ends are measured from the fist. With the wall 2 to the left, toWall is -2 and toCuff
  // -0.34: the arm is 1.66 long and centred at -1.17.
  hatch->position.x = toWall;
  handRender->SetSize({std::abs(toWall - toCuff), thickness});
  handRender->position.x = (toWall + toCuff) / 2;
}

LFloat World2BossHand::WallBeside() const {
  constexpr int farthest = 20;
  // Walks outwards from the fist's own cell. A right fist in column 12 with a wall in column 16
  // takes four steps, then half a cell back inwards gives the wall's face. With no wall in 20
  // steps, the cell reached stands in for it.
  LVector2 cell = MapManager::GetGrid(logicPosition), inwards(Inwards(), 0);
  for (int i = 0; i < farthest; i++, cell -= inwards)
    if (Ptr<MapResourceItem> tile = MapManager::mapGird.Get(MapManager::Key(cell));
        tile && tile->itemType == MapEditorItemType::Wall)
      break;
  return MapManager::GetPos(cell).x + MapManager::textSize / 2 * Inwards();
}
