// The second skill system's colliders. Each room files them in a quadtree; only those that move are tested, each
// against what lies near it.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class BaseObject;
class MapRoom;

struct ColliderShape {
  static constexpr int Circle = 1, Rect = 2;
};
// Colliders of one layer never meet.
struct ColliderLayer {
  static constexpr int Actor = 1, Bullet = 2, Wall = 3, Door = 4, Item = 4;
};

class Collider {
 public:
  Ptr<BaseObject> baseObject;
  bool isEnableCollider = true;
  bool isActiveCollider = false;  // moves; set it before the size
  LFloat radius;
  LFloat width, height;
  LVector2 colliderOffsetPos;
  int colliderShape = 0, colliderLayer = 0;
  List<Ptr<Collider>> triggers;
  List<Ptr<Collider>> ignoreList;
  List<LVector2> vertex;  // corners of a rectangle where it was sized

  LVector2 colliderPos() const;
  // Sizing files it in its owner's room.
  void SetColliderSize(LFloat radius, LFloat offsetX, LFloat offsetY);
  void SetColliderSize(LFloat width, LFloat height, LFloat offsetX, LFloat offsetY);
  void Remove();
};

class QTree {
 public:
  QTree(Ptr<MapRoom> mapRoom, int depth, LFloat x, LFloat y, LFloat width, LFloat height)
      : depth(depth), x(x), y(y), width(width), height(height), mapRoom(mapRoom) {}

  static constexpr int MAX_DEPTH = 2, MAX_OBJECTS = 20;
  int depth;
  LFloat x, y;  // centre
  LFloat width, height;
  List<Ptr<QTree>> nodes;  // none, or four: upper right, upper left, lower left, lower right
  List<Ptr<Collider>> objects;
  List<Ptr<Collider>> activeObjects;  // of the whole room, on its root
  Ptr<MapRoom> mapRoom;

  void Insert(Ptr<Collider> collider, bool root);
  void Remove(Ptr<Collider> collider, bool root);
  void UpdateLogic();
  void UpdateCollider(Ptr<Collider> collider);
  void GetColliders(List<Ptr<Collider>>& checks, Ptr<Collider> collider);
  Ptr<QTree> RetrieveQt(Ptr<Collider> collider);
  // The quadrant that holds the collider's box whole, or -1.
  int GetIndex(Ptr<Collider> collider) const;
  static void CheckCollider(Ptr<Collider> a, Ptr<Collider> b);
  // Rectangles of one layer, filed at this very node, that a line crosses.
  List<Ptr<Collider>> RayCast(LVector2 start, LVector2 direct, LFloat len, int colliderLayer) const;
  static bool lineIntersection(LVector2 p0, LVector2 p1, LVector2 p2, LVector2 p3, LVector3& point);
  void Clear();
  static bool IgnoreLayer(Ptr<Collider> a, Ptr<Collider> b) { return a->colliderLayer == b->colliderLayer; }

 private:
  void Split();
};
