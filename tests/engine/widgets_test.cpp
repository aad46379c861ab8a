/*
 * Plays fingers, keys and typed text to widgets and checks how they answer. Make builds a screen
 * from markup, and Frame takes the events of one picture as lines of text and lets that picture
 * pass. Coordinates count from the middle of the screen. Handlers add letters to a string or count
 * clicks, which are never reset within a test, so later checks contain the earlier ones.
 */
#include "engine/input.h"
#include "engine/prefab.h"
#include "engine/time.h"
#include "engine/ui/button.h"
#include "engine/ui/drag_area.h"
#include "engine/ui/input_field.h"
#include "engine/ui/interface_view.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/toggle.h"
#include "tests/screen.h"

TEST_F(ScreenTest, ButtonsAnswerOnReleaseAndOnlyOverThemselves) {
  Node* screen = Make("<button name='a' size='100'/><button name='b' at='200 0' size='100'/>");
  std::string told;
  screen->Child("a")->Get<Button>()->onDown = [&] { told += "d"; };
  screen->Child("a")->Get<Button>()->onUp = [&] { told += "u"; };
  screen->Child("a")->Get<Button>()->onClick = [&] { told += "c"; };
  screen->Child("b")->Get<Button>()->onClick = [&] { told += "b"; };
  Frame("1 down 1 0 0");
  EXPECT_EQ(told, "d");
  EXPECT_EQ(HitTest({0, 0}), screen->Child("a"));
  Frame("1 down 2 200 0");  // a second finger has its own button
  EXPECT_TRUE(Input::PointerDown());
  Frame("1 up 2");
  Frame("1 up 1");
  // The second finger's release clicks b while the first still holds a. Then a hears its release
  // before its click.
  EXPECT_EQ(told, "dbuc");
  Frame("1 down 1 0 0");
  Frame("0 down 1 0 0\n1 move 1 300 200");
  EXPECT_FALSE(HitTest({300, 200}));
  Frame("1 up 1");
  // The finger was let go beside the button: it hears the release, but there is no click.
  EXPECT_EQ(told, "dbucdu");
  screen->Child("a")->Get<Button>()->interactable = false;
  Tap("0 0");
  // A button that is switched off does not even hear the finger come down.
  EXPECT_EQ(told, "dbucdu");
}

TEST_F(ScreenTest, ATapWithinOnePictureIsStillDownAndThenUp) {
  Node* screen = Make("<button name='a' size='100'/>");
  int clicks = 0;
  screen->Child("a")->Get<Button>()->onClick = [&] { clicks++; };
  Frame("1 down 5 0 0\n1 up 5");
  // The release is held back for the next picture, so that code which asks once per picture sees
  // both.
  EXPECT_TRUE(Input::PointerDown());
  EXPECT_EQ(clicks, 0);
  Frame();
  EXPECT_TRUE(Input::PointerUp());
  EXPECT_EQ(clicks, 1);
  // Only the first touch is over in the next picture. The second stays down until its own release,
  // which gives the third click.
  Frame("1 down 5 0 0\n1 up 5\n1 down 5 0 0");
  Frame();
  EXPECT_EQ(clicks, 2);
  Frame("1 up 5");
  EXPECT_EQ(clicks, 3) << "the second tap had begun in the same picture";
}

TEST_F(ScreenTest, TabsSwitchEachOtherOffAndTellEveryRealChange) {
  Node* screen = Make(
      "<node name='tabs' class='ToggleGroup'><toggle name='a' on='1' size='50'><node name='on'/></toggle>"
      "<toggle name='b' at='100 0' size='50'><node name='on'/></toggle></node><toggle name='c' at='200 0' size='50'/>");
  std::string told;
  for (const char* name : {"a", "b", "c"})
    screen->FindDeep(name)->Get<Toggle>()->onChange = [&told, name](bool on) {
      told += name + std::string(on ? "+" : "-");
    };
  auto* a = screen->FindDeep("a")->Get<Toggle>();
  Tap("0 0");  // on already: stays
  Tap("100 0");
  // The old tab goes off before the new one comes on.
  EXPECT_EQ(told, "a-b+");
  EXPECT_FALSE(a->node->Child("on")->IsActiveSelf());
  a->SetOn(true);
  // Is on already and must tell nothing, so b-a+ appears once.
  a->SetOn(true);
  // c stands outside the group: it can be switched off by a tap and leaves a alone.
  Tap("200 0");
  Tap("200 0");
  EXPECT_EQ(told, "a-b+b-a+c+c-");
}

TEST_F(ScreenTest, ScrollingTakesTheFingerFromAButtonAndSpringsBack) {
  Node* screen = Make(
      "<scroll name='list' size='200 300'><node name='content' size='200 900' pivot='0.5 1' anchor='0.5 1'>"
      "<button name='cell' at='0 -50' anchor='0.5 1' size='200 100'/></node></scroll>");
  auto* scroll = screen->Child("list")->Get<ScrollRect>();
  int clicks = 0;
  screen->FindDeep("cell")->Get<Button>()->onClick = [&] { clicks++; };
  // 1 is the top of the content and 0 its end.
  EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 1);
  Frame("1 down 1 0 100");
  Frame("0 down 1 0 0\n1 move 1 0 130");
  Frame("0 down 1 0 0\n1 move 1 0 140");
  Frame("1 up 1");
  // The finger let go over the cell, but its way of 40 units had made it a scroll.
  EXPECT_EQ(clicks, 0);
  EXPECT_LT(scroll->NormalizedPosition().y, 1);
  scroll->SetVerticalPosition(0);
  // At the top the content hangs at 150, half the height of the list. Its 900 units exceed the 300
  // shown by 600, which is how far it has to rise for the end.
  EXPECT_FLOAT_EQ(scroll->content->position.y, 150 + 600);
  // Pulled 100 beyond the end; the pictures that follow must bring it back.
  scroll->content->position.y += 100;
  for (int i = 0; i < 60; i++) Frame();
  EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 0);
  EXPECT_FALSE(HitTest({0, 200}));  // clipped away
}

TEST_F(ScreenTest, TypedTextIsBoundedAndFiltered) {
  Node* screen =
      Make("<input name='in' size='200 50' longest='5' label='shown'><text name='shown' size='180 40'/></input>");
  auto* field = screen->Child("in")->Get<InputField>();
  field->accepts = [](char32_t c) { return c != U'<'; };
  Tap("0 0");
  ASSERT_TRUE(field->HasFocus());
  Frame("1 text Zoë");
  Frame("1 text <<ßxyz");
  // The refused signs take no room, so ß and x fill the places 4 and 5, and y and z are dropped.
  // Characters count here, not bytes: these five take seven in UTF-8.
  EXPECT_EQ(field->GetText(), "Zoëßx");
  Frame("1 key Backspace down");
  EXPECT_EQ(field->GetText(), "Zoëß");
  Tap("300 300");
  EXPECT_FALSE(field->HasFocus());
}

TEST_F(ScreenTest, AFieldAloneInItsWindowHearsAllThatIsTypedUnlessItIsCovered) {
  Node* screen = Make(
      "<input name='in' size='200 50' isAlone='1' label='shown'><text name='shown'/></input>"
      "<node name='cover' active='0' size='2000' hits='1'/>");
  Frame("1 text a");
  // Neither a tap beside the field nor the Return below takes the typing away from it.
  Tap("300 300");
  Frame("1 text b");
  Frame("1 key Return down");
  Frame("1 text c");
  screen->Child("cover")->SetActive(true);
  // This sign is lost, as the cover lies over the field and takes hits.
  Frame("1 text -");
  screen->Child("cover")->SetActive(false);
  Frame("1 text d");
  EXPECT_EQ(screen->Child("in")->Get<InputField>()->GetText(), "abcd");
}

TEST_F(ScreenTest, FittersFollowTheirTextAndGroupsStackWhatIsShown) {
  Node* screen = Make(
      "<node name='box' size='300 10' class='VerticalGroup SizeFitter' top='10' bottom='20' spacing='5'>"
      "<text name='a' size='200 0' class='SizeFitter' text='one two three four five six seven eight nine ten'/>"
      "<node name='b' size='50 40'/><node name='c' active='0' size='50 40'/></node>");
  Node* box = screen->Child("box");
  // The height of the box depends on that of the text, which starts at 0 and gets its height from
  // its own fitter.
  box->Get<SizeFitter>()->SetLayoutVertical();
  float text = box->Child("a")->Size().y;
  EXPECT_GT(text, 60);
  // c is hidden and adds neither its height nor a second spacing.
  EXPECT_FLOAT_EQ(box->Size().y, 10 + text + 5 + 40 + 20);
  // Measured from the middle of the box to the middle of b. With a text of 75 the box would be 150
  // high and b at 75 - 10 - 75 - 5 - 20 = -35.
  EXPECT_FLOAT_EQ(box->Child("b")->position.y, box->Size().y / 2 - 10 - text - 5 - 20);
}
