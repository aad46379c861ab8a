/*
 * Moves a content node inside a clipping window and reports where it stands. Drags change the
 * content's position directly, while the wheel only adds speed; LateUpdate then measures the speed
 * of a held content, or lets a free one glide and spring back. After that it tells onMove if the
 * position differs from lastPosition, and places the bar. The drag's resistance and the spring
 * both work from Excess, the normalized position and the bar from Hidden.
 */
#include "engine/ui/scroll_rect.h"

#include "engine/time.h"

COMPONENT(ScrollRect, "scroll");

namespace {
constexpr float shareOfSpeedLeftAfterASecond = 0.1f, springBackRate = 12, speedOfNotch = 360;

// The content's edges in the viewport's coordinates.
Rect ContentRect(const Node& content) {
  Rect rect = content.LocalRect();
  return {rect.x + content.position.x, rect.y + content.position.y, rect.width, rect.height};
}

// How far a span must move so that it covers another one, or starts where that starts when it is shorter.
float Gap(float low, float high, float wantedLow, float wantedHigh, bool startsLow) {
  if (high - low <= wantedHigh - wantedLow) return startsLow ? low - wantedLow : high - wantedHigh;
  if (low > wantedLow) return low - wantedLow;
  if (high < wantedHigh) return high - wantedHigh;
  return 0;
}
}  // namespace

void ScrollRect::OnCreated() {
  node->takesHits = true;
  node->clips = true;
  lastPosition = content->position;
}

Vec2 ScrollRect::Excess() const {
  Rect inner = ContentRect(*content), outer = node->LocalRect();
  return {horizontal ? Gap(inner.x, inner.x + inner.width, outer.x, outer.x + outer.width, true) : 0,
          vertical ? Gap(inner.y, inner.y + inner.height, outer.y, outer.y + outer.height, false) : 0};
}

Vec2 ScrollRect::Hidden() const {
  Vec2 more = content->Size() - node->Size();
  return {std::max(more.x, 0.f), std::max(more.y, 0.f)};
}

// Not clamped: beyond an end it leaves 0..1. With 300 units of content in a viewport of 100, 200
// are hidden; a lower edge 200 below the viewport's gives 1, the top.
Vec2 ScrollRect::NormalizedPosition() const {
  Rect inner = ContentRect(*content), outer = node->LocalRect();
  Vec2 hidden = Hidden();
  return {hidden.x > 0 ? (outer.x - inner.x) / hidden.x : 0, hidden.y > 0 ? (outer.y - inner.y) / hidden.y : 1};
}

// A content that fits is put against the top, whatever is asked for. lastPosition stays as it was,
// so the next LateUpdate still tells onMove.
void ScrollRect::SetVerticalPosition(float normalized) {
  Rect inner = ContentRect(*content), outer = node->LocalRect();
  float bottom = Hidden().y > 0 ? outer.y - normalized * Hidden().y : outer.y + outer.height - inner.height;
  content->position.y += bottom - inner.y;
  velocity.y = 0;
}

// Who taps a gliding list wants it to stop, not what passes under his finger. The mouse may press at once: the wheel
// lets lists glide, too.
bool ScrollRect::StopsUnder(const Touch&) {
  constexpr float seemsStill = 60;  // it goes no further than a slip before a human has reacted
  bool isGliding = Length(velocity) > seemsStill;
  StopMovement();
  return isGliding && Input::UsesFingers();
}

void ScrollRect::OnDragBegin(const Touch&) {
  isHeld = true;
  velocity = {};
}

void ScrollRect::OnDrag(const Touch& touch) {
  Vec2 step = node->WorldPlace().Inverse().ApplyVector(touch.delta);
  Vec2 excess = Excess();
  // Beyond its end the content follows ever more slowly.
  auto pull = [](float way, float beyond, float room) {
    // Pulling outwards starts at half speed and stops at half the viewport's size: 100 beyond in a
    // viewport of 400 leaves 0.5 - 0.25, so a drag of 20 moves it 5. The way back is not slowed.
    return way * beyond > 0 ? way * std::max(0.f, 0.5f - std::abs(beyond) / room) : way;
  };
  if (horizontal) content->position.x += pull(step.x, excess.x, node->Size().x);
  if (vertical) content->position.y += pull(step.y, excess.y, node->Size().y);
}

void ScrollRect::OnDragEnd(const Touch&) { isHeld = false; }

// Adds up over quick notches. With the slowdown in Glide, one notch carries the content about 155
// units.
void ScrollRect::OnWheel(float notches) { velocity.y -= notches * speedOfNotch; }

void ScrollRect::Glide(float seconds) {
  Vec2 excess = Excess();
  auto move = [&](float& position, float& speed, float beyond) {
    if (beyond != 0) {
      speed = 0;
      // At 60 pictures a second a fifth of the excess goes each time; the limit of 1 keeps a long
      // picture from overshooting. Under half a unit the rest goes at once, or the spring would
      // never quite end.
      float back = beyond * std::min(1.f, seconds * springBackRate);
      position -= std::abs(beyond) < 0.5f ? beyond : back;
      return;
    }
    // The power makes the slowdown the same at any frame rate.
    speed *= std::pow(shareOfSpeedLeftAfterASecond, seconds);
    if (std::abs(speed) < 4) speed = 0;
    position += speed * seconds;
  };
  if (horizontal) move(content->position.x, velocity.x, excess.x);
  if (vertical) move(content->position.y, velocity.y, excess.y);
}

void ScrollRect::LateUpdate() {
  if (!content) return;
  float seconds = std::max(Time::unscaledDelta, 0.001f);
  if (isHeld) {
    Vec2 moved = (content->position - lastPosition).XY() * (1 / seconds);
    // A running mean, so that one jerky picture does not decide the glide. A finger resting for a
    // tenth of a second before it lifts brings 600 down to about 200.
    velocity = velocity + (moved - velocity) * std::min(1.f, seconds * 10);
  } else {
    Glide(seconds);
  }
  if (content->position != lastPosition && onMove) onMove(NormalizedPosition());
  // Taken after onMove, so a move made by the callback itself is not told again.
  lastPosition = content->position;
  ShowBar();
}

void ScrollRect::ShowBar() {
  if (!bar) return;
  Vec2 hidden = Hidden();
  bar->SetActive(hidden.y > 1);
  if (track) track->SetActive(hidden.y > 1);
  if (hidden.y <= 1) return;
  Rect rect = node->LocalRect();
  // The knob is to the viewport as the viewport is to the content: 400 high with 400 more hidden
  // gives 200. Its lower limit keeps it visible on long lists.
  float length = std::max(30.f, rect.height * rect.height / (rect.height + hidden.y));
  bar->SetSize({bar->Size().x, length});
  float place = std::clamp(NormalizedPosition().y, 0.f, 1.f);
  Vec2 bottom = node->WorldPlace().Apply({0, rect.y + place * (rect.height - length) + length * bar->pivot.y});
  bar->SetWorldPosition({bar->WorldPosition().x, bottom.y, 0});
}
