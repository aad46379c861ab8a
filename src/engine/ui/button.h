// Answers when it is let go. With a second picture it shows that one while pressed, else it shrinks a little.
#pragma once
#include "engine/graphics/atlas.h"
#include "engine/prefab.h"
#include "engine/ui/pointer.h"

class Image;

class Button : public PointerHandler {
 public:
  Operation click, down, up;
  const Sprite* pressed = nullptr;
  const Sprite* disabled = nullptr;

  bool interactable = true;
  bool isQuiet = false;  // its taps are kept from `afterTap`, and others may follow at once
  float pause = 0;       // seconds after a tap in which it takes no other: a double tap pays once

  void OnCreated() override;
  void OnHidden() override;
  void Update() override;
  void OnPointerDown(const Touch& touch) override;
  void OnPointerUp(const Touch& touch) override;
  void OnPointerClick(const Touch& touch) override;

  // Takes no tap for so long: whoever still taps at what was here before has to see first what is here now.
  void Rest(float seconds = 0.5f);

  // Called after the operations of the prefab.
  std::function<void()> onClick, onDown, onUp;

  FIELDS(click, down, up, pressed, disabled, interactable, isQuiet, pause)

 protected:
  Image* picture = nullptr;
  bool isPressed = false;

 private:
  void ShowState();
  double pausedUntil = 0;
  const Sprite* normal = nullptr;
  const Sprite* shown = nullptr;
};
