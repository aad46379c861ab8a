/*
 * Shrinks the button to 95 percent while it is pressed; hiding it also restores the scale kept at
 * creation, in case that happens in the middle of a press.
 */
#include "ui/widgets/button_ex.h"

COMPONENT(ButtonEx);

void ButtonEx::OnCreated() {
  Button::OnCreated();
  localScale = node->scale;
}

void ButtonEx::OnHidden() {
  Button::OnHidden();
  node->scale = localScale;
}

void ButtonEx::OnPointerDown(const Touch& touch) {
  Button::OnPointerDown(touch);
  if (interactable) node->scale = localScale * 0.95f;
}

void ButtonEx::OnPointerUp(const Touch& touch) {
  Button::OnPointerUp(touch);
  node->scale = localScale;
}
