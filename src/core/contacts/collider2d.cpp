/*
 * Finds out once a logic frame which colliders touch, and tells their owners of the beginning, the
 * lasting and the end of each contact. UpdateLogic brings positions up to date, tests the pairs of
 * layers in a fixed order, then checks walls, and last sweeps out what is gone. Each collider's
 * triggers remember its present contacts, and by them Enter and Exit know what is new.
 * ColliderIndex is told to forget a layer whenever its colliders move, come or go.
 */
#include "core/contacts/collider2d.h"
#include "core/contacts/collider_index.h"
#include "core/math/lmath.h"
#include "core/simulation/base_object.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_resource_item.h"

namespace {
// Who is tested against whom, in this order. Others never meet.
constexpr std::pair<LayerType, LayerType> meetings[] = {
    {LayerType::Actor, LayerType::Skill},   {LayerType::Actor, LayerType::Terrain},
    {LayerType::Actor, LayerType::Bullet},  {LayerType::Bullet, LayerType::Obstacle},
    {LayerType::Bump, LayerType::Obstacle}, {LayerType::Bump, LayerType::Actor},
};

using Contact = void (BaseObject::*)(Ptr<Collider2DBase>);

void Tell(Ptr<Collider2DBase> collider, Contact contact, Ptr<Collider2DBase> other) {
  BaseObject* owner = collider->owner.get();
  // Asked anew for each side, because the first owner's answer to the contact may have removed the
  // second.
  if (!owner || owner->isRemove) return;
  GuardRule("contact of", typeid(*owner), [&] { (owner->*contact)(other); });
}

void Enter(Ptr<Collider2DBase> a, Ptr<Collider2DBase> b) {
  Contact contact = &BaseObject::ColliderStay;
  if (!a->triggers.Contains(b)) {
    // Both lists are filled before either owner hears of it, so a contact always stands in both or
    // in neither at that moment.
    a->triggers.Add(b);
    b->triggers.Add(a);
    contact = &BaseObject::ColliderEnter;
  }
  Tell(a, contact, b);
  Tell(b, contact, a);
}

void Exit(Ptr<Collider2DBase> a, Ptr<Collider2DBase> b) {
  // For a pair that was not touching, this finds nothing and nobody is told, so Exit may be called
  // for every pair that is apart.
  if (!a->triggers.Remove(b)) return;
  b->triggers.Remove(a);
  Tell(a, &BaseObject::ColliderExit, b);
  Tell(b, &BaseObject::ColliderExit, a);
}

bool IsTouchingRectCircle(const Collider2DBase& rect, const Collider2DBase& circle) {
  // The gap from the circle's centre to the rectangle, 0 inside it. Width 4 and centres 3 apart
  // along x leave 1: a radius of 1.5 touches, a radius of 1 does not.
  LFloat dx = LMath::Max(0, LMath::Abs(rect.Pos.x - circle.Pos.x) - rect.width * LFloat::half);
  LFloat dy = LMath::Max(0, LMath::Abs(rect.Pos.y - circle.Pos.y) - rect.height * LFloat::half);
  return LMath::Sqrt(dx * dx + dy * dy) < circle.raduis;
}
}  // namespace

// The owner must not be null, because Add reads its layer to find the list.
Collider2DBase::Collider2DBase(ColliderType type, Ptr<BaseObject> owner) : owner(owner), colliderType(type) {
  Collider2DManager::Add(this);
}

void Collider2DBase::SetSize(LFloat w, LFloat h, LFloat offsetX, LFloat offsetY) {
  width = w;
  height = h;
  this->offsetX = offsetX;
  this->offsetY = offsetY;
  UpdatePos();
}

void Collider2DBase::SetSize(LFloat raduis, LFloat offsetX, LFloat offsetY) {
  this->raduis = raduis;
  this->offsetX = offsetX;
  this->offsetY = offsetY;
  UpdatePos();
}

void Collider2DBase::UpdatePos() {
  Pos = owner->logicPosition + LVector2(offsetX, offsetY);
  ColliderIndex::Forget(owner->layer);
}

// Lets go of the contacts without telling anybody; ends of contacts are told by Exit.
void Collider2DBase::Kill() {
  triggers.Clear();
  ignoreList.Clear();
  owner = nullptr;
}

void Collider2DManager::Add(Ptr<Collider2DBase> collider) {
  LayerType layer = collider->owner->layer;
  Of(layer).Add(collider);
  ColliderIndex::Forget(layer);
}

void Collider2DManager::Remove(Ptr<Collider2DBase> collider) {
  // A killed collider has no owner and so no known layer; Sweep takes it out of its list.
  if (!collider->owner) return;
  LayerType layer = collider->owner->layer;
  Of(layer).Remove(collider);
  ColliderIndex::Forget(layer);
}

void Collider2DManager::UpdateLogic() {
  Refresh();
  for (auto [first, second] : meetings) TestLayers(first, second);
  CheckWalls(LayerType::Bullet);
  CheckWalls(LayerType::Bump);
  Sweep();
}

void Collider2DManager::Refresh() {
  for (Layer& layer : collider2Ds)
    for (Ptr<Collider2DBase> collider : layer) {
      if (!collider->owner) continue;
      collider->UpdatePos();
      // The collider stays in its list for this frame but is disabled, so TestPair sends its
      // contacts to Exit and the partners hear of the end before Sweep.
      if (collider->owner->isRemove) collider->enable = false;
    }
}

// The same as comparing each collider of the first layer with each of the second, both walked by index with their
// lengths read again. Only pairs that could have nothing to tell are left out.
void Collider2DManager::TestLayers(LayerType first, LayerType second) {
  Layer &as = Of(first), &bs = Of(second);
  // A contact may create objects whose colliders join these lists, so neither length can be kept
  // from before.
  for (int i = 0; i < as.Count() && !bs.IsEmpty(); i++) {
    Ptr<Collider2DBase> a = as[i];
    for (int j = ColliderIndex::Next(*a, second, 0); j < bs.Count(); j = ColliderIndex::Next(*a, second, j + 1))
      TestPair(a, bs[j]);
  }
}

void Collider2DManager::TestPair(Ptr<Collider2DBase> a, Ptr<Collider2DBase> b) {
  // An ignored pair is passed over entirely, with neither a beginning nor an end told.
  if (a->ignoreList.Contains(b->owner) || b->ignoreList.Contains(a->owner)) return;
  if (!a->enable || !b->enable) return Exit(a, b);
  // The rectangle's owner always hears first.
  if (a->colliderType == ColliderType::Circle && b->colliderType == ColliderType::Rect) std::swap(a, b);
  IsTouching(*a, *b) ? Enter(a, b) : Exit(a, b);
}

bool Collider2DManager::IsTouching(const Collider2DBase& a, const Collider2DBase& b) {
  if (a.colliderType != b.colliderType)
    return a.colliderType == ColliderType::Rect ? IsTouchingRectCircle(a, b) : IsTouchingRectCircle(b, a);
  if (a.colliderType == ColliderType::Circle) return LVector2::Distance(a.Pos, b.Pos) < a.raduis + b.raduis;
  // Widths of 2 and 4 overlap while the centres are less than 3 apart; at exactly 3 they merely
  // border and do not touch. Both axes must overlap.
  return LMath::Abs(a.Pos.x - b.Pos.x) < (a.width + b.width) * LFloat::half &&
         LMath::Abs(a.Pos.y - b.Pos.y) < (a.height + b.height) * LFloat::half;
}

// What flies or charges into a wall cell stands where the frame began.
void Collider2DManager::CheckWalls(LayerType layer) {
  for (Ptr<Collider2DBase> collider : Of(layer)) {
    BaseObject* owner = collider->owner.get();
    if (!collider->enable || !owner || owner->isRemove) continue;
    Ptr<MapResourceItem> tile = MapManager::mapGird.Get(MapManager::Key(MapManager::GetGrid(owner->logicPosition)));
    // A cell without a tile stops him just as a wall does.
    if (tile && tile->itemType != MapEditorItemType::Wall) continue;
    LVector2 wall = owner->logicPosition;
    // He is set back before he is told, so his handler sees him at the old place and gets the
    // point in the wall as its argument.
    owner->logicPosition = owner->lastPosition;
    GuardRule("wall contact of", typeid(*owner), [&] { owner->ColliderWall(wall); });
  }
}

void Collider2DManager::Sweep() {
  // Removal waits until the tests are over, because they walk the lists by index and a gap would
  // shift the rest.
  for (Layer& layer : collider2Ds)
    layer.RemoveAll([](Ptr<Collider2DBase> collider) {
      bool isGone = !collider->owner || collider->owner->isRemove;
      if (isGone) collider->Kill();
      return isGone;
    });
  ColliderIndex::ForgetAll();
}

void Collider2DManager::Kill() {
  for (Layer& layer : collider2Ds) {
    // Every list is emptied, but only colliders of removed owners are killed; the others keep
    // their owner and contacts.
    for (Ptr<Collider2DBase> collider : layer)
      if (collider->owner && collider->owner->isRemove) collider->Kill();
    layer.Clear();
  }
  ColliderIndex::ForgetAll();
}
