// Starts the game, one step a picture, and drives the logic clock from the first picture on.
#pragma once
#include "engine/node.h"

class Launch : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Update() override;
  void OnBackground(bool isInBackground) override;
};

// Hides the picture that some platforms show while a program loads. Nothing calls it yet: desktops show none.
struct SkipSplash {
  static inline void (*stopSplash)() = [] {};  // the platform's own way
  static void BeforeSplashScreen();
};
