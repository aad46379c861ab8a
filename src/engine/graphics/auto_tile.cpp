/*
 * Picks the picture for a ground tile from the set of neighbours that continue it. Corners that
 * make no visible difference are dropped first, which brings 256 possible sets down to the 47 in
 * tileShapes. The answers are worked out once, at the first call, and then looked up; they are
 * positions in tileShapes.
 */
#include "engine/graphics/auto_tile.h"

namespace {
constexpr uint8_t L = leftOfIt, R = rightOfIt, D = belowIt, U = aboveIt;
constexpr uint8_t DL = belowLeftOfIt, DR = belowRightOfIt, UL = aboveLeftOfIt, UR = aboveRightOfIt;
constexpr uint8_t sides = L | R | D | U;

constexpr uint8_t WithoutLooseCorners(uint8_t n) {
  auto drop = [&n](uint8_t corner, uint8_t needed) {
    // A corner counts only if both sides next to it do. Left with below left, 17, becomes 1, which
    // is singleRight. Only corners are removed and only sides are asked for, so the order of the
    // drops does not matter.
    if ((n & needed) != needed) n &= uint8_t(~corner);
  };
  drop(DL, D | L), drop(DR, D | R), drop(UL, U | L), drop(UR, U | R);
  return n;
}
}  // namespace

// One shape without sides, 4 with one, 2 with opposite sides, 8 with two adjoining sides, 16 with
// three and 16 with all four make 47. Each set must stand here once, or TileShapeFor would fall
// back to index 0 for it.
const std::array<TileShape, 47> tileShapes = {{
    {"out_1", R | D | DR},
    {"out_2", L | D | DL},
    {"out_3", R | U | UR},
    {"out_4", L | U | UL},
    {"in_1", sides | DL | UL | UR},
    {"in_2", sides | DR | UL | UR},
    {"in_3", sides | DL | DR | UL},
    {"in_4", sides | DL | DR | UR},
    {"corner1_1", R | D},
    {"corner1_2", L | D},
    {"corner1_3", R | U},
    {"corner1_4", L | U},
    {"angle1_1", sides | UL | DR},
    {"angle1_2", sides | UR | DL},
    {"up", L | R | D | DL | DR},
    {"left", R | U | D | UR | DR},
    {"right", L | U | D | UL | DL},
    {"down", L | R | U | UL | UR},
    {"center", sides | DL | DR | UL | UR},
    {"single", 0},
    {"singleUp", D},
    {"singleDown", U},
    {"singleLeft", R},
    {"singleRight", L},
    {"pass1_1", L | R},
    {"pass1_2", U | D},
    {"pass2_1", L | R | U},
    {"pass2_2", L | R | D},
    {"pass2_3", L | U | D},
    {"pass2_4", R | U | D},
    {"pass3_1", sides | DL | DR},
    {"pass3_2", sides | UL | UR},
    {"pass3_3", sides | UR | DR},
    {"pass3_4", sides | UL | DL},
    {"pass4_1", R | U | D | DR},
    {"pass4_2", L | U | D | DL},
    {"pass4_3", R | U | D | UR},
    {"pass4_4", L | U | D | UL},
    {"pass4_5", L | R | D | DR},
    {"pass4_6", L | R | U | UR},
    {"pass4_7", L | R | D | DL},
    {"pass4_8", L | R | U | UL},
    {"pass5_1", sides | DR},
    {"pass5_2", sides | DL},
    {"pass5_3", sides | UR},
    {"pass5_4", sides | UL},
    {"passAll", sides},
}};

int TileShapeFor(uint8_t neighbours) {
  static const std::array<uint8_t, 256> shapes = [] {
    std::array<uint8_t, 256> all{};
    for (int n = 0; n < 256; ++n)
      for (size_t i = 0; i < tileShapes.size(); ++i)
        if (tileShapes[i].neighbours == WithoutLooseCorners(uint8_t(n))) all[size_t(n)] = uint8_t(i);
    return all;
  }();
  return shapes[neighbours];
}

// Compares names one by one, so a caller that needs a shape often should keep the index.
int TileShapeNamed(const char* name) {
  for (size_t i = 0; i < tileShapes.size(); ++i)
    if (std::strcmp(tileShapes[i].name, name) == 0) return int(i);
  return -1;
}
