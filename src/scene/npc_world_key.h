// The stone at home that takes the corks of the worlds.
#pragma once
#include "core/simulation/base_object.h"

class Npc_WorldKey : public BaseObject {
 public:
  using BaseObject::BaseObject;
  void OpenWorld() {}
};
