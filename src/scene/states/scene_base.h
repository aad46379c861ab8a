// A thing of the second scene-object system.
#pragma once
#include "core/simulation/base_object.h"

class SceneBase : public BaseObject {
 public:
  using BaseObject::BaseObject;
  bool canAttack = false;  // can be struck
};
