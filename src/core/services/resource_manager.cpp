/*
 * Joins a fixed folder and the given name into a path, looks it up and hands the result to the
 * callback. Sprites that aren't found are reported here, while prefabs and sounds go on just as
 * their loader returns them. Effect prefabs alone are remembered, in gameObjs.
 */
#include "core/services/resource_manager.h"

#include "engine/storage/resources.h"

void ResourceManager::LoadIcon(const std::string& altas, const std::string& fileName, const SpriteCallback& callback) {
  // Without views it neither searches nor reports, and the callback doesn't run.
  if (!Prefab::HasViews()) return;
  if (const Sprite* sprite = FindSprite(altas + "/" + fileName)) callback(sprite);
  else ReportMissing("Atlas/" + altas + "/" + fileName);
}
void ResourceManager::LoadBigIcon(const std::string& fileName, const SpriteCallback& callback) {
  const Sprite* sprite = FindSprite("Texture/BigIcon/" + fileName);
  if (!sprite) ReportMissing("Texture/BigIcon/" + fileName);
  // Runs with null too, after the report, so the callback must check its sprite.
  callback(sprite);
}

void ResourceManager::LoadMapItem(const std::string& fileName, const PrefabCallback& callback) {
  callback(Prefab::Load("Prefabs/Map/" + fileName));
}
void ResourceManager::LoadGUI(const std::string& fileName, const PrefabCallback& callback) {
  callback(Prefab::Load("Prefabs/GUI/" + fileName));
}
void ResourceManager::LoadAvatar(const std::string& fileName, const PrefabCallback& callback) {
  callback(Prefab::Load("Prefabs/Avatar/" + fileName));
}
void ResourceManager::LoadAvatarImage(const std::string& fileName, const PrefabCallback& callback) {
  callback(Prefab::Load("Prefabs/AvatarImage/" + fileName));
}
void ResourceManager::LoadItem(const std::string& fileName, const PrefabCallback& callback) {
  callback(Prefab::Load("Prefabs/Item/" + fileName));
}
void ResourceManager::LoadSound(const std::string& fileName, const SoundCallback& callback) {
  callback(LoadClip("Sounds/" + fileName));
}

void ResourceManager::LoadEffect(const std::string& fileName, const PrefabCallback& callback) {
  if (fileName.empty()) return;
  auto found = gameObjs.find(fileName);
  if (found == gameObjs.end()) found = gameObjs.emplace(fileName, Prefab::Load("Prefabs/Effects/" + fileName)).first;
  // Only here may the callback be left out; the other loaders call theirs unchecked.
  if (callback) callback(found->second);
}

// Neither reads nor fills gameObjs, so LoadEffect needn't come first.
Node* ResourceManager::LoadEffectInstance(const std::string& fileName, Node* parent) {
  return Prefab::Instantiate("Prefabs/Effects/" + fileName, parent);
}
