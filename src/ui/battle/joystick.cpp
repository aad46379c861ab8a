/*
 * Turns a thumb on the screen into a direction and tells it to the subscribers. With isDynamic
 * set, Update looks for the thumb itself and runs FollowTouch, and the pointer calls return at
 * once; without it, the pointer calls begin, pull and end the hold, and Update starts one that had
 * to wait. Both ways share thumb and touchPresent and end in EndDrag, which tells that the stick
 * is let go.
 */
#include "ui/battle/joystick.h"

#include "actors/hero/skill_manager.h"
#include "core/services/windows.h"
#include "engine/screen.h"
#include "engine/time.h"

COMPONENT(Joystick);

namespace {
constexpr float dynamicLength = 80, fixedLength = 90;

// A part of the screen, in shares of it from its lower left corner.
Rect PartOfScreen(float x, float y, float width, float height) {
  // Places count from the middle of the screen. On 1000 by 800, a part from 0.6, 0.45 with shares
  // 0.4, 0.55 begins at 100, -40 and measures 400 by 440.
  Vec2 size = Screen::Size();
  return {(x - 0.5f) * size.x, (y - 0.5f) * size.y, width * size.x, height * size.y};
}

Vec2 Along(Vec2 direction, float length) {
  float own = Length(direction);
  // A way of almost no length has no direction and gives zero, which also avoids dividing by zero.
  return own > 1e-5f ? direction * (length / own) : Vec2{};
}
}  // namespace

void Joystick::MeasureScreen() {
  joystickRect = isDynamic ? PartOfScreen(0, 0, 0.6f, 0.8f) : PartOfScreen(0.6f, 0.45f, 0.4f, 0.55f);
  moveRect = PartOfScreen(0.13f, 0.23f, 0.17f, 0.27f);
  if (isAppoint) {
    Rect place = PartOfScreen(0.17f, 0.3f, 0, 0);
    joystick->SetWorldPosition({place.x, place.y, 0});
  }
  if (pressArea) StretchPressArea();
}

void Joystick::StretchPressArea() {
  // Its top edge, 0.45, is the bottom edge of a fixed stick's joystickRect in MeasureScreen, so
  // the two must change together or they would overlap or leave a gap.
  Rect corner = PartOfScreen(0.6f, 0, 0.4f, 0.45f);
  Affine toNode = node->WorldPlace().Inverse();
  Vec2 low = toNode.Apply({corner.x, corner.y});
  Vec2 high = toNode.Apply({corner.x + corner.width, corner.y + corner.height});
  pressArea->position = {(low.x + high.x) / 2, (low.y + high.y) / 2, 0};
  pressArea->SetSize(high - low);
}

void Joystick::OnShown() {
  MeasureScreen();
  if (pressDown) pressDown->SetActive(false);
}

void Joystick::OnHidden() {
  isThumbWaiting = false;
  if (touchPresent) EndDrag();
}

void Joystick::Lock(bool bol) {
  lockJoystick = bol;
  joystick->SetActive(!bol);
}

void Joystick::SetAppoint(bool bol) {
  isAppoint = bol;
  MeasureScreen();
}

// The thumb that has the stick keeps it, wherever it goes and whatever appears under it.
const Touch* Joystick::FirstTouch() const {
  auto mayTake = [this](const Touch& touch) {
    // Just a touch that comes without a hold under way must pass these tests; the known thumb is
    // matched by number and skips them.
    return !touchPresent && joystickRect.Contains(touch.position) && !HitTest(touch.position);
  };
  for (const Touch& touch : Input::Touches())
    if (touch.phase != TouchPhase::Ended && !HoldsWidget(touch) && (touch.number == thumb || mayTake(touch)))
      return &touch;
  return nullptr;
}

void Joystick::Rest(float seconds) { restsUntil = Time::now + seconds; }

bool Joystick::InRange() const { return FirstTouch() && !Windows::IsAnyOpen(); }

Vec2 Joystick::TouchPos() const {
  const Touch* touch = FirstTouch();
  return touch ? touch->position : Vec2{};
}

Vec2 Joystick::DeltaPos() const {
  const Touch* touch = FirstTouch();
  return touch ? touch->delta : Vec2{};
}

void Joystick::Update() {
  constexpr float fading = 0.15f;  // of the way, each picture
  // From 0.4 towards 1 it goes to 0.49, then to about 0.57, in ever smaller steps.
  joystick->alpha += ((touchPresent ? 1 : restAlpha) - joystick->alpha) * fading;
  MeasureScreen();
  if (isDynamic) return FollowTouch();
  if (isThumbWaiting && Time::now >= restsUntil) {
    BeginDrag();
    if (pulled != Vec2{}) Pull();
  }
  for (const Touch& touch : Input::Touches())
    if (touch.phase == TouchPhase::Began && joystickRect.Contains(touch.position) && !HitTest(touch.position))
      return SkillManager::ClearElement();
}

void Joystick::FollowTouch() {
  if (lockJoystick) return;
  bool inRange = InRange();
  if (inRange && !touchPresent) Take();
  if (!inRange && touchPresent) EndDrag();
  if (touchPresent) Hold();
  // A stray click must not leave the stick in the way of one who walks with the keys.
  else if (!isAppoint && !Input::UsesFingers()) joystick->position = {};
}

// A thumb that pulled all the while, behind a cover or a window, finds the base where it left it.
void Joystick::Take() {
  const Touch& touch = *FirstTouch();
  thumb = touch.number;
  tempPos = {touch.start.x, touch.start.y, 0};
  touchPresent = true;
  joystick->SetActive(true);
  if (pressDown) pressDown->SetActive(true);
  if (!isAppoint)
    joystick->SetWorldPosition({std::clamp(tempPos.x, moveRect.x, moveRect.x + moveRect.width),
                                std::clamp(tempPos.y, moveRect.y, moveRect.y + moveRect.height), 0});
  TouchStateEvent.Tell(true);
}

// The hero runs at full speed when the thumb has gone half of the knob's way.
void Joystick::Hold() {
  Vec2 way = TouchPos() - joystick->WorldPosition().XY();
  Vec2 knob = Along(way, std::min(Length(way), dynamicLength));
  joystickPoint->position = {knob.x, knob.y, 0};
  // A thumb 30 away shows the knob at 30 and tells 60; from 40 on it tells the full 80, and the
  // knob stops at 80.
  TouchEvent.Tell(Along(way, std::min(2 * Length(way), dynamicLength)));
}

void Joystick::BeginDrag() {
  isThumbWaiting = false;
  touchPresent = true;
  if (pressDown) pressDown->SetActive(true);
  TouchStateEvent.Tell(true);
}

void Joystick::Drag() {
  Vec2 knob = joystickPoint->position.XY();
  // While the thumb waits for a rest to end, touchPresent is false and the knob stays in the
  // middle, though pulled is kept for later.
  knob = touchPresent ? Along(knob, std::min(Length(knob), fixedLength)) : Vec2{};
  joystickPoint->position = {knob.x, knob.y, 0};
  if (touchPresent) TouchEvent.Tell(knob);
}

void Joystick::EndDrag() {
  touchPresent = false;
  if (pressDown) pressDown->SetActive(false);
  joystickPoint->position = {};
  // No zero direction is told, so a subscriber has to stop on the false of TouchStateEvent.
  TouchStateEvent.Tell(false);
}

void Joystick::OnPointerDown(const Touch& touch) {
  if (isDynamic || touchPresent) return;
  thumb = touch.number;
  pulledFrom = touch.position;
  pulled = {};
  if (Time::now < restsUntil) isThumbWaiting = true;
  else BeginDrag();
}

void Joystick::OnDrag(const Touch& touch) {
  if (isDynamic || touch.number != thumb) return;
  pulled = touch.position - pulledFrom;
  Pull();
}

void Joystick::Pull() {
  joystickPoint->position = {pulled.x, pulled.y, 0};
  Drag();
}

void Joystick::OnPointerUp(const Touch& touch) {
  if (isDynamic || touch.number != thumb) return;
  // A tap that ends during the rest must not begin a hold afterwards.
  isThumbWaiting = false;
  if (touchPresent) EndDrag();
}
