// A handful of interface objects outside the window manager: each is loaded once by its key, then shown and hidden.
#pragma once
#include "engine/singleton.h"
#include "ui/framework/base_view.h"

class UIManager : public Singleton<UIManager> {
 public:
  void OpenView(const std::string& key, const Parameters& parameters = {});
  void CloseView(const std::string& key);
  bool HasView(const std::string& key) const;

 private:
  std::map<std::string, Handle<BaseView>> viewDic;
};
