// What stands in the dark beyond the walls of a level: dim plants, rocks or tents of its world, strewn as far as the
// camera may look. They also stand in the fog of rooms where nobody has been, and go when somebody comes. For the eye
// only.
#pragma once
#include <map>

#include "engine/drawable.h"
#include "map/rooms/map_resource_item.h"
#include "map/rooms/room_mask.h"

class Outskirts : public Drawable {
 public:
  // The night is the colour of the empty picture.
  static Node* Create(const List<MapSprite>& sprites, Color night);
  void Draw(Batcher& batcher, const Affine& world, float alpha) override;

 private:
  struct Piece {
    const Sprite* sprite = nullptr;
    Affine place;
    float alpha = 0;
    std::vector<Handle<RoomMask>> hidden;  // the rooms whose floor it would hide
  };
  Piece Strew(int column, int row) const;

  List<MapSprite> sprites;
  std::map<std::pair<int, int>, Piece> pieces;  // those that have come into view, by column and row
};
