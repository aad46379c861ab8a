#include "ui/framework/window_manager.h"

#include "ui/framework/ui_manager.h"

void WindowManager::OpenWindow(const std::string& key, const Parameters& parameters) {
  UIManager::Instance()->OpenView(key, parameters);
}
