// The player's three switches. They belong to the device, not to the profile.
#pragma once
#include "engine/storage/preferences.h"

struct LocalManager {
  // Stored the other way round, so that both are on until they are touched.
  static bool isSoundEffect() { return Preferences::GetInt("isSoundEffect") == 0; }
  static bool isBackgroundMusic() { return Preferences::GetInt("isBackgroundMusic") == 0; }
  static void SetSoundEffect(bool isOn) { Preferences::SetInt("isSoundEffect", !isOn); }
  static void SetBackgroundMusic(bool isOn) { Preferences::SetInt("isBackgroundMusic", !isOn); }

  static bool isAutoJoystic() { return Preferences::GetInt("isAutoJoystic") == 1; }
  static void SetAutoJoystic(bool isOn) { Preferences::SetInt("isAutoJoystic", isOn); }
};
