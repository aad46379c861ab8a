// A skill while it runs.
#pragma once
#include "core/simulation/base_object.h"

class SkillBase : public BaseObject {
 public:
  using BaseObject::BaseObject;
  virtual void CastOver() {}
  virtual void UpdateDirect(LVector2) {}
};
