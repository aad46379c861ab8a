/*
 * Keeps a switch and its two marks in step and tells listeners of changes. Taps go through SetOn,
 * which switches off the group's other toggles before it reports its own change.
 */
#include "engine/ui/toggle.h"

COMPONENT(ToggleGroup);
COMPONENT(Toggle, "toggle");

void Toggle::OnCreated() {
  node->takesHits = true;
  ShowState();
}

// The children "on" and "off" stand for the states.
void Toggle::ShowState() {
  if (Node* mark = node->Child("on")) mark->SetActive(on);
  if (Node* mark = node->Child("off")) mark->SetActive(!on);
}

void Toggle::SetOnSilently(bool isOn) {
  on = isOn;
  ShowState();
}

void Toggle::SetOn(bool isOn) {
  if (on == isOn) return;
  SetOnSilently(isOn);
  // Only switching on looks for a group, so the calls below cannot switch anything back.
  if (auto* group = on ? node->GetInParents<ToggleGroup>() : nullptr)
    for (Toggle* other : group->node->GetAll<Toggle>())
      if (other != this && other->on) other->SetOn(false);
  change();
  if (onChange) onChange(on);
}

void Toggle::OnPointerClick(const Touch& tap) {
  if (!interactable || (on && node->GetInParents<ToggleGroup>())) return;
  SetOn(!on);
  Answered(tap);
}
