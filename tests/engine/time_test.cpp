// What runs over many pictures: routines and tweens.
#include "engine/time.h"

#include "tests/expect_error.h"
#include "tests/screen.h"

namespace {
// Gives the tests a shown node with a plain component as owner, and routines that write into told
// how far they got.
class OverTime : public ScreenTest {
 protected:
  Node* node = Node::Create("owner");
  Component* owner = node->Add<Component>();
  std::string told;

  void TearDown() override {
    // The scale is shared by the whole program and would speed up the tests that follow.
    Time::scale = 1;
    ScreenTest::TearDown();
  }
  std::string Told() { return std::exchange(told, ""); }

  Routine Count(int pictures) {
    for (int i = 0; i < pictures; ++i) {
      told += std::to_string(i);
      co_await NextFrame();
    }
  }
  Routine HideMyself() {
    // Ends the routine, but it runs on to its next co_await, from which it does not return.
    node->SetActive(false);
    told += "goes on";
    co_await NextFrame();
    told += ", too far";
  }
  // The routine keeps a reference, so the flag has to outlive it, and a later change of the flag
  // is seen.
  Routine WaitFor(bool& met) {
    co_await Until([&] { return met; });
    told += "met";
  }
  Routine WaitTwice() {
    // The colons pick the wait for routines. Without them the fixture's own Wait would be found,
    // with which a test lets time pass.
    co_await ::Wait(0.1f);
    told += "first ";
    co_await ::Wait(0.1f);
    told += "second ";
  }
  Routine CountTwice() {
    co_await Count(1);
    told += ", ";
    co_await Count(2);
    told += " done";
  }
  Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("expected by a test");
  }
};
}  // namespace

TEST_F(OverTime, RoutinesEndWithTheShowingOfTheirObject) {
  StartRoutine(owner, Count(9));
  Frame();
  Frame();
  // StartRoutine itself runs the first piece and tells 0; the two pictures after it add just the
  // 1.
  EXPECT_EQ(Told(), "01");
  node->SetActive(false);
  node->SetActive(true);
  Frame();
  EXPECT_EQ(Told(), "") << "hidden and shown again within one picture";

  StartRoutine(owner, HideMyself());
  Frame();
  EXPECT_EQ(Told(), "goes on");
  // The node is still hidden by the routine before, so not even the 0 is told.
  StartRoutine(owner, Count(9));
  EXPECT_EQ(Told(), "") << "a hidden object starts none";
}

TEST_F(OverTime, ARoutineWaitsForAnotherOneAndGoesOnInTheSamePicture) {
  StartRoutine(owner, CountTwice());
  EXPECT_EQ(Told(), "0");
  Frame();
  Frame();
  // The end of the first count, the comma and the 0 of the second all fall into one picture.
  EXPECT_EQ(Told(), ", 0");
  Frame();
  Frame();
  EXPECT_EQ(Told(), "1 done");
}

TEST_F(OverTime, ConditionsAreTestedAtOnceAndAFaultEndsOnlyItsRoutine) {
  // The fault is logged, which would otherwise fail the test.
  ExpectError("routine of Component: expected by a test");
  bool met = true;
  StartRoutine(owner, WaitFor(met));
  // Told before any picture has passed, as the condition held already.
  EXPECT_EQ(Told(), "met");
  met = false;
  StartRoutine(owner, Fail());
  // Started after the one that fails, and must still be served once that has thrown.
  StartRoutine(owner, WaitFor(met));
  Frame();
  EXPECT_EQ(Told(), "");
  met = true;
  Frame();
  EXPECT_EQ(Told(), "met");
}

TEST_F(OverTime, TweensOutliveAHiddenTargetButNotADestroyedOne) {
  Node* other = Node::Create("other");
  Tween::Value(node, 0, 1, 0.1f, [](float) {}).OnComplete([&] { told += "hidden one done"; });
  Tween::Value(other, 0, 1, 0.1f, [](float) {}).OnComplete([&] { told += "destroyed one done"; });
  // Stops itself from within its own step and so never completes. The tween of the node goes on,
  // though the owner sits on it: they are different targets.
  Tween::Run(owner, 1, [&](float) { Tween::Stop(owner); }).OnComplete([&] { told += "stopped one done"; });
  node->SetActive(false);
  other->Destroy();
  Wait(0.2f);
  EXPECT_EQ(Told(), "hidden one done");
}

// Half a second passes in each picture then: nothing may be skipped or overshoot.
TEST_F(OverTime, EverythingArrivesAtThirtyTwoTimesTheSpeed) {
  Time::scale = 32;
  // Delay and movement take 0.4 seconds together, so start and end fall into the first picture.
  Tween::Move(node, {40, 0}, 0.3f).Delay(0.1f).OnStart([&] { told += "starts "; }).OnComplete([&] { told += "ends "; });
  // Two loops of 0.2 seconds also fit into it. The second runs backwards, which is why alpha ends
  // at 0.
  Tween::Run(node, 0.2f, [&](float t) { node->alpha = t; }).Loops(2);
  StartRoutine(owner, WaitTwice());
  Frame();
  // Both waits would fit into half a second, but one that begins in this picture ends in the next
  // at the earliest.
  EXPECT_EQ(Told(), "starts ends first ");
  EXPECT_EQ(node->position.x, 40);
  EXPECT_EQ(node->alpha, 0);
  Frame();
  EXPECT_EQ(Told(), "second ");
}
