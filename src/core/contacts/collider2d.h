// Touches between simulated objects. Each owns one circle or upright rectangle on a layer. Once a frame fixed pairs of
// layers are tested, and the owners hear when a contact begins, goes on and ends. Nothing pushes.
#pragma once
#include <array>
#include "core/contacts/layer_type.h"
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class BaseObject;

enum class ColliderType { Circle, Rect };

class Collider2DBase {
 public:
  // Registered under the layer that the owner has now.
  Collider2DBase(ColliderType type, Ptr<BaseObject> owner);

  LFloat raduis;
  LFloat width, height;
  LFloat offsetX, offsetY;             // from the owner's position to the centre
  Ptr<BaseObject> owner;               // none once it has been swept
  List<Ptr<BaseObject>> ignoreList;    // owners it never meets
  List<Ptr<Collider2DBase>> triggers;  // in contact now
  bool enable = true;                  // a disabled one touches nothing
  LVector2 Pos;                        // its centre when the last pass began
  ColliderType colliderType;

  void SetSize(LFloat w, LFloat h, LFloat offsetX, LFloat offsetY);
  void SetSize(LFloat raduis, LFloat offsetX, LFloat offsetY);
  void UpdatePos();
  void Kill();

 private:
  friend class ColliderIndex;
  int place = 0;  // in its layer's list, when that was indexed last
};

class Collider2DManager {
 public:
  using Layer = List<Ptr<Collider2DBase>>;
  static inline std::array<Layer, int(LayerType::Terrain) + 1> collider2Ds;  // in the order of registration
  static Layer& Of(LayerType layer) { return collider2Ds[size_t(layer)]; }

  static void Add(Ptr<Collider2DBase> collider);
  // To change layers: Remove, set the owner's layer, Add. Contacts stay.
  static void Remove(Ptr<Collider2DBase> collider);
  static void UpdateLogic();
  // At the end of a level.
  static void Kill();

  // Whether a and b overlap now. Shapes that only meet at their edges don't.
  static bool IsTouching(const Collider2DBase& a, const Collider2DBase& b);
  // One step of the pass: tells both owners what changed.
  static void TestPair(Ptr<Collider2DBase> a, Ptr<Collider2DBase> b);

 private:
  friend struct PlainCollisionPass;  // compares all pairs; the tests judge by it
  static void Refresh();
  static void TestLayers(LayerType first, LayerType second);
  static void CheckWalls(LayerType layer);
  static void Sweep();
};
