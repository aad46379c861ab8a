// Opens every window of the game by its key, keeps it for the next time, lets windows wait for each other, and holds
// the hero still while one is open.
#pragma once
#include "core/services/window_key.h"
#include "engine/singleton.h"
#include "ui/framework/base_view.h"

class WindowManager : public Singleton<WindowManager> {
 public:
  using Opened = std::function<void(BaseView*)>;

  // On every opening the window's OnShown runs first, then SetParameters, then the callback.
  void OpenWindow(const std::string& key, const Parameters& parameters = {}, Node* root = nullptr,
                  const Opened& onOpened = {});
  // Opens the window as soon as no counted one is open. Without a key: the next one that waits.
  void PushWindow(const std::string& key = "", const Parameters& objs = {});
  void CloseWindow(const std::string& key);
  void CloseAllWindow(const std::string& ex = "");
  void CloseDialogs();  // whatever he reads or buys, but no results

  bool HasWindow(const std::string& key) const;      // shown now
  bool ContainWindow(const std::string& key) const;  // ever made in this run
  bool IsOnTop(const std::string& key) const { return !windowType1Keys.empty() && windowType1Keys.back() == key; }
  int WindNum() const { return int(windowType1Keys.size()); }

  void Update() override;

 private:
  using Keys = std::vector<std::string>;

  BaseView* Show(const std::string& key, const Prefab* prefab, Node* root);
  void NoteOpen(const std::string& key);

  Keys pushWindow;  // waiting, the oldest first
  std::vector<Parameters> pushWindowObjs;
  Keys windowType1Keys;  // all counted windows that are open
  Keys windowType2Keys, windowType3Keys, windowType4Keys;
  std::map<std::string, Handle<BaseView>> windowDic;
};
