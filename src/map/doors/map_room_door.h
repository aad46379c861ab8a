// A doorway, two cells wide, seen from one of the two rooms that it joins.
#pragma once
#include "core/math/lvector.h"
#include "core/services/event_system.h"
#include "core/simulation/memory.h"
#include "map/rooms/side.h"

class MapRoom;

class MapRoomDoor {
 public:
  MapRoomDoor(Side direct, LVector2 cell, Ptr<MapRoom> room1, Ptr<MapRoom> room2);
  // The level's cell of a slot: both rooms of a doorway name the same one.
  static LVector2 CellOf(const MapRoom& room, Side direct, int slot);

  Side direct;  // the side of room1 on which it lies
  Ptr<MapRoom> room1, room2;
  bool isOpen = true;
  LVector2 logicPosition;  // centre of its cell

  // For the level's own list of doors, once every room stands: each doorway is watched and shown once.
  void CreateDoor();
  void EnterRoom(Ptr<MapRoom> room);  // a player comes through it

  // For two places, one in each of its rooms. The bars of a shut cage part them.
  // One lies on the sill: between the rooms' open ground, short of the strips where one is let in, a cell deep on
  // either side.
  bool SharesSill(LVector2 a, LVector2 b) const;
  bool Joins(LVector2 a, LVector2 b) const;  // or the straight line between them leads through

  // Shuts the doorway on the side of room1 until the cage is over.
  void CreateCageLock();
  bool HasBarsOn(LVector2 cell) const;
  void OnCageOver(const EventData& cage);
  // When a player has come into a room: the one behind this door is hidden.
  void OnEnterRoom(const EventData& event);
  void LeaveRoom(Ptr<MapRoom> room);
  void Kill();

 private:
  struct Cells {
    LVector2 first, second;
  };
  Cells LockedCells() const;
  bool IsBarred() const;
  LVector2 Way(LVector2 pos) const;
  LVector2 FogPoint() const;
  void LoadAssets();
};
