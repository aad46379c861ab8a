// Pictures by the names that tables give them.
#pragma once
#include "core/services/resource_manager.h"
#include "engine/ui/image.h"

// A picture that is missing leaves the one before in its place.
inline void LoadIconInto(Image& image, const std::string& atlas, const std::string& name) {
  ResourceManager::Instance()->LoadIcon(atlas, name, [&image](const Sprite* sprite) { image.sprite = sprite; });
}

// Hides the nodes of a list of components.
template <class T>
void HideEach(const std::vector<Handle<T>>& parts) {
  for (auto& part : parts) part->node->SetActive(false);
}
