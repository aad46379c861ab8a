// Goes where one clicks, until the heroes do.
#pragma once
#include "core/base_object.h"

class Walker : public BaseObject {
 public:
  using BaseObject::BaseObject;
  void SetData(LVector2 pos);
  void GoTo(LVector2 pos);
  void UpdateLogic() override;

 private:
  List<LVector2> way;
};
