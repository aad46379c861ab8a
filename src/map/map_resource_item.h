// The template of one map tile.
#pragma once

enum class MapEditorItemType { None = 0, Wall = 1000 };

struct MapResourceItem {
  MapEditorItemType itemType = MapEditorItemType::None;
  bool isPath = false;
};
