// The way out of a boss room that has been won.
#pragma once
#include "core/simulation/base_object.h"
#include "core/simulation/usable.h"

class ActorBase;

class NextWorldDoor : public BaseObject, public Usable {
 public:
  explicit NextWorldDoor(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }

  bool isOpen = false;   // not at once: who has just won may still be striking
  bool isEnter = false;  // a hero has gone through

  void SetData(LVector2 pos);
  void EnterNextWorld(Ptr<ActorBase> actorBase);
  void Use(ActorBase& hero) override { EnterNextWorld(&hero); }
  void UpdateLogic() override;
  void OnRemoved() override;
};
