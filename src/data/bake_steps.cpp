#include "data/bake_steps.h"

const std::vector<BakeStep>& BakeSteps() {
  static const std::vector<BakeStep> steps = {};
  return steps;
}
