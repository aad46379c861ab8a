/*
 * Two kinds of contact search are run on small scenes and judged by what the owners of the
 * colliders get to hear. The first half deals with Collider2DManager, where colliders lie in
 * layers and a frame tests fixed pairs of layers; a plain double loop serves as the yardstick for
 * the fast search. The last test deals with the QTree of a MapRoom, which files colliders by
 * place. Owners append their name and a sign for the event to one shared string, so the expected
 * text fixes both the events and their order.
 */
#include "core/contacts/qtree.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/core/simulation/battle_fixture.h"
#include "tests/core/simulation/lively_battle.h"
#include "tests/expect_error.h"

// The rule itself, with nothing clever: every collider of the first layer with every one of the second.
struct PlainCollisionPass {
  static void Run() {
    Collider2DManager::Refresh();
    using enum LayerType;
    for (auto [first, second] : {std::pair{Actor, Skill},
                                 {Actor, Terrain},
                                 {Actor, Bullet},
                                 {Bullet, Obstacle},
                                 {Bump, Obstacle},
                                 {Bump, Actor}})
      for (int i = 0; i < Collider2DManager::Of(first).Count(); i++) {
        Ptr<Collider2DBase> a = Collider2DManager::Of(first)[i];
        // Count is asked anew on each round, so the bound follows a list whose length changes
        // during the calls.
        for (int j = 0; j < Collider2DManager::Of(second).Count(); j++)
          Collider2DManager::TestPair(a, Collider2DManager::Of(second)[j]);
      }
    Collider2DManager::CheckWalls(LayerType::Bullet);
    Collider2DManager::CheckWalls(LayerType::Bump);
    Collider2DManager::Sweep();
  }
};

namespace {
using Collision = BattleTest;

// Both runs begin with the same Lively::Start(3) and differ only in the pass, so unequal results
// can only come from the contact search.
uint64_t PlayFrames(int frames, void (*pass)()) {
  Lively::Start(3);
  for (int frame = 0; frame < frames; frame++) {
    // All objects record their place before the first one is updated. In a single loop, early
    // objects would already have acted when later ones record.
    for (Ptr<BaseObject> object : GameData::baseObjects) object->RecordLastPos();
    for (Ptr<BaseObject> object : GameData::baseObjects) object->UpdateLogic();
    pass();
    // This loop stands in for the game's own, so it moves the clock on by itself, one frame length
    // after each pass.
    GameData::gameLogicRunTime += GameLogic::gameLogicFrameLen;
  }
  return Lively::Thing::contacts;
}

// Writes what it hears as two characters: '+' for enter, '=' for stay, '-' for exit and '#' for a
// wall. The string is held by reference and must outlive the calls.
struct Listener : BaseObject {
  std::string& calls;
  char name;
  Listener(std::string& calls, char name, LayerType on, ColliderType type = ColliderType::Circle)
      : BaseObject(nullptr), calls(calls), name(name) {
    layer = on;
    m_collider2DBase = Make<Collider2DBase>(type, this);
    m_collider2DBase->SetSize(1, 0, 0);
    // The circle of radius 1 and the rectangle of 2 by 2 both reach 1 from the centre, so both
    // shapes meet a neighbour at the same distance.
    if (type == ColliderType::Rect) m_collider2DBase->SetSize(2, 2, 0, 0);
  }
  void ColliderEnter(Ptr<Collider2DBase>) override { calls += {name, '+'}; }
  void ColliderStay(Ptr<Collider2DBase>) override { calls += {name, '='}; }
  void ColliderExit(Ptr<Collider2DBase>) override { calls += {name, '-'}; }
  void ColliderWall(LVector2) override { calls += {name, '#'}; }
};
}  // namespace

TEST_F(Collision, TheFastSearchTellsTheSameAsComparingAllPairs) {
  uint64_t plain = PlayFrames(400, PlainCollisionPass::Run);
  EXPECT_EQ(PlayFrames(400, Collider2DManager::UpdateLogic), plain);
}

// All three stand in one place, but Skill and Bullet are no tested pair: s hears only of a, b only
// of a and the wall, and a hears of both.
TEST_F(Collision, OwnersHearOfEnterStayAndExit) {
  std::string calls;
  auto actor = Make<Listener>(calls, 'a', LayerType::Actor);
  auto skill = Make<Listener>(calls, 's', LayerType::Skill, ColliderType::Rect);
  auto bullet = Make<Listener>(calls, 'b', LayerType::Bullet);
  Run(1);
  EXPECT_EQ(calls, "s+a+a+b+b#");  // the rectangle first; beyond the map everything is wall
  calls.clear();
  // Only the bullet's list names the actor, yet the pair falls silent on both sides; what is left
  // is the contact with the skill and the wall.
  bullet->m_collider2DBase->ignoreList.Add(actor);
  Run(1);
  EXPECT_EQ(calls, "s=a=b#");
  calls.clear();
  skill->Kill();
  bullet->Kill();
  Run(1);
  EXPECT_EQ(calls, "a-");  // the removed one hears nothing, an ignored contact never ends
}

TEST_F(Collision, ShapesThatOnlyMeetAtTheirEdgesAreApart) {
  std::string calls;
  for (ColliderType type : {ColliderType::Circle, ColliderType::Rect})
    for (ColliderType other : {ColliderType::Circle, ColliderType::Rect}) {
      auto a = Make<Listener>(calls, 'a', LayerType::Actor, type),
           b = Make<Listener>(calls, 'b', LayerType::Skill, other);
      // Each shape reaches 1, so at a distance of 2 the edges coincide and don't count. One
      // millionth less, the smallest step of an LFloat, is already a touch.
      b->SetPosition({2, 0});
      // No frame runs here, so the collider is brought to its owner's new place by hand before the
      // question is asked.
      b->m_collider2DBase->UpdatePos();
      EXPECT_FALSE(Collider2DManager::IsTouching(*a->m_collider2DBase, *b->m_collider2DBase));
      b->SetPosition({1.999999_lf, 0});
      b->m_collider2DBase->UpdatePos();
      EXPECT_TRUE(Collider2DManager::IsTouching(*a->m_collider2DBase, *b->m_collider2DBase));
    }
}

TEST_F(Collision, AConstructorThatFailsLeavesNothingBehind) {
  struct Broken : Listener {
    // Listener's constructor is through by now and has made a collider in the Skill layer, so the
    // throw comes when there is something to take back.
    Broken(std::string& calls) : Listener(calls, 'x', LayerType::Skill) { throw RuleFault("no such row"); }
  };
  std::string calls;
  EXPECT_THROW(Make<Broken>(calls), RuleFault);
  EXPECT_TRUE(GameData::baseObjects.IsEmpty());
  EXPECT_TRUE(Collider2DManager::Of(LayerType::Skill).IsEmpty());
}

namespace {
// The counterpart of Listener for a room's tree: it has a Collider filed by place, and the flag
// moves tells whether that collider is active.
struct TreeOwner : BaseObject {
  std::string& calls;
  char name;
  TreeOwner(std::string& calls, char name, Ptr<MapRoom> room, int layer, LVector2 at, bool moves)
      : BaseObject(room), calls(calls), name(name) {
    mapRoom = room;
    SetPosition(at);
    collider = Make<Collider>();
    collider->baseObject = this;
    collider->isActiveCollider = moves;
    collider->colliderLayer = layer;
    collider->colliderShape = ColliderShape::Rect;
    collider->SetColliderSize(0.5_lf, 0.5_lf, 0, 0);
  }
  void ColliderEnter(Ptr<Collider>) override { calls += {name, '+'}; }
  void ColliderStay(Ptr<Collider>) override { calls += {name, '='}; }
  void ColliderExit(Ptr<Collider>) override { calls += {name, '-'}; }
};
}  // namespace

TEST_F(Collision, ARoomsTreeFilesWhatMovesAnew) {
  ExpectError("contacts in a room");
  std::string calls;
  auto room = Make<MapRoom>(RoomType::Normal, 0, 0);
  room->qTree = Make<QTree>(room, 0, 5, 5, 10, 10);
  MapManager::allRoomList.Add(room);
  auto bullet = Make<TreeOwner>(calls, 'b', room, ColliderLayer::Bullet, LVector2(1, 1), true);
  // Together with the bullet this makes 23 colliders, enough for the root to have split into four
  // nodes. The walls stand in the far corner, so the bullet never meets them.
  for (int i = 0; i < 22; i++) {
    std::string ignored;
    Make<TreeOwner>(calls, 'w', room, ColliderLayer::Wall, LVector2(9, 9), false);
  }
  EXPECT_EQ(room->qTree->nodes.Count(), 4);
  EXPECT_EQ(room->findTree[bullet->collider], room->qTree->nodes[2]);
  Make<TreeOwner>(calls, 'a', room, ColliderLayer::Actor, LVector2(5, 1), true);
  Run(1);
  EXPECT_EQ(calls, "");
  // The dividing line is x = 5, the middle of the square of 10. With its size of 0.5 the bullet at
  // 4.9 lies on both sides of it and fits into none of the four nodes.
  bullet->logicPosition = {4.9_lf, 1};  // across a dividing line: back to the root
  Run(1);
  EXPECT_EQ(calls, "a+b+b=a=");  // two moving ones are tested from both sides
  EXPECT_EQ(room->findTree[bullet->collider], room->qTree);
  // The actor stands around x = 5, within a ray of length 10 but beyond one of length 4. The
  // bullet at 4.9 is nearer but belongs to another layer and isn't counted.
  EXPECT_EQ(room->qTree->RayCast({0, 1}, {1, 0}, 10, ColliderLayer::Actor).Count(), 1);
  EXPECT_EQ(room->qTree->RayCast({0, 1}, {1, 0}, 4, ColliderLayer::Actor).Count(), 0);
  bullet->collider->baseObject = nullptr;
  Run(1);  // a broken collider doesn't stop the clock
  EXPECT_EQ(GameLogic::gameLogicFrame, 4);
}
