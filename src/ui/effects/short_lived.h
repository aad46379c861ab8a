#pragma once
#include "engine/prefab.h"

// Ends its node after a while, unless it is taken off it before.
class DelayDestroy : public Component {
 public:
  float delayTime = 0;  // seconds
  void OnCreated() override;
  FIELDS(delayTime)
};
