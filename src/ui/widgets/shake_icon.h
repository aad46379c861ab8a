// Calls for attention every five seconds.
#pragma once
#include "engine/node.h"

class ShakeIcon : public Component {
 public:
  void Shake();
  void OnShown() override;
  void Update() override;

 private:
  double shakeTime = 0;
};
