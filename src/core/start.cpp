#include "core/start.h"

#include "engine/node.h"
#include "engine/prefab.h"

void StartGame() { Prefab::Instantiate("Scenes/Start", SceneTree::Permanent()); }
