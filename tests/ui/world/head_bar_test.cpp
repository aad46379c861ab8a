/*
 * Checks the damage numbers and the health bar over a figure's head. Hits go in through ReduceHp
 * and come out as texts, spaced in time, that hang on the scene and not on the bar. Health goes in
 * through UpdateHp and moves the fills of the bar frame by frame. Tests let time pass with Wait or
 * Frame and then read texts, places and fills.
 */
#include "ui/world/head_bar.h"

#include "tests/screen.h"
#include "ui/framework/base_view.h"

namespace {
struct HeadBarTest : ScreenTest {
  HeadBar* bar = nullptr;
  UIRoot* root = nullptr;

  void SetUp() override {
    ScreenTest::SetUp();
    root = Make(
               "<node name='ui' class='UIRoot'><node name='scene'/><node name='window'/><node name='msg'/><node "
               "name='top'/></node>")
               ->Child("ui")
               ->Get<UIRoot>();
    prefabs["Prefabs/GUI/Bar"] = R"(
      <node class="HeadBar">
        <text name="MsgTxt1" active="0"/> <text name="MsgTxt2" active="0"/> <text name="MsgTxt3" active="0"/>
        <text name="MsgTxt4" active="0"/> <text name="hpTxt"/>
        <node name="shieldBar" class="ShieldBar" image="shield"> <image name="shield"/> </node>
        <node name="hpBar" class="HpBar" hpBar="fill">
          <image name="fill"/> <image name="addBar"/> <image name="reduceBar"/>
        </node>
      </node>)";
    bar = Prefab::Instantiate("Prefabs/GUI/Bar", root->scene)->Get<HeadBar>();
    Frame();
  }
  // The texts on the screen, oldest first.
  std::string Shown() {
    std::string all;
    // Looks in the scene first and then under the bar, and leaves out the bar's own health text,
    // which is no hit.
    for (Node* parent : {root->scene.Get(), bar->node})
      for (Node* label : parent->Children())
        if (auto* text = label->Get<Text>(); text && label->IsActiveSelf() && text != bar->hpTxt)
          all += text->text + " ";
    return all;
  }
};
}  // namespace

TEST_F(HeadBarTest, NumbersComeOneAfterAnotherInTheOrderOfTheHits) {
  bar->ReduceHp(-5, HurtingWordType::Normal);
  bar->ReduceHp(0, HurtingWordType::Normal);
  bar->ReduceHp(-7, HurtingWordType::Normal);
  bar->ReduceHp(-9, HurtingWordType::Normal);
  // The hit of 0 makes no number and takes no turn: -7 follows after 0.1 s, not 0.2.
  EXPECT_EQ(Shown(), "-5 ");
  Wait(0.1f);
  EXPECT_EQ(Shown(), "-5 -7 ");
  Wait(0.1f);
  EXPECT_EQ(Shown(), "-5 -7 -9 ");
  bar->node->Destroy();
  EXPECT_EQ(root->scene->ChildCount(), 3) << "the last hits outlive whom they killed";
  Wait(1.1f);
  EXPECT_EQ(root->scene->ChildCount(), 0);
}

TEST_F(HeadBarTest, AStreamOfNumbersLeavesTheLatestInTwoPiles) {
  for (int hit = 1; hit <= 6; hit++) bar->ReduceHp(-hit, HurtingWordType::Normal);
  Wait(0.5f);
  ASSERT_EQ(Shown(), "-3 -4 -5 -6 ");
  // Child 0 is the bar itself, so the four numbers are children 1 to 4. Numbers 1 and 3 make one
  // pile, 2 and 4 the other.
  auto place = [&](int i) { return root->scene->Child(i)->position; };
  for (int i : {1, 2}) EXPECT_GT(place(i).y, place(i + 2).y + 20) << "above the next but one";
  EXPECT_GT(std::abs(place(3).x - place(4).x), 20) << "to the left and right";
}

TEST_F(HeadBarTest, ANumberMakesWayForANeighboursButNotForOneFarOff) {
  for (float x : {20.f, 300.f}) {
    HeadBar* other = Prefab::Instantiate("Prefabs/GUI/Bar", root->scene)->Get<HeadBar>();
    other->node->position.x = x;
    for (HeadBar* hit : {bar, other}) hit->ReduceHp(-1000000, HurtingWordType::Normal);
    Wait(0.5f);
    int count = root->scene->ChildCount();
    // Counted from the end, as the second round has one more bar in the scene. The last two
    // children are the numbers of this round, the one over bar first.
    float lead = root->scene->Child(count - 2)->position.y - root->scene->Child(count - 1)->position.y;
    EXPECT_EQ(lead > 20, x == 20) << lead;
    Wait(1);
  }
}

TEST_F(HeadBarTest, HealthRunsAfterItsTrail) {
  HpBar& hp = *bar->hpBar;
  bar->UpdateHp(50, 100);
  EXPECT_EQ(hp.hpBar->fillAmount, 0.5f) << "no animation at first";
  bar->SetBarVisible(true);
  bar->UpdateHp(30, 100);
  Frame();
  // After one frame of the way from 0.5 to 0.3 the health has gone 0.04 and the trail 0.01. At
  // that pace the trail needs 20 frames, so the 25 below are enough, and it must stop at 0.3
  // exactly.
  EXPECT_NEAR(hp.hpBar->fillAmount, 0.46f, 1e-5);
  EXPECT_NEAR(hp.reduceBar->fillAmount, 0.49f, 1e-5);
  EXPECT_FALSE(hp.addBar->node->IsActiveSelf());
  for (int i = 0; i < 25; i++) Frame();
  EXPECT_EQ(hp.reduceBar->fillAmount, 0.3f);
  bar->UpdateHp(100, 100);
  Frame();
  EXPECT_GT(hp.addBar->fillAmount, hp.hpBar->fillAmount) << "what is gained runs ahead";
}
