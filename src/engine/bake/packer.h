// Places rectangles on pages of a fixed width, lowest place first.
#pragma once
#include <vector>

class Packer {
 public:
  Packer(int width, int height) : width(width), height(height), skyline{{0, width, 0}} {}

  // False when there is no room left for it.
  bool Place(int w, int h, int& x, int& y);
  int UsedHeight() const { return usedHeight; }

 private:
  struct Step {
    int x, width, y;
  };
  int HeightAt(size_t step, int w) const;  // where a rectangle would rest; -1: it does not fit there

  int width, height, usedHeight = 0;
  std::vector<Step> skyline;
};
