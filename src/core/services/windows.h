// How rules and profile commands reach the interface: by the keys of its windows. Without an interface nothing
// happens, and no error of a window ever comes back.
#pragma once
#include <functional>

#include "core/services/value.h"
#include "core/services/window_key.h"

// As WindowManager does it.
struct Windows {
  static void Open(const std::string& key, const Parameters& parameters = {});
  static void Push(const std::string& key, const Parameters& parameters = {});
  static void Close(const std::string& key);
  static void OpenView(const std::string& key, const Parameters& parameters);  // over all windows; holds nobody up
  static void CloseView(const std::string& key);
  static void CloseAll();
  static void CloseDialogs();
  static bool IsAnyOpen();
  // The game's one question; `sure` runs when he agrees.
  static void Ask(const std::string& title, const std::string& content, const std::string& okText,
                  const std::string& cancelText, bool showCancel, std::function<void()> sure);

  // The cover while a map is built. `then` runs when it has faded, and at once where there is none.
  static void ShowLoading();
  static void FadeLoading(std::function<void()> then);
};
