/*
 * Checks how an Animator passes from one state to the next, and how a Rig is read from its text
 * and posed. The animator tests find the rig as a file in a temporary resource folder and let time
 * go by in steps of their own choice. The rig tests parse the same text directly and need neither
 * folder nor scene.
 */
#include <gtest/gtest.h>

#include "core/services/animation_manager.h"
#include "engine/storage/resources.h"
#include "engine/time.h"
#include "tests/folder.h"

namespace {
// The numbers the tests count with: strike and cut last 1 second and don't loop, so two steps of
// 0.6 finish them. Cut and Stab share one gesture.
constexpr const char* rigText = R"(<rig feet="0 0">
  <part name="body" pivot="10 20"/>
  <part name="arm" on="body" pivot="10 10"/>
  <gesture name="breathe" seconds="2" loop="1" states="Idle"> <body move="0:0,0 2:4,0"/> </gesture>
  <gesture name="strike" seconds="1" states="Attack"> <body turn="0:0 1:90"/> </gesture>
  <gesture name="cut" seconds="1" restored="true" states="Cut Stab"> <body turn="0:0 1:90"/> </gesture>
</rig>)";

// Stands in where a text names no base; asking for one throws, so a wrong lookup can't go
// unnoticed.
const Rig& NoRig(const std::string& name) { throw std::runtime_error("no rig " + name); }

class AnimatorTest : public testing::Test {
 protected:
  AnimatorTest() {
    std::filesystem::create_directories(folder.path + "/Rigs");
    // The stream is a temporary and closes at the end of this statement, so the text is in the
    // file before the folder is put to use.
    std::ofstream(folder.path + "/Rigs/AnimatorTest") << rigText;
    SetResourceFolder(folder.path);
  }
  // Members are destroyed after this body, so the folder still exists while the scene is cleared.
  ~AnimatorTest() override {
    SceneTree::Clear();
    SetResourceFolder(before);
  }
  static Animator* Add(Node* parent) {
    Node* node = Node::Create("Sprite", parent);
    auto* figure = new Figure;
    figure->rig = "AnimatorTest";
    node->Attach(figure);
    return node->Add<Animator>();
  }
  static void Pass(float seconds) {
    Time::delta = seconds;
    SceneTree::Update();
  }

  // Initialised before the constructor's body sets another resource folder, so the destructor can
  // put the old one back.
  std::string before = ResourceFolder();
  TestFolder folder;
};
}  // namespace

TEST_F(AnimatorTest, GoesOnWithARunningStateAndRepeatsAFinishedOne) {
  Animator& animator = *Add(Node::Create("view"));
  animator.Play("Attack");
  Pass(0.6f);
  // Playing a state that still runs doesn't start it afresh: 0.6 + 0.6 passes the 1 second, where
  // a restart would stand at 0.6. An unknown state changes nothing.
  animator.Play("Attack");
  animator.Play("No such state");
  Pass(0.6f);
  EXPECT_EQ(animator.state, "Attack");
  EXPECT_TRUE(animator.IsOver());

  animator.Play("Attack");
  EXPECT_FALSE(animator.IsOver());
  animator.speed = 0;
  Pass(5);
  EXPECT_FALSE(animator.IsOver()) << "frozen";
}

TEST_F(AnimatorTest, AStanceWaitsForAGestureButNotForAnotherStance) {
  Animator& animator = *Add(Node::Create("view"));
  animator.Rest("Stab");
  animator.Rest("Idle");
  EXPECT_EQ(animator.state, "Idle");
  animator.Play("Cut");
  Pass(0.6f);
  // Cut has run 0.6 of its 1 second, so Stab has to wait; the next step ends Cut and brings Stab
  // in.
  animator.Rest("Stab");
  EXPECT_EQ(animator.state, "Cut");
  Pass(0.6f);
  EXPECT_EQ(animator.state, "Stab");
  Pass(1.2f);
  EXPECT_TRUE(animator.IsOver()) << "it isn't repeated";
}

TEST_F(AnimatorTest, ManagerDrivesAllLooksAndShowsTheFirst) {
  Node* view = Node::Create("view");
  Animator *first = Add(view), *second = Add(view), *lost = Add(view);
  auto* manager = view->Add<AnimationManager>();
  // The manager was added while there were three looks, and has to pass over the one that is gone.
  lost->node->Destroy();
  manager->Play("Attack");
  manager->SetSpeed(2);
  EXPECT_TRUE(first->node->Get<SpriteRenderer>()->isEnabled);
  EXPECT_FALSE(second->node->Get<SpriteRenderer>()->isEnabled);
  EXPECT_EQ(second->state, "Attack");
  EXPECT_EQ(second->speed, 2);
  EXPECT_EQ(manager->GetCurrTime(), LFloat(1));
}

TEST(RigTest, PartsFollowTheirParentsAndRigsTheirBase) {
  Rig base = Rig::Parse(rigText, NoRig);
  std::vector<Rig::Placed> placed;
  base.Pose(base.Find("Attack"), 1, {}, placed);
  // The point is 10 above the body's pivot at 10, 20; turned by 90 degrees it lies 10 to the right
  // of it, at 20, 20.
  Vec2 hand = placed[1].at.Apply({10, 10});  // above the body's pivot; a quarter turn clockwise takes it to the right
  EXPECT_NEAR(hand.x, 20, 1e-3);
  EXPECT_NEAR(hand.y, 20, 1e-3);

  // Only the length is given anew; states and keys come from the base, and the keys stretch with
  // it. After 1 of 2 seconds the turn is 45 degrees, whose sine is the root of a half.
  Rig slow = Rig::Parse(R"(<rig from="base"> <gesture name="strike" seconds="2"/> </rig>)",
                        [&](auto&) -> const Rig& { return base; });
  slow.Pose(slow.Find("Attack"), 1, {}, placed);
  EXPECT_NEAR(placed[0].at.b, std::sqrt(0.5f), 1e-3) << "half of the turn";
}

TEST(RigTest, MistakesHaveAPlace) {
  // Places are line and column, both counted from 1, and point at the tag's name behind its
  // bracket: in the first text two blanks and "<" put "part" at column 4.
  const std::pair<const char*, const char*> cases[] = {
      {"<rig>\n  <part name='arm' on='body'/></rig>", "2:4: \"body\" is no earlier part"},
      {"<rig>\n<gesture name='a'> <leg turn='0:1'/></gesture></rig>", "2:21: no part leg"},
      {"<rig>\n <gesture name='a' secnods='1'/></rig>", "2:3: a gesture has no secnods"},
      {"<rig><part name='leg'/>\n<gesture name='a'><leg turn='1:0 .5:0'/></gesture></rig>",
       "2:20: \".5:0\" is no key, or not a later one"},
  };
  for (auto [text, fault] : cases) {
    try {
      Rig::Parse(text, NoRig);
      // This notes the failure without throwing, so the remaining cases still run.
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), fault);
    }
  }
}
