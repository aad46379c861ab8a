// Notices who comes through a doorway: its strip lies in the room's second row, its area is the room without its rim.
#pragma once
#include "core/simulation/base_object.h"

class ActorPlayer;
class MapRoomDoor;

class DoorSide : public BaseObject {
 public:
  using BaseObject::BaseObject;
  Ptr<MapRoomDoor> mapRoomDoor;
  bool isCreate = false;  // the area, whose first visitor finds what the room holds

  void SetData(Ptr<MapRoomDoor> door, Ptr<MapRoom> room, bool isCreate);
  using BaseObject::ColliderEnter;
  void ColliderEnter(Ptr<Collider2DBase> other) override;

 private:
  void LetIn(ActorPlayer& hero);
};
