/*
 * Carries out what all fighters share: the upkeep of each logic step, single steps over the map,
 * the place where shots begin, the speed factor and a digest of the record. SetData must come
 * before all of these but the digest, because they work on actorData. UpdateLogic lets the buffs
 * act first, then decays their figures, and moves the body last. Speed changes are stored under
 * the key of their source, and each change recomputes the one factor.
 */
#include "actors/body/actor_base.h"

#include "actors/body/accessory_type.h"
#include "core/contacts/collider2d.h"
#include "core/math/lmath.h"
#include "core/services/animation_name.h"
#include "core/simulation/measures.h"
#include "data/tables/cells.h"
#include "map/grid/map_grid.h"

ActorBase::ActorBase(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_), movement(Make<Movement>(this)) {
  mapRoom = mapRoom_;
  layer = LayerType::Actor;
}

// The record must already have its table row, as ActorData::SetData gives it. Sizes stand there in
// thousandths, so a ColliderSize of 350 becomes 0.35.
void ActorBase::SetData(Ptr<ActorData> actorData) {
  this->actorData = actorData;
  const ActorVo& row = *actorData->cfgVo;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Circle, this);
  m_collider2DBase->SetSize(LFloat::Thousandths(row.ColliderSize), LFloat::Thousandths(row.ColliderOffsetX),
                            LFloat::Thousandths(row.ColliderOffsetY));
  attackOffsetPos = {LFloat::Thousandths(row.AttackPosOffsetX), LFloat::Thousandths(row.AttackPosOffsetY)};
  UpdateLevel();
}

void ActorBase::UpdateLogic() {
  BaseObject::UpdateLogic();
  const auto& buffs = actorData->buffValues;
  // A buff may remove itself or others while it updates. Walking backwards with a second check of
  // the index survives this: if the buff at 4 leaves only two of five, 3 and 2 are skipped and 1
  // follows.
  for (int i = buffs.Count() - 1; i >= 0; i--)
    if (i < buffs.Count()) buffs[i]->UpdateLogic();
  if (deltaTime < Now()) DecayBuffFigures();
  movement->UpdateLogic();
}

// Once a logic second.
void ActorBase::DecayBuffFigures() {
  // Counted from now rather than from the last due time, so a late step decays once and doesn't
  // catch up.
  deltaTime = Now() + 1;
  for (auto& [key, figure] : actorData->buffFigures) {
    // Must match the names that ActorData::SetData writes: the figure "Buff101" finds its decay
    // under "Buff101Reduce".
    uint32_t decay = actorData->buffFiguresReduceConfig[key + "Reduce"];
    // The figures are unsigned. Without the comparison, 30 less 50 would wrap to a huge number
    // instead of stopping at 0.
    figure = figure > decay ? figure - decay : 0;
  }
}

bool ActorBase::UpdatePosition(LVector2 offset) {
  LVector2 from = logicPosition, to = from + offset;
  LVector2 alongX{to.x, from.y}, alongY{from.x, to.y};
  if (!MapManager::CanWalk(alongX) && !MapManager::CanWalk(alongY)) return false;
  if (MapManager::IsHole(to)) {
    // Over a hole diePos stays as it was, so it still names the last place outside one.
    if (HasGroundAt(to) || actorData->isImmune || actorData->isCarried) {
      logicPosition = to;
      return true;
    }
    // The dead don't fall a second time.
    if (!actorData->isDead) DropDie(offset);
    return false;
  }
  bool isFree = MapManager::CanPath(to);
  // Slides along a wall, trying x before y. From (2, 3) with an offset of (1, 1), a blocked (3, 4)
  // and a free (3, 3), he ends at (3, 3) and the answer is still false.
  if (!isFree) to = MapManager::CanPath(alongX) ? alongX : MapManager::CanPath(alongY) ? alongY : from;
  logicPosition = diePos = to;
  return isFree;
}

bool ActorBase::HasGroundAt(LVector2 pos) const {
  return actorData->cfgVo->Fly == 1 || !MapManager::IsHole(pos) || MapManager::CanStandHole(pos);
}

// At an upper wall his hand is in front of its stones. A shot that began there would strike them at once.
LVector2 ActorBase::attackPos() const {
  bool looksLeft = logicEulerAngles.y == 180;
  if (!looksLeft && logicEulerAngles.y != 0) return logicPosition;
  // Only x is mirrored. With an offset of (0.4, 0.3) at (5, 2), the hand is at (5.4, 2.3) facing
  // right and at (4.6, 2.3) facing left.
  LVector2 hand = logicPosition + LVector2(looksLeft ? -attackOffsetPos.x : attackOffsetPos.x, attackOffsetPos.y);
  return MapManager::mapObstacles.Contains(MapManager::Key(MapManager::GetGrid(hand))) ? logicPosition : hand;
}

void ActorBase::UpdateDirect(LVector2 value) {
  // A purely vertical move keeps the side he faced.
  if (value.x != 0) logicEulerAngles.y = value.x > 0 ? 0 : 180;
}

void ActorBase::AddSpeed(uint32_t key, LFloat s) {
  actorData->addSpeed.Set(key, s);
  UpdateSpeed();
}

void ActorBase::ReduceSpeed(uint32_t key, LFloat s) {
  Ptr<const AccessoryVo> worn;
  // The worn accessory limits every cut as it is set: a Parameter1 of 700 lets none exceed 0.3.
  if (actorData->GetAccessoryByGroup(AccessoryGroup::SteadyFeet, worn))
    s = LMath::Min(s, LFloat::Thousandths(1000 - int64_t(ToUInt(worn->Parameter1))));
  actorData->reduceSpeed.Set(key, s);
  UpdateSpeed();
}

void ActorBase::RemoveAddSpeed(uint32_t key) {
  actorData->addSpeed.Remove(key);
  UpdateSpeed();
}

void ActorBase::RemoveReduceSpeed(uint32_t key) {
  actorData->reduceSpeed.Remove(key);
  UpdateSpeed();
}

// Raises of 0.2 and 0.5 with a cut of 0.3 give 1 + 0.5 - 0.3 = 1.2. Large cuts stop at 0, so
// nobody walks backwards. Being frozen halts only the animation here, and the stored speed stays.
void ActorBase::UpdateSpeed() {
  LFloat raise, cut;
  for (const auto& [key, value] : actorData->addSpeed) raise = LMath::Max(raise, value);
  for (const auto& [key, value] : actorData->reduceSpeed) cut = LMath::Max(cut, value);
  actorData->speed = LMath::Max(0, 1 + raise - cut);
  SetAnimationSpeed(actorData->isFrozen ? 0 : actorData->speed.ToFloat());
}

uint64_t ActorBase::RecordDigest() const {
  if (!actorData) return 0;
  const ActorData& record = *actorData;
  uint64_t digest = 0;
  // The shift binds before the exclusive or, so high fills the upper half. Multiplying before each
  // addition makes the order of the calls count, including the order of elements and buffs.
  auto add = [&](uint64_t low, uint64_t high) { digest = digest * 0x9e3779b97f4a7c15 + (low ^ high << 32); };
  add(record.currHp, record.maxHp);
  add(record.currMp, record.currShield);
  add(record.goldCoin, record.blueCoin);
  // The five flags take bits 0 to 4 and the item count starts at bit 8, so they can't overlap.
  add(record.itemId, record.itemNum << 8 | record.isDead << 4 | record.isImmune << 3 | record.isDizzy << 2 |
                         record.isFrozen << 1 | record.isHiding);
  for (uint32_t element : record.elements.Entries()) add(element, record.ElementLevel);
  for (Ptr<BuffData> buff : record.buffValues.Entries()) add(uint64_t(buff->lifeTime._val), buff->buffVo->Id);
  return digest;
}
