// Rules of a battle that belong to no single actor.
#pragma once
#include "core/containers.h"
#include "core/memory.h"
#include "engine/geometry.h"

class ActorBase; class ActorPlayer; class MapRoom;
struct BattleUtil {
  static void CheckGameResult() {}
  static void ChangeGhostToActor(Ptr<ActorPlayer>) {}
  static void AddGoldCoin(Ptr<ActorBase>, uint32_t) {}
  static void EnterRoom(Ptr<ActorBase>, Ptr<MapRoom>) {}
  // The worlds of a new run, one for each level but the last: world 1, then others by chance.
  static List<uint32_t> GetRandWorlds();

  // What the move stick points at, turned to one of the directions in which heroes run. Only for the hand that steers.
  static Vec2 GetDirect(Vec2 direct);
};
