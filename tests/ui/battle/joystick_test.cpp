/*
 * Feeds touches to a stick on a small made-up screen and compares what it reports, picture by
 * picture. Its two events are written into one string, where a bracket opens when the stick is
 * taken and closes when it is let go, and each direction stands as two rounded numbers. The string
 * is emptied before each picture, so an expectation covers that picture alone. The last test needs
 * no screen and checks how a direction is snapped.
 */
#include "ui/battle/joystick.h"
#include "actors/body/battle_util.h"

#include "data/player/client_data.h"
#include "tests/screen.h"

namespace {
// On a screen of 1334 x 750 the region of a dynamic stick ends at x 133, and its base stays between x -493 and -267, y
// -202 and 0.
struct JoystickTest : ScreenTest {
  std::string told;
  Joystick* stick = nullptr;

  // Has to come first in a test, as stick is null until then. The given attributes decide whether
  // the stick is dynamic or fixed.
  Joystick* MakeStick(const std::string& kind) {
    Node* screen =
        Make("<node name='stick' class='Joystick' joystick='base' joystickPoint='knob' " + kind +
             "><node name='base'><node name='knob'/></node></node><button name='bag' at='-600 -300' size='100 100'/>");
    stick = screen->Child("stick")->Get<Joystick>();
    stick->TouchStateEvent.Add(this, [this](bool held) { told += held ? "[" : "]"; });
    stick->TouchEvent.Add(this, [this](Vec2 way) {
      told += std::to_string(int(std::lround(way.x))) + "," + std::to_string(int(std::lround(way.y))) + " ";
    });
    return stick;
  }
  // An empty script still runs a picture, which shows what a resting thumb makes the stick report.
  std::string After(const std::string& happens) {
    told.clear();
    Frame(happens);
    return told;
  }
  std::string Move(const std::string& place) { return After("0 down 1 0 0\n1 move 1 " + place); }
};
}  // namespace

TEST_F(JoystickTest, ADynamicStickComesToTheThumbAndReachesFullSpeedHalfWay) {
  MakeStick("isDynamic='1'");
  EXPECT_EQ(After("1 down 1 -400 -100"), "[0,0 ");
  // The pull counts double: 20 units give 40, and from 40 units on it stays at 80.
  EXPECT_EQ(Move("-380 -100"), "40,0 ");
  EXPECT_EQ(Move("-400 -50"), "0,80 ");
  EXPECT_FLOAT_EQ(stick->joystickPoint->position.y, 50) << "the knob goes with the thumb";
  EXPECT_EQ(Move("-400 200"), "0,80 ");
  EXPECT_FLOAT_EQ(stick->joystickPoint->position.y, 80);
  EXPECT_EQ(After("1 up 1"), "]");
  EXPECT_EQ(stick->joystickPoint->position.y, 0);

  // The base stops at x -267, so a thumb at -100 is already 167 units to its right and pulls
  // fully.
  EXPECT_EQ(After("1 down 1 -100 -100"), "[80,0 ") << "the base does not leave its part of the screen";
  After("1 up 1");
  EXPECT_EQ(After("1 down 1 300 -100"), "");
}

TEST_F(JoystickTest, TheThumbThatHasTheStickKeepsIt) {
  MakeStick("isDynamic='1'");
  EXPECT_EQ(After("1 down 2 -600 -300"), "") << "on a button";
  EXPECT_EQ(After("0 down 2 0 0\n1 move 2 -300 -100"), "") << "it still holds that";
  EXPECT_EQ(After("1 down 1 -400 -100"), "[0,0 ");
  // The pull of (-200, -200) is cut to a length of 80, which is about 57 each way.
  EXPECT_EQ(Move("-600 -300"), "-57,-57 ") << "over the button";
  EXPECT_EQ(Move("600 -100"), "80,0 ") << "far outside its part of the screen";
  Move("-360 -100");
  stick->node->SetActive(false);
  EXPECT_EQ(After(""), "");
  stick->node->SetActive(true);
  EXPECT_EQ(After(""), "[80,0 ") << "the base is where it was";
  After("1 up 1");
  stick->node->Parent()->Child("bag")->SetActive(false);
  // The second thumb came down at (-600, -300), which the limits of the base turn into (-493,
  // -202). Now at (-300, -100), it pulls by (193, 102), and cut to 80 that is (71, 37).
  EXPECT_EQ(After(""), "[71,37 ") << "what the other thumb held is gone";
}

TEST_F(JoystickTest, AnAppointedOrLockedStickStaysWhereItIs) {
  MakeStick("isDynamic='1'")->SetAppoint(true);
  Vec3 place = stick->joystick->WorldPosition();
  After("1 down 1 -300 -20");
  EXPECT_EQ(stick->joystick->WorldPosition(), place);
  After("1 up 1");
  stick->Lock(true);
  EXPECT_EQ(After("1 down 1 -300 -20"), "");
}

TEST_F(JoystickTest, AFixedStickIsPulledFromWhereItWasTouched) {
  MakeStick("size='200 200' at='500 -200' hits='1'");
  EXPECT_EQ(After("1 down 1 520 -190"), "[");
  // A fixed stick takes the pull as it is, 30 for 30, and cuts it at 90.
  EXPECT_EQ(Move("550 -190"), "30,0 ");
  EXPECT_EQ(Move("520 100"), "0,90 ");
  stick->EndDrag();
  EXPECT_EQ(Move("530 100"), "") << "taken out of the hand";
  EXPECT_EQ(After("1 up 1"), "");
}

TEST(StickDirection, SnapsToSixteenWaysAndKeepsItsLength) {
  struct {
    float x, y, degrees;
  } cases[] = {{1, 1, 50}, {1, 0.1f, 0}, {1, 0.5f, 22.5f}, {-0.1f, -1, -90}, {-1, 0.1f, 180}, {-1, -1, -130}};
  // The diagonals are the exception to steps of 22.5 degrees: (1, 1) goes to 50 and not 45, and
  // keeps its length of 1.41.
  for (auto [x, y, degrees] : cases) {
    Vec2 way = BattleUtil::GetDirect({x, y});
    float turn = degrees * 3.14159265f / 180, length = Length({x, y});
    EXPECT_NEAR(way.x, std::cos(turn) * length, 1e-5) << x << " " << y;
    EXPECT_NEAR(way.y, std::sin(turn) * length, 1e-5) << x << " " << y;
  }
  // Compared exactly, so a direction straight up must not pick up a small x from rounding.
  EXPECT_EQ(BattleUtil::GetDirect({0, 0.7f}), (Vec2{0, 0.7f}));
}
