// Something that knows how much room it wants: size fitters and vertical groups ask it.
#pragma once
#include "engine/geometry.h"

class LayoutElement {
 public:
  virtual ~LayoutElement() = default;
  virtual Vec2 PreferredSize() = 0;
};
