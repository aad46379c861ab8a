// Turns names from tables and code into pictures, templates and sounds. Every call answers before it returns.
#pragma once
#include "engine/audio.h"
#include "engine/graphics/atlas.h"
#include "engine/prefab.h"
#include "engine/singleton.h"

class ResourceManager : public Singleton<ResourceManager> {
 public:
  using SpriteCallback = std::function<void(const Sprite*)>;
  using PrefabCallback = std::function<void(const Prefab*)>;
  using SoundCallback = std::function<void(std::shared_ptr<AudioClip>)>;

  void LoadIcon(const std::string& altas, const std::string& fileName,
                const SpriteCallback& callback);  // no call when missing
  // All others are called with none when there is no such resource.
  void LoadBigIcon(const std::string& fileName, const SpriteCallback& callback);
  void LoadMapItem(const std::string& fileName, const PrefabCallback& callback);
  void LoadGUI(const std::string& fileName, const PrefabCallback& callback);
  void LoadAvatar(const std::string& fileName, const PrefabCallback& callback);
  void LoadAvatarImage(const std::string& fileName, const PrefabCallback& callback);
  void LoadItem(const std::string& fileName, const PrefabCallback& callback);
  void LoadSound(const std::string& fileName, const SoundCallback& callback);

  // Kept for the whole run, the missing ones too. An empty name does nothing; without a callback it only loads.
  void LoadEffect(const std::string& fileName, const PrefabCallback& callback = nullptr);
  Node* LoadEffectInstance(const std::string& fileName, Node* parent);

 private:
  std::map<std::string, const Prefab*> gameObjs;
};
