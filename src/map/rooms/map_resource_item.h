// The template of one map tile: what it does, and the pictures that it is drawn with.
#pragma once
#include <array>
#include <string>

#include "core/simulation/containers.h"
#include "core/simulation/memory.h"
#include "engine/graphics/auto_tile.h"
#include "engine/graphics/sprite.h"

enum class MapEditorItemType;

// Which of a room's meshes a tile is drawn into. Top lies over the figures, one cell higher than its cell.
enum class SortLayer { Ground, Bottom, Middle, Top };

struct MapSprite {
  int sRate = 10000;               // a draw below it takes this one; they rise through their list to 10000
  float offsetX = 0, offsetY = 0;  // sprite pixels
  const Sprite* sprite = nullptr;
};

struct MapResourceItem {
  std::string name;
  bool isObjectTile = true;  // an object with a view of its own; false: a sprite in the room's meshes
  bool isNine = false;       // its picture follows its neighbours
  bool isPath = true;        // can be walked on
  uint32_t sceneItemValue = 0;
  std::string view;  // template of an object's view, below Prefabs/Map/

  // For walls: the face over an open cell, and the edges on the open cells beside it.
  Ptr<MapResourceItem> replaceItem;
  Ptr<MapResourceItem> replaceEdgeUp, replaceEdgeLeft, replaceEdgeRight, replaceEdgeSingleUp, replaceEdgeLeftUp,
      replaceEdgeRightUp, replaceEdgeVer;

  SortLayer sortLayer = SortLayer::Ground;
  MapEditorItemType itemType{};
  List<MapSprite> normalList;
  std::array<List<MapSprite>, tileShapes.size()> nineLists;  // by index in tileShapes

  const List<MapSprite>& center() const { return nineLists[size_t(centerShape)]; }
  static const int centerShape;
};
