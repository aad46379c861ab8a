/*
 * Builds the start scene under the permanent node, and throws if that fails.
 */
#include "startup/start.h"

#include "engine/node.h"
#include "engine/prefab.h"

void StartGame() {
  if (!Prefab::Instantiate("Scenes/Start", SceneTree::Permanent()))
    throw std::runtime_error("the folder resources beside the program is missing or empty");
}
