// What a monster leaves for the players who are dead at that moment. A ghost who gathers enough of them lives again.
#pragma once
#include "core/simulation/base_object.h"

class ActorPlayer;

class GhostSoul : public BaseObject {
 public:
  explicit GhostSoul(Ptr<MapRoom> mapRoom_) : BaseObject(mapRoom_) { mapRoom = mapRoom_; }

  List<uint64_t> users;  // the players who see it and may take it

  // Whether the battle goes on without him.
  static bool HasStandingFriend(const ActorPlayer& hero);
  // How a ghost returns, empty where he doesn't; and what giving up means for a fallen hero who isn't one yet.
  static std::string WayBack(const ActorPlayer& hero);
  static void ShowWayBack(const ActorPlayer& ghost);  // to his player

  void SetData(LVector2 pos);
  void UpdateRenderPosition(float interpolation) override;
  void ColliderEnter(Ptr<Collider2DBase> other) override;
};
