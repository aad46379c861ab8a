// A button that gives way under the finger.
#pragma once
#include "engine/ui/button.h"

class ButtonEx : public Button {
 public:
  Vec3 localScale;

  void OnCreated() override;
  void OnHidden() override;
  void OnPointerDown(const Touch& touch) override;
  void OnPointerUp(const Touch& touch) override;
};
