// Rooms as people draw them: assets/MapConfig/W1_birth.room.
//
//   // Lines like this one are remarks.
//   tiles World1
//   mirror off                     (never turned; usual: on)
//   legend
//     P floor birth                a letter, its tiles from the ground up, its marks
//     B floor monsters:1900        a monster group that waits here from the start
//     C floor gift:1
//   map
//     ##########
//     #..P..o..#
//     ##########
//   over                           a second drawing on top, where the first has no room; blanks add nothing
//
// Every tile set brings letters of its own, and these marks have theirs everywhere, on the tile "floor": P birth,
// M monster, X exit. `nodoor` keeps doors away from a cell of the room's edge, and + is a wall with that mark; corners
// and thick walls are kept free without it.
#pragma once
#include "map/rooms/map_scene_asset.h"
#include "map/rooms/tile_set.h"

struct RoomFile {
  MapSceneAsset asset;
  int mapLine = 0;  // of its uppermost row
  int LineOf(int y) const { return mapLine + asset.mapSizeY - 1 - y; }
  int mapColumn = 1;  // of its first cell
};

RoomFile ReadRoom(const std::string& text, const std::function<const TileSet&(const std::string&)>& tiles,
                  const TileSet::Report& report);
