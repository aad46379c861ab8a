// The one list of what the tiles of a room can be: the ground, and the things that stand or lie on it.
#pragma once
#include <vector>

#include "scene/scene_item_base.h"

// How it lies in the way of those who walk. Whether one can stand on it at all says its tile: path="0".
enum class InTheWay {
  Harmless,
  Counter,       // he steps in front of it to use it
  BadGround,     // it hurts whoever crosses it
  Abyss,         // whoever steps in is gone
  Floe,          // it carries over an abyss, and isn't always there
  Frail,         // the same, until it is gone for good
  Platform,      // it carries along the way in ParamValue3
  Trap,          // nobody may arrive on it
  ReachingTrap,  // nor in the cells around it
  MovingTrap,    // nor on the way in ParamValue1
  Ray,           // nor in its line to the side in ParamValue2
};

// What a row of SceneItemParameter holds: words of data/baking/cell_forms.h, "-" for a value that isn't read.
struct RowForm {
  const char* values;
  uint32_t from = 0;  // the last digit of its ids: where a thing comes in kinds, each from its own on
};

struct RoomThing {
  MapEditorItemType code;
  const char* name;  // in sets of tiles: code="SceneItemStone"
  InTheWay inTheWay;
  Ptr<SceneItemBase> (*make)(Ptr<MapRoom>);  // none for what the room lays itself
  std::vector<RowForm> rows;
};

// None when the list lacks it.
const RoomThing* RoomThingNamed(const std::string& name);
const RoomThing* RoomThingOf(MapEditorItemType code);
