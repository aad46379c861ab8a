// A stick for the thumb. A dynamic one comes to where the thumb lands in a large part of the screen; a fixed one stays
// where it is and can be pulled.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/pointer.h"

// Those who want to be told. Each one takes himself out before he goes away.
template <class Value>
class Subscribers {
 public:
  using Call = std::function<void(Value)>;
  void Add(const void* who, Call call) { calls.emplace_back(who, std::move(call)); }
  void Remove(const void* who) {
    std::erase_if(calls, [who](auto& entry) { return entry.first == who; });
  }
  void Tell(Value value) const {
    for (auto& [who, call] : std::vector(calls)) call(value);
  }

 private:
  std::vector<std::pair<const void*, Call>> calls;
};

class Joystick : public PointerHandler {
 public:
  Subscribers<Vec2> TouchEvent;       // where it points, while it is held; 80 is all the way
  Subscribers<bool> TouchStateEvent;  // touched or let go

  bool isDynamic = false;
  float restAlpha = 1;         // opacity of the base while nobody holds it
  Handle<Node> joystick;       // the base; a dynamic one rests at its parent's place
  Handle<Node> joystickPoint;  // the knob on it
  Maybe<Node> pressDown;       // shown while held
  Maybe<Node> pressArea;       // takes presses for a fixed stick in the free corner below the clearing area
  bool lockJoystick = false;
  Rect moveRect;      // where a dynamic base may be put
  Rect joystickRect;  // the part of the screen that belongs to the stick
  bool touchPresent = false;
  bool isAppoint = false;  // a dynamic base stays at its appointed place
  Vec3 tempPos;            // where the thumb of the last hold went down

  void Lock(bool bol);
  void SetAppoint(bool bol);
  void Rest(float seconds);  // what stood in its place is still meant: a tap is lost, a thumb that stays has it then
  void BeginDrag();
  void Drag();
  void EndDrag();
  bool InRange() const;
  Vec2 TouchPos() const;
  Vec2 DeltaPos() const;

  void OnShown() override;
  void OnHidden() override;  // the hero doesn't run on under a stick that is gone
  void Update() override;
  void OnPointerDown(const Touch& touch) override;
  void OnPointerUp(const Touch& touch) override;
  bool TakesDrags() const override { return true; }
  float DragThreshold() const override { return 10; }  // a tap slips less in a fight, and aiming begins soon
  void OnDrag(const Touch& touch) override;

  FIELDS(isDynamic, restAlpha, joystick, joystickPoint, pressDown, pressArea)

 private:
  const Touch* FirstTouch() const;
  void MeasureScreen();
  void StretchPressArea();
  void FollowTouch();
  void Take();
  void Hold();
  void Pull();

  int thumb = 0;  // the touch that has the stick, or had it last
  bool isThumbWaiting = false;
  double restsUntil = 0;  // engine time
  Vec2 pulledFrom;        // of a fixed stick: the finger's place that leaves the knob in the middle
  Vec2 pulled;            // from there, also while the stick rests
};
