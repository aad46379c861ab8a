// A gate in the upper wall of a level's last room. The first one opens when every room has been found, all others when
// no monster is left.
#pragma once
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/simulation/base_object.h"
#include "core/simulation/lifetimes.h"
#include "map/level/level_state.h"

class ActorData;

class NextLevelDoor : public BaseObject {
 public:
  explicit NextLevelDoor(Ptr<MapRoom> room) : BaseObject(room) { mapRoom = room; }

  static inline auto& mainDoor = PerMap<Ptr<NextLevelDoor>>();
  static inline auto& doorList = PerMap<List<Ptr<NextLevelDoor>>>();

  DoorType doorType = DoorType::KillAllMonster;
  LevelType levelType = LevelType::None;  // where it leads

  static bool HasTaken(const ActorData& hero);  // he waits behind it for his friends, or for the next level

  void SetData(LevelType levelType, LVector2 pos);  // centre of the left one of its two cells
  void UpdateStatus(bool open);
  void UpdateLogic() override;
  void OnEnterInRoom(const EventData& room);
  void OnKillRoomMonster(const EventData&);
  using BaseObject::ColliderEnter;
  void ColliderEnter(Ptr<Collider2DBase> other) override;
  void OnRemoved() override;

 private:
  void LoadView();
  static bool IsAllFound();
  static bool IsAllBeaten();

  Handle<Node> gate;  // hidden while it is open
  bool isOpen = false, isLoadTip = false;
  LVector2 grid;
};
