// On or off. Toggles below one ToggleGroup are tabs: one of them is on, and tapping it again does nothing.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/pointer.h"

class ToggleGroup : public Component {};

class Toggle : public PointerHandler {
 public:
  Operation change;
  std::function<void(bool isOn)> onChange;
  bool interactable = true;

  bool IsOn() const { return on; }
  // A change by code is told like a tap; setting what it already is, is not.
  void SetOn(bool isOn);
  void SetOnSilently(bool isOn);

  void OnCreated() override;
  void OnPointerClick(const Touch& touch) override;

  FIELDS(change, on, interactable)

 private:
  void ShowState();
  bool on = false;
};
