// Light and shade over the tiles of a room, for the eye only: the sun stands in the upper left, ground grows dim beside
// walls, and walls sink into the dark away from where one can walk.
#pragma once
#include <functional>
#include <vector>

#include "engine/geometry.h"

// The light of a world; its tiles are multiplied by it.
struct Daylight {
  Color sun;                            // in the open
  Color shade{0.8f, 0.8f, 0.88f, 1};    // towards the walls, and in the patches that something far above throws
  Color night{0.06f, 0.08f, 0.14f, 1};  // beyond the walls, and as fog
};

class RoomLight {
 public:
  Daylight daylight;

  // For the cells from (left, bottom) on; what lies beyond them is wall.
  RoomLight(int left, int bottom, int width, int height, const std::function<bool(int x, int y)>& isWall);

  void AddLamp(Vec2 place, float reach, Color color) { lamps.push_back({place, reach, color}); }

  // What a tile's colours are multiplied by at a place of the world.
  Color OnGround(Vec2 place) const;
  Color OnFace(Vec2 place) const;
  Color OnTop(Vec2 place) const;

 private:
  struct Lamp {
    Vec2 place;
    float reach;
    Color color;
  };
  Color Falling(Vec2 place) const;                // of the sky and the lamps together
  float Openness(Vec2 cell, float radius) const;  // share of open cells in the square around it
  int OpenBelow(int x, int y) const;              // open cells to the lower left of a corner

  int left, bottom, width, height;
  std::vector<int> sums;
  std::vector<Lamp> lamps;
};
