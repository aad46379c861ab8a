/*
 * Gives the list of bake steps, here the prefabs alone.
 */
#include "data/bake_steps.h"

#include "engine/bake/prefabs_bake.h"

const std::vector<BakeStep>& BakeSteps() {
  static const std::vector<BakeStep> steps = {
      {.name = "prefabs", .read = ReadPrefabs, .check = CheckPrefabs},
  };
  return steps;
}
