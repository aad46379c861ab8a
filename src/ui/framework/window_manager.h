// Opens, reuses and closes the game's windows, by their key.
#pragma once
#include "ui/framework/base_view.h"

struct WindowManager {
  static void OpenWindow(const std::string& key, const Parameters& parameters = {});
};
