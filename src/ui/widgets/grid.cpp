/*
 * Places the shown children by their rank among themselves, so hidden ones leave no gap.
 */
#include "ui/widgets/grid.h"

COMPONENT(Grid, "grid");

void Grid::ResetPosition() {
  std::vector<Node*> shown;
  for (Node* child : node->Children())
    if (child->IsActiveSelf()) shown.push_back(child);
  // Rounded up: seven items at three a line make three lines, which stand at -1, 0 and 1 widths
  // when centred.
  int perLine = std::max(lineCount, 1), lines = (int(shown.size()) + perLine - 1) / perLine;
  float half = float(lines - 1) * 0.5f;
  for (int i = 0; i < int(shown.size()); i++) {
    float row = float(i / perLine), item = float(i % perLine);
    float line = center ? row - half : vertical ? -row : row;
    shown[size_t(i)]->position =
        vertical ? Vec3{height * item, width * line, 0} : Vec3{width * line, -height * item, 0};
  }
}
