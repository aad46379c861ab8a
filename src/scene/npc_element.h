// A character at home who gives an element.
#pragma once
#include "core/simulation/base_object.h"

class Npc_Element : public BaseObject {
 public:
  using BaseObject::BaseObject;
  uint32_t itemId = 0;  // the element's item
};
