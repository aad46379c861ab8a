// Puts the 47 pictures of a ground together from one drawing of two by three tiles:
//
//   +------+------+   The lower four tiles are a whole patch of the ground with its edges; what is inside of it must
//   | free | ins  |   repeat after one tile. The upper right tile shows the four corners that cut into it.
//   +------+------+
//   |  a patch of |   Its <svg> says data-tiles="20": the size of a tile. The pictures are named "wall/center",
//   |  2 x 2      |   "wall/out_1" …
//   +-------------+
#pragma once
#include "engine/graphics/pixels.h"

Pixels ComposeTile(const Pixels& sheet, int shape);
