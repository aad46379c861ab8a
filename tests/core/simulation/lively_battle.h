// A battle of hundreds of simple objects that move, collide on all layers, carry timers, make and kill each other and
// follow commands. It has no tables and no views, so that only the simulation core decides how it ends.
#pragma once
#include "core/contacts/collider2d.h"
#include "core/math/lrandom.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_editor_item_type.h"
#include "map/rooms/map_resource_item.h"

namespace Lively {
constexpr int rooms = 60;  // cells a side

// Braces fix the order of the two draws, x before y. As arguments in parentheses they could be
// drawn in either order, and the battle would end differently with another compiler.
inline LVector2 RandomPlace() { return {LRandom::Range(1_lf, 11_lf), LRandom::Range(1_lf, 11_lf)}; }
inline LVector2 RandomDirection() {
  LVector2 direction{LRandom::Range(-1_lf, 1_lf), LRandom::Range(-1_lf, 1_lf)};
  // A vector of length zero has no direction to normalize.
  return direction.Magnitude() == 0 ? LVector2::up : direction.Normalized();
}

// Counts what it meets into one number, so that an order of contacts that differs once is never forgotten.
struct Thing : BaseObject {
  static inline uint64_t contacts = 0;
  static inline uint32_t made = 0;
  uint32_t id = made++;
  int health = 20;
  LFloat speed = 0.02_lf;
  // Drawn for every Thing, even for a Shot that then takes its shooter's direction. One draw more
  // or less shifts the later random numbers and so changes how the battle ends.
  LVector2 direction = RandomDirection();

  Thing(LayerType on, LVector2 at, LFloat size) : BaseObject(nullptr) {
    layer = on;
    SetPosition(at);
    // Ids 0, 3, 6 and so on become rectangles, so the shapes depend on the order in which things
    // are made.
    bool isCircle = id % 3 != 0;
    m_collider2DBase = Make<Collider2DBase>(isCircle ? ColliderType::Circle : ColliderType::Rect, this);
    isCircle ? m_collider2DBase->SetSize(size, 0, 0) : m_collider2DBase->SetSize(size * 2, size, 0, 0.05_lf);
  }
  void UpdateLogic() override {
    BaseObject::UpdateLogic();
    LVector2 next = logicPosition + direction * speed;
    logicPosition = next;
    logicEulerAngles.y = direction.x > 0 ? 0 : 180;
    // The step is taken before the turn: from 10.99 with 0.02 to the right it reaches 11.01, and
    // the new direction counts from the next frame.
    if (next.x < 1 || next.x > 11) direction.x = -direction.x;
    if (next.y < 1 || next.y > 11) direction.y = -direction.y;
  }
  void ColliderEnter(Ptr<Collider2DBase> other) override { Meet(1, other); }
  void ColliderStay(Ptr<Collider2DBase> other) override { Meet(2, other); }
  void ColliderExit(Ptr<Collider2DBase> other) override { Meet(3, other); }
  void ColliderWall(LVector2) override { direction = -direction; }

  virtual void Meet(int kind, Ptr<Collider2DBase> other) {
    // The cast isn't checked, so an owner met here must be a Thing.
    auto* thing = static_cast<Thing*>(other->owner.get());
    // id * 4 leaves room for the kinds 1 to 3, and the other's id goes into the upper half: 5
    // entering 2 gives 21 + (2 << 32). Multiplying after each xor makes the order count.
    contacts = (contacts ^ (id * 4 + kind + (thing ? uint64_t(thing->id) << 32 : 0))) * 0x100000001b3;
  }
};

struct Spark : Thing {
  Spark(LVector2 at) : Thing(LayerType::Skill, at, 0.3_lf) {
    speed = 0;
    // The timer belongs to the object, so it doesn't fire if the object is killed before.
    DelayDo(LRandom::Range(0.05_lf, 0.3_lf), [this] { Kill(); });
  }
};

struct Shot : Thing {
  Shot(Ptr<Thing> shooter) : Thing(LayerType::Bullet, shooter->logicPosition, 0.08_lf) {
    speed = 0.15_lf;
    direction = shooter->direction;
    // The shot starts at its shooter's place and would otherwise meet him first.
    m_collider2DBase->ignoreList.Add(shooter);
    DelayDo(1.5_lf, [this] { Kill(); });
  }
  void Meet(int kind, Ptr<Collider2DBase> other) override {
    Thing::Meet(kind, other);
    // A shot that has already hit something must not leave a second spark.
    if (kind != 1 || isRemove) return;
    Make<Spark>(logicPosition);  // joins the pass that is running
    Kill();
  }
};

struct Fighter : Thing {
  Fighter(LVector2 at) : Thing(LayerType::Actor, at, 0.15_lf) { Aim(); }
  // Sets itself again after each shot until the fighter is killed. The shot is made before the
  // turn, so it flies the way the fighter was heading.
  void Aim() {
    DelayDo(LRandom::Range(0.2_lf, 2_lf), [this] {
      Make<Shot>(this);
      direction = direction.Rotate(LRandom::Range(-90, 90));
      Aim();
    });
  }
  void Meet(int kind, Ptr<Collider2DBase> other) override {
    Thing::Meet(kind, other);
    // Only the beginning of a contact costs health, so the 20th one brings it from 20 to 0 and
    // calls in the heir.
    if (kind != 1 || --health > 0) return;
    Ptr<Fighter> heir = Make<Fighter>(RandomPlace());
    heir->m_collider2DBase->SetSize(0.2_lf, 0, 0);
    Kill();
  }
};

// Changes layers and sizes while contacts are being told.
struct Shield : Thing {
  Shield(LVector2 at) : Thing(LayerType::Obstacle, at, 0.4_lf) { speed = 0; }
  void Meet(int kind, Ptr<Collider2DBase> other) override {
    Thing::Meet(kind, other);
    if (kind != 1 || LRandom::Range(0, 4) != 0) return;
    // Taken out while it still has its old layer and put back with the new one, so its layer
    // doesn't change while the manager holds it.
    Collider2DManager::Remove(m_collider2DBase);
    layer = layer == LayerType::Obstacle ? LayerType::Skill : LayerType::Obstacle;
    Collider2DManager::Add(m_collider2DBase);
    m_collider2DBase->SetSize(LRandom::Range(0.2_lf, 0.6_lf), 0, 0);
  }
};

inline void Start(uint32_t seed) {
  // Ids decide shapes and go into the number, so a second battle in the same process must count
  // from 0 again.
  Thing::contacts = Thing::made = 0;
  MapManager::Clear();
  // Clearing the map leaves the battle paused, so this has to come after it.
  GameLogic::isPause.Clear();
  GameLogic::StartBattle(seed);
  auto floor = Make<MapResourceItem>(), wall = Make<MapResourceItem>();
  wall->itemType = MapEditorItemType::Wall;
  // One floor and one wall serve all 3600 cells. The key is x * 1000 + y, so the cell 12, 7 is
  // 12007, and a draw of 0 makes a wall.
  for (int x = 0; x < rooms; x++)
    for (int y = 0; y < rooms; y++) MapManager::mapGird.Set(x * 1000 + y, LRandom::Range(0, 40) ? floor : wall);
  for (int i = 0; i < 120; i++) Make<Fighter>(RandomPlace());
  for (int i = 0; i < 40; i++) Make<Shield>(RandomPlace());
  for (int i = 0; i < 30; i++) Make<Thing>(LayerType::Bump, RandomPlace(), 0.2_lf);
  for (int i = 0; i < 30; i++) Make<Thing>(LayerType::Terrain, RandomPlace(), 0.5_lf);
  // Brings the progress of a timer into the number with each frame, so that a fault in the timers
  // changes the result as well.
  ActionManager::Instance().ContinueDo(1000, [](LFloat progress) { Thing::contacts += uint64_t(progress._val); }, {});
}
}  // namespace Lively
