/*
 * Checks what falls to the ground, who may take it and what using it does. DropUtil picks rewards
 * from the rows of DropCFG and lays them down as objects in GameData::baseObjects; GameUtil moves
 * them into the hero's record, and what he can't keep or gives up is laid down again. The Drops
 * tests use the small tables of RunTest and read the floor with OnTheGround, calling StartBattle
 * to empty it in mid-test. The RealDrops tests go through the tables of a real game to find a row
 * that breaks a rule.
 */
#include "actors/body/scene_event_type.h"
#include "actors/commands/process_action_util.h"
#include "actors/run/drop_util.h"
#include "actors/run/game_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/tables/cells.h"
#include "tests/actors/run/run_fixture.h"
#include "tests/real_game.h"

namespace {
using Drops = RunTest;
using Lying = std::vector<std::pair<uint32_t, uint32_t>>;
}  // namespace

TEST_F(Drops, RowsRollInTheirOwnWays) {
  int items = 0;
  for (int i = 0; i < 1000; i++) DropUtil::RandomDrop(1, {5, 5}, false, room);
  // A win of row 1 lays down two single items, so half the count is the number of wins. About 300
  // of 1000 are expected with a spread of some 15, which makes 60 a wide margin.
  for (auto& [item, count] : OnTheGround()) items += item == 301;
  EXPECT_NEAR(items / 2, 300, 60) << "30 of 100, two each";

  StartBattle();
  // Here weights are chances out of 10000 for each reward alone: 301 and the gold are certain, 302
  // with 0 can't fall. Gold lies as one heap of 5.
  DropUtil::RandomDrop(2, {5, 5}, false, room);
  EXPECT_EQ(OnTheGround(), (Lying{{301, 1}, {2, 5}})) << "each on its own";

  StartBattle();
  hero().itemId = 301;
  // The one reward of row 4 is struck out before the roll, so not even a draw is spent.
  EXPECT_EQ(Draws([&] { DropUtil::RandomDrop(4, {5, 5}, false, room); }), 0) << "nothing left to roll for";
  EXPECT_TRUE(OnTheGround().empty());
}

TEST_F(Drops, AChestIsRolledWhenItIsOpened) {
  EXPECT_EQ(Draws([&] { DropUtil::RandomDrop(3, {5, 5}, false, room); }), 0);
  // The newest object is last in the list, so this is the chest just made.
  Ptr<DropBox> box = As<DropBox>(GameData::baseObjects[GameData::baseObjects.Count() - 1]);
  box->Generate();
  // Opening it again must add nothing. The chest itself is listed as {0, 0}, since it has no item.
  box->Generate();
  EXPECT_EQ(OnTheGround(), (Lying{{0, 0}, {2, 7}}));
  Run(2.1_lf);
  EXPECT_TRUE(box->isRemove);
}

TEST_F(Drops, AShopGetsDifferentRewardsAndNeverWaitsForMore) {
  hero().allUnlockAccessorys = {40404, 40201};
  // Nine are asked for, but row 5 has little to give: 40404 is excluded and 0 is nothing. The four
  // entries are two rewards, each followed by its count, so the last is the 3 of item 301.
  List<uint32_t> goods = DropUtil::RandomDrop(5, 9, true, {40404});
  EXPECT_EQ(goods.Count(), 4);
  EXPECT_EQ(goods[0], 40201u) << "the one accessory comes first";
  EXPECT_EQ(goods[3], 3u);
}

TEST_F(Drops, FriendsFindMoreGold) {
  AddFriend(2);
  AddFriend(3);
  GameData::isMultPlayer = true;
  Room::roomMode = 1;
  // Three heroes are in the room, and 10 coins become 25.
  DropUtil::CreateDropItem(2, 10, {5, 5}, room);
  EXPECT_EQ(OnTheGround(), (Lying{{2, 25}}));
}

TEST_F(Drops, CoinsFlyToTheNearestHero) {
  Ptr<DropCoin> coin = Make<DropCoin>(room);
  coin->SetData(2, 12, {5, 5});
  // Placed by hand 0.35 away from the hero at (5, 5), to give an exact position to compare while
  // it rests.
  coin->SetPosition({5.35_lf, 5});
  Run(0.5_lf);
  EXPECT_EQ(coin->logicPosition, LVector2(5.35_lf, 5)) << "it lies a while first";
  Run(1);
  EXPECT_TRUE(coin->isRemove);
  EXPECT_EQ(hero().goldCoin, 12u);
}

TEST_F(Drops, AThiefTakesWhatLiesTooLong) {
  DropUtil::CreateDropItem(301, 1, {8, 8}, room);
  Ptr<DropItem> item = As<DropItem>(GameData::baseObjects[GameData::baseObjects.Count() - 1]);
  // 30 seconds aren't enough, 30.9 are. Afterwards the floor is empty: what was taken isn't laid
  // down elsewhere.
  Run(30);
  EXPECT_FALSE(item->isRemove);
  Run(0.9_lf);
  EXPECT_TRUE(item->isRemove);
  Run(1);
  EXPECT_TRUE(OnTheGround().empty());
}

TEST_F(Drops, OneKindOfItemIsCarried) {
  GameUtil::GetItem(player, 301, 8);
  // 8 + 3 would be 11, but MaxNum of 301 is 10. The one too many is lost; the floor checked below
  // holds just the two of the next call.
  GameUtil::GetItem(player, 301, 3);
  EXPECT_EQ(hero().itemNum, 10u) << "no more than fit";
  GameUtil::GetItem(player, 301, 2);
  EXPECT_EQ(OnTheGround(), (Lying{{301, 1}, {301, 1}})) << "it lies there again";
  StartBattle();
  // Another kind takes the place of the first, and all ten of 301 are laid down one by one.
  GameUtil::GetItem(player, 302, 1);
  EXPECT_EQ(OnTheGround().size(), 10u);
  EXPECT_EQ(hero().itemId, 302u);
  // An item used up leaves nothing to put down, so taking 301 is pure gain and the floor keeps its
  // ten.
  hero().itemNum = 0;
  EXPECT_EQ(GameUtil::TakingOf(hero(), ItemCFG::items[301]), Taking::Gain);
  GameUtil::GetItem(player, 301, 1);
  EXPECT_EQ(OnTheGround().size(), 10u) << "a used-up one is gone";
}

TEST_F(Drops, OneAccessoryOfAGroupIsWorn) {
  hero().allUnlockAccessorys = {40101, 40201};
  hero().allLockAccessorys.Clear();
  GameUtil::GetItem(player, 40101, 1);
  EXPECT_EQ(hero().maxHp, 1100u);
  // The newcomer pushes out 40101, which falls to the floor and takes its 100 health with it.
  GameUtil::GetItem(player, 40201, 1);  // both are of group 0
  EXPECT_EQ(hero().unlockAccessorys, (List<uint32_t>{40201}));
  EXPECT_EQ(hero().maxHp, 1000u);
  EXPECT_EQ(OnTheGround(), (Lying{{40101, 1}}));
  GameUtil::GetItem(player, 40404, 1);
  EXPECT_EQ(hero().lockAccessorys, (List<uint32_t>{40404})) << "found, to be unlocked at home";

  GameData::isMultPlayer = true;  // now everybody hears who has found what
  // Static because the handler is a plain function pointer and can't capture; it is zeroed below
  // since it outlives the test.
  static int toasts;
  EventHandler count(+[](const EventData&) { toasts++; });
  toasts = 0;
  EventSystem::AddEvent(EventType::ShowMsg, count);
  GameUtil::GetItem(player, 40404, 1);
  // Taken off again, or toasts of later tests would still be counted.
  EventSystem::RemoveEvent(EventType::ShowMsg, count);
  EXPECT_EQ(toasts, 1) << "of a second one only that he can't take it";
}

TEST_F(Drops, UsedItemsRestAndCost) {
  hero().currHp = 100;
  GameUtil::UseItem(player, 11);
  EXPECT_EQ(hero().currHp, 100u) << "at the very start nothing has rested yet";
  Run(0.1_lf);
  GameUtil::UseItem(player, 11);
  // The second use falls into the rest after the first, so 300 are healed and not 600.
  GameUtil::UseItem(player, 11);
  EXPECT_EQ(hero().currHp, 400u);
  Run(10.1_lf);
  GameUtil::UseItem(player, 11);
  EXPECT_GE(hero().currHp, 700u);

  hero().itemId = 302;
  // He carries 302 but has none of it, and a refused use must not start its rest.
  GameUtil::UseItem(player, 302);
  EXPECT_FALSE(hero().itemCD.Get(302) > 0) << "none is left";
  hero().itemNum = 1;
  hero().goldCoin = 60;
  // Item 302 leads to skill 901, whose SkillValue1 of 50 is the price in gold: 60 - 50 = 10. The
  // item itself isn't spent.
  GameUtil::UseItem(player, 302);
  EXPECT_EQ(hero().goldCoin, 10u);
  EXPECT_EQ(hero().itemNum, 1u);
}

TEST(RealDrops, AGateWaitsForWhatCostsHimNothing) {
  RealGame game(Views::None);
  game.EnterRoom();
  ActorBase& hero = *game.Hero();
  // Counts the drops in the room. If taking one lays another down, the number doesn't fall, and
  // that is no gain.
  auto lying = [] {
    int drops = 0;
    for (Ptr<BaseObject> thing : GameData::baseObjects) drops += bool(As<DropItem>(thing));
    return drops;
  };
  for (const ItemVo& item : ItemCFG::items)
    for (const char* time : {"first", "second"}) {  // when he is full, or has it
      Ptr<DropItem> drop = Make<DropItem>(hero.mapRoom);
      drop->SetData(item.Id, 1, hero.logicPosition, hero.logicPosition);
      // Asked before Use, which changes the record that the answer depends on.
      bool isGain = drop->IsGain(*hero.actorData);
      int before = lying();
      drop->Use(hero);
      EXPECT_EQ(isGain, lying() < before) << "the " << time << " item " << item.Id;
    }
}

// What he cannot take would lie there and keep his button from the gate beneath it.
TEST(RealDrops, WhateverIsDroppedCanBeTaken) {
  RealGame game(Views::None);
  std::set<uint32_t> items;
  for (const DropVo& row : DropCFG::items)
    for (std::string_view id : Split(row.Reward, ',')) items.insert(ToUInt(id));
  // In a reward list 0 stands for nothing.
  items.erase(0);
  for (uint32_t id : items) {
    // A fresh room for each item, so that what was taken before can't hinder it.
    game.EnterRoom();
    Ptr<ActorPlayer> hero = game.Hero();
    DropUtil::CreateDropItem(id, 1, hero->logicPosition, hero->actorData->mapRoom);
    Ptr<BaseObject> drop = GameData::baseObjects[GameData::baseObjects.Count() - 1];
    if (!As<DropItem>(drop)) continue;  // it flies to him
    // Puts the drop under his button by hand and then presses it, the way a player would take it.
    hero->actorData->actionItem = drop;
    hero->actorData->sceneEventType = SceneEventType::PickUp;
    ProcessActionUtil::ProcessEvent(hero);
    EXPECT_TRUE(drop->isRemove) << "item " << id;
  }
}

TEST(RealDrops, WhatAMachineCanRefillIsLaidDownEmpty) {
  RealGame game(Views::None);
  game.EnterRoom();
  ActorBase& hero = *game.Hero();
  ActorData& record = *hero.actorData;
  constexpr uint32_t other = 201;
  for (const ItemUseVo& item : ItemUseCFG::items) {
    if (ItemCFG::items[item.Id].Type != ItemType::Item || item.IsCost != 1 || item.Id == other) continue;
    SCOPED_TRACE(item.Id);
    record.itemId = item.Id;
    // He holds the item with no uses left.
    record.itemNum = 0;
    Ptr<DropItem> full = Make<DropItem>(hero.mapRoom);
    full->SetData(other, 1, hero.logicPosition, hero.logicPosition);
    EXPECT_TRUE(full->IsGain(record)) << "a gate waits for it";
    full->Use(hero);
    Ptr<DropItem> empty = As<DropItem>(GameData::baseObjects.Last());
    // Just an item that can be charged is worth laying down empty; the others vanish when
    // replaced.
    ASSERT_EQ(bool(empty), item.ChargeNum != 0);
    if (!empty) continue;
    EXPECT_FALSE(empty->IsGain(record));
    empty->Use(hero);
    // The empty one can be taken back, and it comes back empty.
    EXPECT_TRUE(record.itemId == item.Id && record.itemNum == 0);
    // Walks over a copy, since Kill may change the list itself.
    for (Ptr<BaseObject> thing : List<Ptr<BaseObject>>(GameData::baseObjects))
      if (As<DropItem>(thing)) thing->Kill();
    // Even with free hands an empty item is no gain.
    record.itemId = 0;
    EXPECT_FALSE(empty->IsGain(record)) << "no gate waits for it";
  }
}
