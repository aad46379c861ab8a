// Work that other threads hand to the main thread, where all game state lives.
#pragma once
#include <functional>

#include "engine/node.h"

class MainThreadDispatcher : public Component {
 public:
  static void EnqueueAction(std::function<void()> action);  // from any thread

  void Update() override;  // runs all that is queued, also what is queued meanwhile
};
