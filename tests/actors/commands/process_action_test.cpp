/*
 * Lets a hero stand among items, gates and altars and checks what his action button picks and
 * does. While the battle runs, the nearest suitable thing becomes actionItem, and choices marks
 * which choice the player has seen. ProcessEvent then acts on actionItem, either directly through
 * Use or from a command that passes LockStepUtil. Choosing happens in frames, so a case has to Run
 * after it drops something and before it uses it.
 */
#include "actors/commands/process_action_util.h"

#include "actors/body/scene_event_type.h"
#include "actors/commands/lock_step_util.h"
#include "actors/run/drop_util.h"
#include "core/services/event_type.h"
#include "map/doors/next_world_door.h"
#include "net/room.h"
#include "scene/shops/scene_func_altar.h"
#include "tests/actors/run/run_fixture.h"

namespace {
struct Interaction : RunTest {
  Ptr<DropItem> Drop(uint32_t itemId, LVector2 at) {
    Ptr<DropItem> item = Make<DropItem>(room);
    item->SetData(itemId, 1, at, at);
    return item;
  }
  // Acts at once on the current choice, without the command path and its check of what the player
  // saw.
  void Use() { ProcessActionUtil::ProcessEvent(player); }
};
}  // namespace

TEST_F(Interaction, TheNearestThingInReachIsChosen) {
  Ptr<DropItem> far = Drop(301, {5.25_lf, 5}), near = Drop(302, {5.2_lf, 5});
  Run(0.5_lf);
  EXPECT_EQ(hero().actionItem, near);
  near->Kill();
  // The choice is empty as soon as the thing is gone. A frame has to run before another takes its
  // place.
  EXPECT_FALSE(hero().actionItem);
  Run(0.1_lf);
  EXPECT_EQ(hero().actionItem, far);
  player->SetPosition({6, 6});
  Run(0.1_lf);
  EXPECT_FALSE(hero().actionItem);
}

TEST_F(Interaction, HisScreenHearsWhenAChoiceBeginsAndEnds) {
  // The handler is a plain function pointer and can't capture, so the text has to be static. It is
  // cleared because it would outlast a repeated run.
  static std::string told;
  told.clear();
  EventHandler hear(+[](const EventData& event) {
    if (event.data.IsEmpty()) told += "begins ";
    else if (event.data[0].Get<SceneEventType>() == SceneEventType::None) told += "ends ";
  });
  EventSystem::AddEvent(EventType::ActionEvent, hear);
  Drop(301, {5.25_lf, 5});
  Run(0.5_lf);
  Drop(302, {5.2_lf, 5});
  Run(0.5_lf);
  // A change from one thing to a nearer one is told as an end and a new beginning, not as a
  // beginning alone.
  EXPECT_EQ(told, "begins ends begins ");
  Use();
  EXPECT_TRUE(told.starts_with("begins ends begins ends ")) << told;
  // Without this, events of later cases would still be written into told.
  EventSystem::RemoveEvent(EventType::ActionEvent, hear);
}

TEST_F(Interaction, APressCountsOnlyForWhatHeSaw) {
  Ptr<DropItem> wanted = Drop(301, {5, 5}), neighbour = Drop(302, {5.2_lf, 5});
  Run(0.5_lf);
  InputInfo press;
  press.set_player_id(hero().uid);
  press.set_type(InputCode::ProcessEvent);
  // The press carries the number of the choice that was on his screen. When the wanted item
  // vanishes the number moves on, so the old press must not pick up the neighbour.
  press.add_values(int(hero().choices));
  wanted->Kill();  // a friend was quicker
  Run(0.1_lf);
  ASSERT_EQ(hero().actionItem, neighbour);
  LockStepUtil::CheckLockStepInfo(press);
  EXPECT_FALSE(neighbour->isRemove);
  LockStepUtil::ProcessEvent();
  Run(0.1_lf);
  EXPECT_TRUE(neighbour->isRemove);

  Ptr<DropItem> next = Drop(302, {5, 5});
  Run(0.8_lf);
  press.clear_values();
  // A press without any number is accepted for whatever is chosen now.
  LockStepUtil::CheckLockStepInfo(press);
  EXPECT_TRUE(next->isRemove) << "not every phone tells what he saw";
}

TEST_F(Interaction, AGateWaitsUntilTheLootIsGathered) {
  constexpr uint32_t recipe = 8002;
  Ptr<NextWorldDoor> gate = Make<NextWorldDoor>(room);
  gate->SetData(player->logicPosition);
  // The gate can't be chosen after 1.4 s but can after 1.6 s.
  Run(1.4_lf);
  EXPECT_FALSE(hero().actionItem) << "he may still be striking";
  Run(0.2_lf);
  EXPECT_EQ(hero().actionItem, gate);
  Ptr<DropItem> loot = Drop(recipe, {5.25_lf, 5});
  Run(0.5_lf);
  EXPECT_EQ(hero().actionItem, loot);
  // Once he knows the recipe he can't take it again, so it no longer keeps the gate from being
  // chosen.
  hero().allSkillRecipes.Add(recipe);
  Run(0.1_lf);
  EXPECT_EQ(hero().actionItem, gate) << "what he can't take doesn't hold him up";

  Drop(302, {5.28_lf, 5});
  Run(0.5_lf);
  // Item 302 can be taken and so holds the gate back, yet the nearest thing is still chosen, and
  // that is the recipe.
  EXPECT_EQ(hero().actionItem, loot) << "beside what he can't take";
  uint32_t choices = hero().choices;
  Run(0.5_lf);
  EXPECT_EQ(hero().choices, choices) << "the button doesn't flicker";
  // With an item already in hand, 302 stops holding the gate back too.
  hero().itemId = 301;
  hero().itemNum = 1;
  Run(0.1_lf);
  EXPECT_EQ(hero().actionItem, gate);
}

TEST_F(Interaction, AFourthElementAsksForOneOfThree) {
  hero().elements = {1, 3};
  Drop(20002, {5, 5});
  Run(0.5_lf);
  Use();
  EXPECT_EQ(hero().elements, (List<uint32_t>{1, 3, 2}));

  Ptr<DropItem> other = Drop(301, {5, 5});
  Run(0.5_lf);
  // The thing before him is no element, so this call must change neither his elements nor the
  // item.
  ProcessActionUtil::ReplaceElement(player, 3);
  EXPECT_EQ(hero().elements, (List<uint32_t>{1, 3, 2})) << "no element lies there";
  EXPECT_FALSE(other->isRemove);
  other->Kill();

  Ptr<DropItem> fourth = Drop(20004, {5, 5});
  hero().isDead = true;
  Run(0.5_lf);
  EXPECT_FALSE(hero().actionItem) << "a ghost has no buttons to answer with";
  hero().isDead = false;
  Run(0.1_lf);
  Use();
  // Three elements are the limit. Using the fourth leaves it on the ground until ReplaceElement
  // names the one to give up.
  EXPECT_FALSE(fourth->isRemove);
  ProcessActionUtil::ReplaceElement(player, 6);
  EXPECT_EQ(hero().elements.Count(), 3) << "he has none of these to give";
  ProcessActionUtil::ReplaceElement(player, 3);
  // The new element takes the place of the old one and isn't added at the end. The 3 he gave up
  // lies on the ground as item 20003.
  EXPECT_EQ(hero().elements, (List<uint32_t>{1, 4, 2}));
  EXPECT_TRUE(fourth->isRemove);
  ASSERT_EQ(OnTheGround().size(), 1u);
  EXPECT_EQ(OnTheGround()[0].first, 20003u);
}

TEST_F(Interaction, OnlyMyOwnPickUpTouchesMyQuestion) {
  static int answers;
  EventHandler count(+[](const EventData&) { answers++; });
  EventSystem::AddEvent(EventType::ReplaceElement, count);
  for (bool isMine : {false, true}) {
    answers = 0;
    // Adds 1 to the uid in the first round, which makes him another player's hero. He still gets
    // the element, but the event must stay silent.
    hero().uid = Room::uid + !isMine;
    hero().elements = {1};
    Drop(20002, {5, 5});
    Run(0.5_lf);
    Use();
    EXPECT_EQ(hero().elements.Count(), 2);
    EXPECT_EQ(answers, isMine);
  }
  EventSystem::RemoveEvent(EventType::ReplaceElement, count);
}

TEST_F(Interaction, AltarDiscountsAddUp) {
  FillTable<AccessoryCFG>("Id Level Type Parameter1\n 1 0 41 900\n 2 0 41 900");
  hero().accessorys = {&AccessoryCFG::items[TableKey(1, 0)], &AccessoryCFG::items[TableKey(2, 0)]};
  hero().elements = {1};
  Ptr<SceneFuncAltarItem> offer = Make<SceneFuncAltarItem>(room);
  offer->SetPosition({5, 5});
  offer->itemVo = &ItemCFG::items[20002];
  offer->costMoney = 100;
  hero().goldCoin = 80;
  Run(0.1_lf);
  Use();
  // The discounts multiply: 100 * 0.9 * 0.9 is 81. Taking off 10 twice would ask for 80, which is
  // just what he has, so a refusal tells the two apart.
  EXPECT_EQ(hero().goldCoin, 80u) << "81 are needed";
  hero().goldCoin = 85;
  Use();
  EXPECT_EQ(hero().goldCoin, 4u);
  EXPECT_EQ(hero().elements, (List<uint32_t>{1, 2}));
  EXPECT_TRUE(offer->isRemove);
  // The list points at rows of AccessoryCFG, so it has to be emptied before that table is filled
  // anew.
  hero().accessorys.Clear();
}
