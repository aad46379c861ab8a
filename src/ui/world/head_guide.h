// An arrow at the edge of the screen that points from the hero to something outside it.
#pragma once
#include "engine/prefab.h"

class HeadGuide : public Component {
 public:
  Handle<Node> guide, arrow;  // the marker, and the part of it that turns
  Maybe<Node> target;

  void OnFirstFrame() override { guide->SetActive(false); }
  void LateUpdate() override;
  void PointAt(Vec2 place, Vec2 hero);  // both on the screen

  FIELDS(guide, arrow, target)
};

// Marks the node that shows a treasure over a head.
class HeadTreasureIcon : public Component {};
