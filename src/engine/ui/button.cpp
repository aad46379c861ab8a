/*
 * Turns touch events into the button's operations and callbacks and derives its picture from
 * interactable and isPressed. Each handler that changes isPressed goes through ShowState at once,
 * and Update repeats it so that fields set from outside show too.
 */
#include "engine/ui/button.h"

#include "engine/time.h"
#include "engine/ui/image.h"

COMPONENT(Button, "button");

void Button::OnCreated() {
  node->takesHits = true;
  picture = node->Get<Image>();
  if (picture) normal = shown = picture->sprite;
}

// The picture may be changed from outside: only the states' own pictures are ever taken back.
void Button::ShowState() {
  if (!picture) return;
  if (picture->sprite != shown) normal = picture->sprite;
  const Sprite* wanted = !interactable && disabled ? disabled : isPressed && pressed ? pressed : normal;
  picture->sprite = shown = wanted;
  picture->grey = !interactable && !disabled;
}

void Button::Update() { ShowState(); }

void Button::OnHidden() {
  isPressed = false;
  ShowState();
}

void Button::OnPointerDown(const Touch&) {
  if (!interactable) return;
  isPressed = true;
  ShowState();
  down();
  if (onDown) onDown();
}

void Button::OnPointerUp(const Touch&) {
  // Without an accepted down, or after the button was hidden, the flag is already false and nobody
  // is told.
  if (!std::exchange(isPressed, false)) return;
  ShowState();
  up();
  if (onUp) onUp();
}

void Button::Rest(float seconds) { pausedUntil = Time::now + seconds; }

void Button::OnPointerClick(const Touch& tap) {
  if (!interactable || Time::now < pausedUntil) return;
  // Starts before the callbacks, so a Rest called by one of them replaces this pause.
  Rest(pause);
  click();
  if (onClick) onClick();
  if (!isQuiet) Answered(tap);
}
