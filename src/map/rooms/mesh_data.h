// The sprite tiles of one drawing layer of a room, before they become one mesh.
#pragma once
#include <functional>

#include "engine/graphics/batcher.h"

constexpr float cellSize = 0.2f;  // world units; rules take MapManager::textSize
inline Vec2 CellCenter(int x, int y) { return {(float(x) + 0.5f) * cellSize, (float(y) + 0.5f) * cellSize}; }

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
