// A window onto content larger than itself: pulled by a finger or the wheel, it glides on and springs back at its ends.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/pointer.h"

class ScrollRect : public PointerHandler {
 public:
  Handle<Node> content;
  Maybe<Node> bar, track;  // a knob on the right edge that shows the place, and its groove; hidden when everything fits
  bool horizontal = false, vertical = true;
  std::function<void(Vec2 normalized)> onMove;

  Node* Viewport() const { return node; }
  Vec2 velocity;  // of the content, units a second
  void StopMovement() { velocity = {}; }

  // 1 = the top and the right end, 0 = the bottom and the left end.
  Vec2 NormalizedPosition() const;
  void SetVerticalPosition(float normalized);

  void OnCreated() override;
  void LateUpdate() override;
  bool TakesPresses() const override { return false; }
  bool TakesDrags() const override { return horizontal || vertical; }
  bool TakesWheel() const override { return vertical && Hidden().y > 0; }
  bool StopsUnder(const Touch& touch) override;
  void OnDragBegin(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnDragEnd(const Touch& touch) override;
  void OnWheel(float notches) override;

  FIELDS(content, bar, track, horizontal, vertical)

 private:
  Vec2 Excess() const;  // how far the content stands away from where it may rest
  Vec2 Hidden() const;  // how much larger than the viewport the content is
  void Glide(float seconds);
  void ShowBar();

  bool isHeld = false;
  Vec3 lastPosition;
};
