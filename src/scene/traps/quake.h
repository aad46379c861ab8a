// An earthquake: dust warns of it, then the room shakes and rocks may fall. The event World7Shake
// carries that room.
#pragma once
#include "core/simulation/base_object.h"

class World7Shake : public BaseObject {
 public:
  using BaseObject::BaseObject;
  void StartShake(Ptr<MapRoom> room, LVector2 originPos);
  void OnRemoved() override;

 private:
  void Shake();
  void CreateFallStone();
  List<LVector2> FreeCells() const;

  Handle<Node> screenFx;
};
