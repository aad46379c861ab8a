// Brings touches to the widgets under them.
#pragma once
#include "engine/input.h"
#include "engine/node.h"

// A component that answers to fingers on its node or on anything below it that takes hits.
class PointerHandler : public Component {
 public:
  virtual bool TakesPresses() const { return true; }
  virtual bool TakesDrags() const { return false; }
  virtual bool TakesWheel() const { return false; }

  virtual void OnPointerDown(const Touch&) {}
  virtual void OnPointerUp(const Touch&) {}
  virtual void OnPointerClick(const Touch&) {}  // let go over the same node, and no drag came between

  // What can be dragged stops under a finger. True if that was all he wanted: then nothing on it is pressed.
  virtual bool StopsUnder(const Touch&) { return false; }
  // A drag begins once the finger has moved further than it slips in a tap; a press on another node then ends without
  // a click.
  virtual float DragThreshold() const { return slip; }
  static constexpr float slip = 18;  // 1.3 mm on a phone
  virtual void OnDragBegin(const Touch&) {}
  virtual void OnDrag(const Touch&) {}
  virtual void OnDragEnd(const Touch&) {}

  virtual void OnWheel(float) {}  // notches, up is positive

  // Told of every button and toggle that has just done what a tap asked of it.
  static inline void (*afterTap)(Node& widget) = nullptr;

  // Told of every window that opens: what is new in it wasn't meant by the second half of a double tap, not even when
  // the same button asks the next question.
  static void Opened(Node* window);

 protected:
  // It has done something. What that has brought there takes no press until he can have seen it.
  void Answered(const Touch& tap);
};

// The frontmost interface node that takes hits at this place; none over the world.
Node* HitTest(Vec2 position);

// The interface trees, back to front: by their z, then in the order of the whole tree.
std::vector<Node*> InterfaceRoots();

// Whether the finger went down on something that answers to it, and is still there.
bool HoldsWidget(const Touch& touch);

// Once a picture, before everything else.
void DispatchTouches();
