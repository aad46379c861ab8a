#include "engine/bake/tile_sheet.h"

#include "engine/graphics/auto_tile.h"

// Each quarter of a tile depends on the two sides and the corner that it touches. Counted in quarters of a tile, the
// patch begins at row 2 and the inner corners stand at columns 2 and 3.
Pixels ComposeTile(const Pixels& sheet, int shape) {
  const int half = sheet.width / 4;
  const uint8_t same = tileShapes[size_t(shape)].neighbours;
  Pixels tile(half * 2, half * 2);
  for (int row = 0; row < 2; ++row)
    for (int column = 0; column < 2; ++column) {
      bool across = same & (column == 0 ? leftOfIt : rightOfIt), along = same & (row == 0 ? aboveIt : belowIt);
      uint8_t corner =
          row == 0 ? (column == 0 ? aboveLeftOfIt : aboveRightOfIt) : (column == 0 ? belowLeftOfIt : belowRightOfIt);
      int fromX = column == 0 ? (across ? 2 : 0) : (across ? 1 : 3);
      int fromY = 2 + (row == 0 ? (along ? 2 : 0) : (along ? 1 : 3));
      if (across && along && !(same & corner)) fromX = 2 + column, fromY = row;
      for (int y = 0; y < half; ++y)
        for (int x = 0; x < half; ++x)
          tile.At(column * half + x, row * half + y) = sheet.At(fromX * half + x, fromY * half + y);
    }
  return tile;
}
