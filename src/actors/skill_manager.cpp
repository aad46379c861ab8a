/*
 * Shows an effect by its name for a while; both public methods share ShowFor, which ignores an
 * empty name.
 */
#include "actors/skill_manager.h"

#include "engine/prefab.h"

namespace {
void ShowFor(const std::string& resName, Node* parent, float destroyTime, Vec3* place) {
  if (resName.empty()) return;
  Node* effect = Prefab::Instantiate("Prefabs/Effects/" + resName, parent);
  if (!effect) return;
  // Only a point in the world overrides position and rotation; on a carrier the prefab keeps its
  // own.
  if (place) effect->position = *place, effect->euler = {};
  effect->DestroyAfter(destroyTime);
}
}  // namespace

void SkillManager::ShowEffect(float x, float y, const std::string& resName, float destroyTime) {
  Vec3 place{x, y, 0};
  ShowFor(resName, SceneTree::Current(), destroyTime, &place);
}

void SkillManager::ShowEffect(Node* transform, const std::string& resName, float destroyTime) {
  if (transform) ShowFor(resName, transform, destroyTime, nullptr);
}
