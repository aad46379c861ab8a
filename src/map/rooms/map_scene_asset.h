// A room as it was drawn: its tiles, layer by layer, and its marked cells. Cells count from the room's lower left one.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "map/rooms/map_resource_item.h"
#include "map/rooms/room_light.h"
#include "map/rooms/side.h"

// Sprite tiles lie on the lower four, where the edges of walls may take their place; objects stand from Floor5 up.
enum class MapEditorSortLayer { Floor1, Floor2, Floor3, Floor4, Floor5, Floor6 };

struct MapLayerItem {
  List<int> posList;  // cell keys, see CellKey
  List<Ptr<MapResourceItem>> items;
};

struct AppointItem {
  int id = 0;  // of a monster group or a gift
  LVector2 pos;
};

enum class MirrorType { None, Turned, LeftRight, TopBottom };

struct MapSceneAsset {
  bool mirror = true;  // a generated level may turn or mirror the room
  int mapSizeX = 0, mapSizeY = 0;
  std::string air;  // effect that hangs over it, for the eye only
  Daylight daylight;
  List<MapSprite> outskirts;
  List<MapLayerItem> layerItems;
  List<MapEditorSortLayer> layers;  // which layer each entry of layerItems is
  List<LVector2> walkableList;
  List<LVector2> forbidDoorPos;
  List<LVector2> birthPos, transPos, monsterPos;
  List<AppointItem> appointMonsters, appointGifts;

  MapLayerItem* Layer(MapEditorSortLayer layer);

  // Places for a door on a side: the first of two free cells along it.
  List<int> DoorSlots(Side direct, const List<int>& used = {}) const;

  // Turns or mirrors it at random. One draw, unless the room is never turned.
  MirrorType MirrorMap();
  void RotateMap();   // clockwise
  void MirrorMap1();  // left-right
  void MirrorMap2();  // top-bottom

  // A baked room ("W1_birth"), shared by all that are built from it; copy it before changing it. Throws when missing.
  static const MapSceneAsset& Load(const std::string& name);

 private:
  template <class Move>
  void MoveCells(Move move);
};
