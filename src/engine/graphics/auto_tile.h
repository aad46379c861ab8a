// Ground whose edges follow its neighbours: 47 pictures cover every way in which the eight cells around a tile can
// continue it.
#pragma once
#include <array>
#include <cstdint>

enum TileNeighbour : uint8_t {
  leftOfIt = 1,
  rightOfIt = 2,
  belowIt = 4,
  aboveIt = 8,
  belowLeftOfIt = 16,
  belowRightOfIt = 32,
  aboveLeftOfIt = 64,
  aboveRightOfIt = 128
};

struct TileShape {
  const char* name;
  uint8_t neighbours;  // that continue it; corners only between two sides that do
};

// The names say which part of an area a tile is: out_… its corners, in_… corners that cut into it, left its left edge,
// singleRight the right end of a row.
extern const std::array<TileShape, 47> tileShapes;

// Index in tileShapes for any set of neighbours.
int TileShapeFor(uint8_t neighbours);
int TileShapeNamed(const char* name);  // -1: none
