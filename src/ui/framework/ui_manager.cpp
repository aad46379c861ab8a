#include "ui/framework/ui_manager.h"

void UIManager::OpenView(const std::string& key, const Parameters& parameters) {
  Handle<BaseView>& view = viewDic[key];
  if (view) {
    view->node->SetActive(true);
  } else {
    Node* made = Prefab::Instantiate("Prefabs/GUI/" + key, node);
    view = made ? made->Get<BaseView>() : nullptr;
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
