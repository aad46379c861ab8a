/*
 * Loads interface objects by key on first use, keeps them in a map and afterwards only switches
 * their nodes on and off.
 */
#include "ui/framework/ui_manager.h"

#include "core/services/resource_manager.h"

void UIManager::OpenView(const std::string& key, const Parameters& parameters) {
  // A reference into the map, so the loaded view is kept; after a failed load the entry stays
  // empty and the next call tries again.
  Handle<BaseView>& view = viewDic[key];
  if (view) {
    view->node->SetActive(true);
  } else {
    ResourceManager::Instance()->LoadGUI(key, [&](const Prefab* prefab) {
      if (prefab) view = prefab->Instantiate(node)->Get<BaseView>();
    });
    if (!view) return;
  }
  view->SetParameters(parameters);
}

void UIManager::CloseView(const std::string& key) {
  auto found = viewDic.find(key);
  if (found != viewDic.end() && found->second) found->second->node->SetActive(false);
}

bool UIManager::HasView(const std::string& key) const {
  auto found = viewDic.find(key);
  return found != viewDic.end() && found->second && found->second->node->IsActiveSelf();
}
