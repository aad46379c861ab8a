// Light and shade over the tiles of a room, for the eye only: the sun stands in the upper left, ground grows dim beside
// walls, and walls sink into the dark away from where one can walk.
#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"

class RoomLight {
 public:
  // For the cells from (left, bottom) on; what lies beyond them is wall.
  RoomLight(int left, int bottom, int width, int height, const std::function<bool(int x, int y)>& isWall);

  // What a tile's colours are multiplied by at a place of the world.
  Color OnGround(Vec2 place) const;
  Color OnFace(Vec2 place) const;
  Color OnTop(Vec2 place) const;

 private:
  float Openness(Vec2 cell, float radius) const;  // share of open cells in the square around it
  int OpenBelow(int x, int y) const;              // open cells to the lower left of a corner

  int left, bottom, width, height;
  std::vector<int> sums;
};
