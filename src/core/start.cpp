/*
 * Puts the start scene under the permanent tree, or logs an error and quits.
 */
#include "core/start.h"

#include "engine/app.h"
#include "engine/log.h"
#include "engine/prefab.h"

void StartGame() {
  if (Prefab::Instantiate("Scenes/Start", SceneTree::Permanent())) return;
  LogError("The folder resources beside the program is missing or empty");
  QuitApp();
}
