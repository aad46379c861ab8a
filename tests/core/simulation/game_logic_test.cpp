/*
 * Checks the logic clock, the passes over the objects, the timers and the places of views. A
 * Walker lets each test act from inside an update through onUpdate. Picture hands in the seconds
 * of one drawn picture, and Run repeats pictures of 0.033 seconds until the wanted number of logic
 * frames has gone by. A battle begins at frame 1, and timers advance by the same 0.033 seconds a
 * frame.
 */
#include "core/simulation/action_manager.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "tests/core/simulation/battle_fixture.h"
#include "tests/expect_error.h"

namespace {
struct Walker : BaseObject {
  Walker() : BaseObject(nullptr) {}
  int updates = 0;
  std::function<void(Walker&)> onUpdate;
  void UpdateLogic() override {
    BaseObject::UpdateLogic();
    updates++;
    if (onUpdate) onUpdate(*this);
  }
};
using Clock = BattleTest;
using Timers = BattleTest;
}  // namespace

TEST_F(Clock, CountsLogicTimeExactly) {
  // 1000 frames from frame 1 end at 1001, and 1000 * 0.033 must be 33 with no rounding error.
  Run(1000);
  EXPECT_EQ(GameLogic::gameLogicFrame, 1001);
  EXPECT_EQ(GameData::gameLogicRunTime, 33);
}

TEST_F(Clock, AFaultEndsOneObjectsUpdateAndNothingElse) {
  ExpectError("no Collider2DBase");
  auto broken = Make<Walker>(), later = Make<Walker>();
  // A Walker has no collider, so this throws in each of its updates.
  broken->onUpdate = [](Walker& walker) { walker.m_collider2DBase->Kill(); };
  Run(2);
  EXPECT_EQ(later->updates, 2);
  EXPECT_EQ(GameLogic::gameLogicFrame, 3);
}

TEST_F(Clock, WhatIsMadeBehindIsUpdatedInTheSameFrame) {
  auto maker = Make<Walker>(), killed = Make<Walker>(), skipped = Make<Walker>();
  Ptr<Walker> made;
  maker->onUpdate = [&](Walker&) {
    if (!made) made = Make<Walker>();
  };
  killed->onUpdate = [](Walker& walker) { walker.Kill(); };
  // The list is maker, killed, skipped, and gains made at its end. When killed leaves index 1 the
  // others move down, so index 2 is now made.
  Run(1);
  EXPECT_EQ(made->updates, 1);
  EXPECT_EQ(skipped->updates, 0);  // it moved to the place of the killed one, which had been walked
  EXPECT_TRUE(killed->isRemove);
}

TEST_F(Clock, ARoomRunsItsObjectsOnceMoreUntilTheyAreKilled) {
  auto walker = Make<Walker>();
  MapManager::allRoomList.Add(Make<MapRoom>(RoomType::Normal, 0, 0));
  walker->SetRoom(MapManager::allRoomList[0]);
  Run(1);
  // One update comes from the pass over the battle's objects and one from the room.
  EXPECT_EQ(walker->updates, 2);
  walker->Kill();
  Run(1);
  EXPECT_EQ(walker->updates, 2);
}

TEST_F(Clock, MissingFramesHoldASharedBattleAndABacklogSpeedsItUp) {
  struct {
    int newest;
    float scale;
  } cases[] = {{12, 32}, {3, 2}, {2, 1}};
  // Frame 2 is missing, so the battle halts there although 0.1 seconds would pay for three frames.
  // Meanwhile the view runs on past the last position, and the used frame 1 is dropped.
  for (auto [newest, scale] : cases) {
    GameLogic::StartBattle(1);
    GameData::isMultPlayer = true;
    GameData::frameInfos.Set(1, {});
    GameData::frameInfos.Set(5, {});
    GameLogic::gameLogicMaxFrame = newest + 1;
    Picture(0.1f);
    EXPECT_EQ(GameLogic::gameLogicFrame, 2);
    EXPECT_EQ(Time::scale, scale) << newest;
    EXPECT_GT(GameLogic::interpolation, 1);
    EXPECT_EQ(GameData::frameInfos.Count(), 1);
  }
}

TEST_F(Clock, ASharedBattleKeepsCloseToItsFramesAfterAStallAndAfterAHitch) {
  GameData::isMultPlayer = true;
  // A reference to the battle's own counter, so ++newest below raises that too.
  int& newest = GameLogic::gameLogicMaxFrame = 0;
  for (int picture = 0; picture < 1200; picture++) {
    // No frames arrive during pictures 101 to 159, and then 30 come at once. During 401 to 403
    // time goes on without an update.
    bool isStalled = picture > 100 && picture<160, isHitched = picture> 400 && picture < 404;
    while (!isStalled && newest * 0.033 <= picture / 60.0) GameData::frameInfos.Set(++newest, {});
    Time::Advance(1 / 60.0);
    if (!isHitched) GameLogic::UpdateLogic();
    ASSERT_LE(GameLogic::interpolation, 1.501f) << picture;
    ASSERT_TRUE(picture < 800 || GameLogic::gameLogicFrame >= newest) << picture;
  }
}

TEST_F(Clock, TheFrameThatEndsABattleIsTheLastAndResultsShowAtNormalSpeed) {
  GameData::isMultPlayer = true;
  for (int i = 1; i < 40; i++) GameData::frameInfos.Set(i, {});
  GameLogic::gameLogicMaxFrame = 40;
  Time::scale = 32;
  auto judge = Make<Walker>();
  judge->onUpdate = [](Walker& walker) { GameLogic::isPause.Set(walker.updates == 3, &walker); };
  // One second has room for 30 frames, but the pause set in the third must stop the rest within
  // this picture.
  Picture(1);
  EXPECT_EQ(judge->updates, 3);
  EXPECT_EQ(Time::scale, 1);
}

// At 60 pictures a second a frame is due in every second one, but never exactly.
TEST_F(Clock, ViewsMoveInEqualSteps) {
  auto walker = Make<Walker>();
  walker->onUpdate = [](Walker& self) { self.logicPosition.x += 1; };
  std::vector<double> places;
  for (int i = 0; i < 600; i++) {
    Picture(1 / 60.f);
    // The walker moves 1 a frame, so this sum is where its view stands. Each picture must add 1/60
    // / 0.033, about 0.505, whether or not a frame ran in it.
    places.push_back(walker->lastPosition.x.ToDouble() + GameLogic::interpolation);
  }
  for (size_t i = 10; i < places.size(); i++) EXPECT_NEAR(places[i] - places[i - 1], 1 / 60. / 0.033, 0.001);
}

TEST_F(Clock, TheViewStandsBetweenTheLastTwoPositions) {
  auto walker = Make<Walker>();
  walker->view = Node::Create("walker");
  walker->SetPosition({3, 4});
  walker->UpdateRenderPosition(0.7f);
  EXPECT_EQ(walker->view->position, (Vec3{3, 4, 0}));
  walker->logicPosition.x = 4;
  // 3 + (4 - 3) * 1.5 = 4.5: above 1 the view runs ahead on the same line. A static object stands
  // at its logic position instead.
  walker->UpdateRenderPosition(1.5f);
  EXPECT_FLOAT_EQ(walker->view->position.x, 4.5f);
  walker->isStatic = true;
  walker->UpdateRenderPosition(1.5f);
  EXPECT_EQ(walker->view->position.x, 4);
  Handle<Node> view = walker->view;
  walker->Kill();
  walker->Kill();
  EXPECT_FALSE(view);
}

TEST_F(Timers, FireInTheFirstFrameThatReachesTheirTime) {
  struct {
    LFloat time;
    int frame;
  } cases[] = {{0, 1}, {0.033_lf, 1}, {0.099_lf, 3}, {0.1_lf, 4}, {1, 31}};
  // Three frames make 0.099 and miss 0.1, so that timer waits for the fourth. Thirty make 0.99, so
  // 1 second needs 31.
  for (auto [time, frame] : cases) {
    StartOver();
    int firedIn = 0;
    ActionManager::Instance().DelayDo(time, [&] { firedIn = GameLogic::gameLogicFrame; });
    Run(40);
    EXPECT_EQ(firedIn, frame) << time.ToString();
  }
}

TEST_F(Timers, TellTheirProgressAndEndOnceEvenWhenTheProgressFails) {
  ExpectError("timer progress");
  std::vector<int64_t> progress;
  int ends = 0;
  auto& timers = ActionManager::Instance();
  timers.ContinueDo(
      0.1_lf, [&](LFloat part) { progress.push_back(part._val); }, [&] { ends++; });
  timers.ContinueDo(
      0, [&](LFloat) { throw RuleFault("progress"); }, [&] { ends++; });
  Run(10);
  // The raw value counts millionths: 0.033 / 0.1 is 0.33, or 330'000. The last, 0.132 / 0.1 =
  // 1.32, is not cut to 1.
  EXPECT_EQ(progress, (std::vector<int64_t>{330'000, 660'000, 990'000, 1'320'000}));
  EXPECT_EQ(ends, 2);
}

TEST_F(Timers, ChangeTheirListWhileTheyFire) {
  std::string order;
  auto owner = Make<Walker>();
  owner->DelayDo(0, [&] {
    order += 'a';
    owner->DelayDo(0, [&] { order += 'c'; });
  });
  owner->DelayDo(0, [&] { order += 'b'; });
  // Both timers of 0.05 are due in frame 2. The first kills their owner, and x must then not fire.
  owner->DelayDo(0.05_lf, [&] { owner->Kill(); });
  owner->DelayDo(0.05_lf, [&] { order += 'x'; });
  Run(5);
  EXPECT_EQ(order, "abc");
}

TEST_F(Timers, AConditionIsLookedAtOncePerInterval) {
  int looks = 0, done = 0;
  // The first look comes at once, and each later one needs 0.1 seconds, which takes four frames.
  ActionManager::Instance().ConditionDo(
      0.1_lf, [&] { return ++looks == 3; }, [&] { done = GameLogic::gameLogicFrame; });
  Run(20);
  EXPECT_EQ(looks, 3);
  EXPECT_EQ(done, 9);  // frames 1, 5 and 9
}

TEST_F(Clock, NothingSurvivesALevelsTeardown) {
  struct Nest : Walker {
    void Kill() override {
      // Each nest killed makes another, so killing them one after another would never empty the
      // list, and Clear must come to an end all the same.
      if (!isRemove) Make<Nest>();
      Walker::Kill();
    }
  };
  Make<Nest>();
  Make<Walker>();
  MapManager::Clear();
  EXPECT_TRUE(GameData::baseObjects.IsEmpty());
  EXPECT_TRUE(GameLogic::isPause);
}
