/*
 * Each press of S starts a routine that waits for the end of the frame, then writes the window to
 * a PNG whose number starts from 0 again in each run.
 */
#include "startup/screenshot_capture.h"

#include "engine/graphics/window.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/storage/files.h"

void ScreenshotCapture::Update() {
  if (Input::KeyDown(Key::S)) StartRoutine(this, CaptureScreenshot());
}

Routine ScreenshotCapture::CaptureScreenshot() {
  co_await EndOfFrame();
  std::string folder = PersistentFolder() + "Screenshots";
  std::string path = folder + "/Screenshot" + std::to_string(index++) + ".png";
  std::error_code ignored;
  // A folder that can't be made shows up below, when the picture can't be written.
  std::filesystem::create_directories(folder, ignored);
  if (SavePng(ReadWindow(), path)) LogInfo("截图已保存至: " + path);
  else LogWarning("cannot write " + path);
}
