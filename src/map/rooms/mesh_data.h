// The sprite tiles of one drawing layer of a room, before they become one mesh.
#pragma once
#include <functional>

#include "engine/graphics/batcher.h"

struct MeshData {
  struct Tile {
    const Sprite* sprite;
    Vec2 pos, offset;  // centre of the cell and the sprite's shift, world units
    Rect Place() const;
  };
  std::vector<Tile> tiles;

  Rect Bounds() const;
  // The light multiplies the sprites' colours at each corner.
  std::vector<Vertex> Corners(const std::function<Color(Vec2 place)>& light) const;
};
