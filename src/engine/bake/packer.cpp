/*
 * The top edge of what is already placed is kept as a row of steps from left to right, and Place
 * rests each rectangle where it comes to lie lowest, leftmost among equals.
 */
#include "engine/bake/packer.h"

int Packer::HeightAt(size_t step, int w) const {
  if (skyline[step].x + w > width) return -1;
  int y = 0;
  for (int left = w; left > 0; left -= skyline[step++].width) y = std::max(y, skyline[step].y);
  return y;
}

bool Packer::Place(int w, int h, int& x, int& y) {
  size_t best = skyline.size();
  y = height;
  for (size_t i = 0; i < skyline.size(); ++i) {
    int at = HeightAt(i, w);
    if (at >= 0 && at + h <= height && at < y) best = i, y = at;
  }
  if (best == skyline.size()) return false;
  x = skyline[best].x;
  usedHeight = std::max(usedHeight, y + h);

  size_t next = best;
  int covered = 0;
  while (covered < w) covered += skyline[next++].width;
  // A rectangle 30 wide over steps of 20 and 25 covers 45, so 15 remain of the last step, at its
  // old height.
  Step rest{x + w, covered - w, skyline[next - 1].y};
  skyline.erase(skyline.begin() + long(best), skyline.begin() + long(next));
  if (rest.width > 0) skyline.insert(skyline.begin() + long(best), rest);
  skyline.insert(skyline.begin() + long(best), {x, w, y + h});
  return true;
}
