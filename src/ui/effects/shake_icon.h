// Calls for attention every five seconds.
#pragma once
#include "engine/prefab.h"

class ShakeIcon : public Component {
 public:
  void Shake();
  void OnShown() override;
  void Update() override;

  OPERATIONS(Shake)

 private:
  double shakeTime = 0;
};
