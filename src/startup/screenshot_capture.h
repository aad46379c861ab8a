// For developers: the key S saves the screen as a numbered picture.
#pragma once
#include "engine/node.h"
#include "engine/routine.h"

class ScreenshotCapture : public Component {
 public:
  void Update() override;

 private:
  Routine CaptureScreenshot();
  int index = 0;
};
