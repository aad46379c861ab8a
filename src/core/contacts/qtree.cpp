/*
 * Files colliders in a room's quadtree and tells their owners about contacts. Sizing a collider
 * inserts it at the deepest node that holds its box whole. Each UpdateLogic on the root first
 * refiles the active ones that have moved, then tests each against its neighbourhood. The room's
 * findTree remembers the node of each active collider and must change together with the nodes'
 * lists.
 */
#include "core/contacts/qtree.h"
#include "core/math/lmath.h"
#include "core/simulation/base_object.h"
#include "map/rooms/map_room.h"

LVector2 Collider::colliderPos() const { return baseObject->logicPosition + colliderOffsetPos; }

void Collider::SetColliderSize(LFloat radius, LFloat offsetX, LFloat offsetY) {
  this->radius = radius;
  // A circle gets a box as well, because GetIndex sorts by width and height alone.
  width = height = radius * 2;
  colliderOffsetPos = {offsetX, offsetY};
  baseObject->mapRoom->qTree->Insert(this, true);
}

void Collider::SetColliderSize(LFloat width, LFloat height, LFloat offsetX, LFloat offsetY) {
  this->width = width;
  this->height = height;
  colliderOffsetPos = {offsetX, offsetY};
  LVector2 center = colliderPos();
  LFloat w = width / 2, h = height / 2;
  // The corners go round the outline, since RayCast joins each to the next. They stay where they
  // are when the owner moves.
  for (LVector2 corner : {LVector2(-w, h), LVector2(w, h), LVector2(w, -h), LVector2(-w, -h)})
    vertex.Add(center + corner);
  baseObject->mapRoom->qTree->Insert(this, true);
}

void Collider::Remove() { baseObject->mapRoom->qTree->Remove(this, true); }

int QTree::GetIndex(Ptr<Collider> collider) const {
  LVector2 p = collider->colliderPos();
  LFloat w = collider->width / 2, h = collider->height / 2;
  // A box that reaches a centre line fits no quadrant: with the centre at x = 0, a circle of
  // radius 1 at x = 1 stays in this node. The outer bounds aren't checked.
  bool top = p.y > y && p.y - h > y, bottom = p.y < y && p.y + h < y;
  bool left = p.x < x && p.x + w<x, right = p.x> x && p.x - w > x;
  if (left) return top ? 1 : bottom ? 2 : -1;
  if (right) return top ? 0 : bottom ? 3 : -1;
  return -1;
}

Ptr<QTree> QTree::RetrieveQt(Ptr<Collider> collider) {
  Ptr<QTree> node = this;
  while (!node->nodes.IsEmpty()) {
    int index = node->GetIndex(collider);
    if (index < 0) break;
    node = node->nodes[index];
  }
  return node;
}

void QTree::Insert(Ptr<Collider> collider, bool root) {
  if (collider->isActiveCollider && root) activeObjects.Add(collider);
  Ptr<QTree> node = RetrieveQt(collider);
  node->objects.Add(collider);
  if (collider->isActiveCollider) mapRoom->findTree[collider] = node;
  if (node->objects.Count() > MAX_OBJECTS && node->depth < MAX_DEPTH) node->Split();
}

void QTree::Split() {
  if (nodes.IsEmpty()) {
    LFloat w = width / 4, h = height / 4;
    // The order must match the numbers that GetIndex returns. A node 8 wide around 0 gets children
    // 4 wide around 2 and -2.
    for (LVector2 center :
         {LVector2(x + w, y + h), LVector2(x - w, y + h), LVector2(x - w, y - h), LVector2(x + w, y - h)})
      nodes.Add(Make<QTree>(mapRoom, depth + 1, center.x, center.y, width / 2, height / 2));
  }
  // Backwards, so that RemoveAt doesn't shift entries still to be visited. Inserting into the
  // child also updates findTree.
  for (int i = objects.Count() - 1; i >= 0; i--) {
    int index = GetIndex(objects[i]);
    if (index < 0) continue;
    nodes[index]->Insert(objects[i], false);
    objects.RemoveAt(i);
  }
}

void QTree::Remove(Ptr<Collider> collider, bool root) {
  if (root) activeObjects.Remove(collider);
  auto filed = mapRoom->findTree.find(collider);
  if (!objects.Remove(collider) && filed != mapRoom->findTree.end()) filed->second->objects.Remove(collider);
  mapRoom->findTree.erase(collider);
}

void QTree::UpdateCollider(Ptr<Collider> collider) {
  Ptr<QTree> node = RetrieveQt(collider);
  auto filed = mapRoom->findTree.find(collider);
  if (filed == mapRoom->findTree.end() || filed->second == node) return;
  // Remove erases the findTree entry and Insert writes the new one, so the order matters. Passing
  // false leaves activeObjects alone, which UpdateLogic is walking through just then.
  filed->second->Remove(collider, false);
  node->Insert(collider, false);
}

void QTree::UpdateLogic() {
  // All are refiled before any is tested, so that the tests find every active collider at its
  // present node.
  for (Ptr<Collider> collider : activeObjects) UpdateCollider(collider);
  List<Ptr<Collider>> checks;
  for (int i = activeObjects.Count() - 1; i >= 0; i--) {
    // Contact handlers may take colliders out of the list, so the index is checked again here and
    // in the inner loop.
    if (i >= activeObjects.Count()) continue;
    Ptr<Collider> collider = activeObjects[i];
    checks.Clear();
    GetColliders(checks, collider);
    for (int j = checks.Count() - 1; j >= 0 && i < activeObjects.Count(); j--) CheckCollider(collider, checks[j]);
  }
}

void QTree::GetColliders(List<Ptr<Collider>>& checks, Ptr<Collider> collider) {
  int index = nodes.IsEmpty() ? -1 : GetIndex(collider);
  // A collider that fits one quadrant can skip the other three; one that straddles them must look
  // into all. This node's own objects are added either way, as they may reach into any quadrant.
  if (index >= 0) nodes[index]->GetColliders(checks, collider);
  else
    for (Ptr<QTree> node : nodes) node->GetColliders(checks, collider);
  for (Ptr<Collider> other : objects)
    if (other != collider) checks.Add(other);
}

namespace {
void TellOwners(Ptr<Collider> a, Ptr<Collider> b, void (BaseObject::*contact)(Ptr<Collider>)) {
  GuardRule("contact of", typeid(*a->baseObject), [&] { ((*a->baseObject).*contact)(b); });
  GuardRule("contact of", typeid(*b->baseObject), [&] { ((*b->baseObject).*contact)(a); });
}

void EnterCollider(Ptr<Collider> a, Ptr<Collider> b) {
  if (a->triggers.Contains(b)) return TellOwners(a, b, &BaseObject::ColliderStay);
  // Both lists are kept as mirrors and changed before the owners hear of it, so a handler already
  // sees the new state. ExitCollider does the same.
  a->triggers.Add(b);
  b->triggers.Add(a);
  TellOwners(a, b, &BaseObject::ColliderEnter);
}

void ExitCollider(Ptr<Collider> a, Ptr<Collider> b) {
  if (!a->triggers.Remove(b)) return;
  b->triggers.Remove(a);
  TellOwners(a, b, &BaseObject::ColliderExit);
}

bool IsTouchingCollider(const Collider& a, const Collider& b) {
  LVector2 p = a.colliderPos(), q = b.colliderPos();
  LFloat dx = LMath::Abs(p.x - q.x), dy = LMath::Abs(p.y - q.y);
  if (a.colliderShape == ColliderShape::Circle) return LVector2::Distance(p, q) < a.radius + b.radius;
  if (b.colliderShape == ColliderShape::Rect)
    return dx < (a.width + b.width) * LFloat::half && dy < (a.height + b.height) * LFloat::half;
  // What is left is the way from the rectangle's nearest point to the circle's centre. For a 2 by
  // 2 rectangle at the origin and a circle at (4, 5) that is 3 and 4, so the radius must exceed 5.
  dx = LMath::Max(0, dx - a.width * LFloat::half);
  dy = LMath::Max(0, dy - a.height * LFloat::half);
  return LMath::Sqrt(dx * dx + dy * dy) < b.radius;
}

bool HasShape(const Collider& collider) {
  return collider.colliderShape == ColliderShape::Circle || collider.colliderShape == ColliderShape::Rect;
}
}  // namespace

void QTree::CheckCollider(Ptr<Collider> a, Ptr<Collider> b) {
  if (a->ignoreList.Contains(b) || b->ignoreList.Contains(a) || IgnoreLayer(a, b)) return;
  // Disabling ends a running contact, while the ignored pairs above return without an exit.
  if (!a->isEnableCollider || !b->isEnableCollider) return ExitCollider(a, b);
  if (!HasShape(*a) || !HasShape(*b)) return;
  // A rectangle comes before a circle.
  if (a->colliderShape == ColliderShape::Circle && b->colliderShape == ColliderShape::Rect) std::swap(a, b);
  IsTouchingCollider(*a, *b) ? EnterCollider(a, b) : ExitCollider(a, b);
}

List<Ptr<Collider>> QTree::RayCast(LVector2 start, LVector2 direct, LFloat len, int colliderLayer) const {
  LVector2 end = start + direct.Normalized() * len;
  List<Ptr<Collider>> crossed;
  for (Ptr<Collider> collider : objects) {
    if (collider->colliderShape != ColliderShape::Rect || collider->colliderLayer != colliderLayer) continue;
    const List<LVector2>& corners = collider->vertex;
    LVector3 point;
    // Only the outline counts: a line that lies wholly inside a rectangle crosses no edge and
    // isn't reported.
    for (int i = 0; i < 4; i++)
      if (lineIntersection(start, end, corners[i], corners[(i + 1) % 4], point)) {
        if (!crossed.Contains(collider)) crossed.Add(collider);
        break;
      }
  }
  return crossed;
}

bool QTree::lineIntersection(LVector2 p0, LVector2 p1, LVector2 p2, LVector2 p3, LVector3& point) {
  point = LVector3::zero;
  LVector2 s10 = p1 - p0, s32 = p3 - p2, s02 = p0 - p2;
  LFloat denom = s10.x * s32.y - s32.x * s10.y;
  if (denom == 0) return false;
  // The fractions s and t along both segments must lie between 0 and 1; comparing numerators with
  // denom's sign checks this without dividing. From (0, 0) to (4, 0) against (1, -1) to (1, 1),
  // denom is 8, sNumer 4 and tNumer 2, so t = 0.25 and the point is (1, 0).
  bool positive = denom > 0;
  LFloat sNumer = s10.x * s02.y - s10.y * s02.x;
  LFloat tNumer = s32.x * s02.y - s32.y * s02.x;
  if ((sNumer < 0) == positive || (tNumer < 0) == positive) return false;
  if ((sNumer > denom) == positive || (tNumer > denom) == positive) return false;
  LFloat t = tNumer / denom;
  point = {p0.x + t * s10.x, p0.y + t * s10.y, 0};
  return true;
}

void QTree::Clear() {
  for (Ptr<QTree> node : nodes) node->Clear();
  nodes.Clear();
  objects.Clear();
  activeObjects.Clear();
}
