/*
 * Checks the containers and the memory under the simulation: walking a list that changes, the
 * order of map keys, and how long the objects of a battle live.
 */
#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

TEST(List, IsWalkedByIndexWhileItChanges) {
  List<int> list{1, 2, 3};
  std::vector<int> seen;
  for (int entry : list) {
    seen.push_back(entry);
    if (entry == 1) list.Add(4);
    if (entry == 2) list.Remove(2);  // 3 moves to a place already walked
  }
  // The list becomes 1 2 3 4, then 1 3 4 while index 1 is being walked, so index 2 gives 4.
  EXPECT_EQ(seen, (std::vector{1, 2, 4}));
  EXPECT_THROW(list[3], RuleFault);
  EXPECT_THROW(List<int>().Last(), RuleFault);
}

TEST(OrderedMap, KeepsTheOrderOfItsKeysAtAnySize) {
  OrderedMap<int, std::string> map;
  // 7 and 100 share no factor, so each key from 0 to 99 comes once, beginning 0, 7, 14. Without
  // the even ones the order starts 7, 21, 35, 49, and setting 49 again keeps its place.
  for (int i = 0; i < 100; i++) map.Set(i * 7 % 100, std::to_string(i));
  for (int i = 0; i < 100; i += 2) EXPECT_TRUE(map.Remove(i));
  map.Set(49, "again");
  map.Set(2, "last");
  EXPECT_EQ(map.Count(), 51);
  EXPECT_EQ(map.begin().operator*().key, 7);
  EXPECT_EQ(map[49], "again");
  EXPECT_EQ(map.Entry(3).key, 49);
  EXPECT_EQ(map.Entry(50).key, 2);
  EXPECT_THROW(map[4], RuleFault);
}

struct Tracked {
  static inline int alive = 0;
  Tracked() { alive++; }
  virtual ~Tracked() { alive--; }
  int number = 7;
};

TEST(BattleMemory, KeepsThingsThroughTheNextBattle) {
  int before = Tracked::alive;
  Ptr<Tracked> thing = Make<Tracked>();
  BattleMemory::StartBattle();
  EXPECT_EQ(thing->number, 7);  // the new battle still binds its records
  BattleMemory::FreeOld();
  EXPECT_EQ(Tracked::alive, before + 1);
#ifndef SANITIZE  // there the program would stop
  EXPECT_EQ(thing->number, 7);
#endif
  // Only the FreeOld after this second start frees the object, and the Ptr still held here doesn't
  // keep it alive.
  BattleMemory::StartBattle();
  BattleMemory::FreeOld();
  EXPECT_EQ(Tracked::alive, before);

  Ptr<Tracked> none;
  try {
    none->number = 1;
    FAIL();
  } catch (const RuleFault& fault) {
    EXPECT_STREQ(fault.what(), "no Tracked");
  }
}
