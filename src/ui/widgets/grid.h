// Lays out its shown children in lines, in the interface and in the world.
#pragma once
#include "engine/prefab.h"

class Grid : public Component {
 public:
  bool vertical = false;  // false: a line runs down and the next stands beside it; true: a line runs to the right
  int lineCount = 1;      // items in a line
  bool center = true;     // the lines stand around the origin
  float width = 1;        // step from line to line
  float height = 1;       // step from item to item

  void ResetPosition();  // after children were shown, hidden or added
  void OnFirstFrame() override { ResetPosition(); }

  FIELDS(vertical, lineCount, center, width, height)
};
