// Rows under each other, and nodes that take the size of what they hold. Both are done when they are called for, and
// once when they appear.
#pragma once
#include "engine/prefab.h"
#include "engine/ui/text.h"

class VerticalGroup : public Component, public LayoutElement {
 public:
  float top = 0, bottom = 0, left = 0, right = 0;  // insets
  float spacing = 0;
  TextAlign align = TextAlign::Center;

  // Places the shown children from the top down.
  void Arrange();
  Vec2 PreferredSize() override;
  void OnCreated() override { Arrange(); }
  void OnShown() override { Arrange(); }

  FIELDS(top, bottom, left, right, spacing, align)
};

// Gives its node the size that its text, picture or group wants, at least `least`.
class SizeFitter : public Component {
 public:
  bool horizontal = false, vertical = true;
  Vec2 least;

  void SetLayoutVertical();
  void SetLayoutHorizontal();
  void Fit();
  void OnShown() override { Fit(); }

  FIELDS(horizontal, vertical, least)
};
