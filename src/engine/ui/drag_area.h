// Tells where a finger goes that went down on it, from its first touch on.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/pointer.h"

// Passes each drag event first to the prefab's operation, then to the callback set in code. It
// declines presses, so the search for a press handler goes on to its parents.
class DragArea : public PointerHandler {
 public:
  Operation begin, drag, end;
  std::function<void(const Touch&)> onBegin, onDrag, onEnd;

  void OnCreated() override { node->takesHits = true; }
  bool TakesPresses() const override { return false; }
  bool TakesDrags() const override { return true; }
  // No distance is below 0, so the first move already begins the drag.
  float DragThreshold() const override { return 0; }
  void OnDragBegin(const Touch& touch) override { Tell(begin, onBegin, touch); }
  void OnDrag(const Touch& touch) override { Tell(drag, onDrag, touch); }
  void OnDragEnd(const Touch& touch) override { Tell(end, onEnd, touch); }

  FIELDS(begin, drag, end)

 private:
  static void Tell(const Operation& operation, const std::function<void(const Touch&)>& call, const Touch& touch) {
    operation();
    if (call) call(touch);
  }
};
