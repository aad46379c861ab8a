// The frame loop: 60 pictures a second, each with its hooks in a fixed order.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

struct AppOptions {
  int width = 1334, height = 750;
  // Without hands and without a display, for tests, CI and looking at the game.
  bool offscreen = false;
  std::string input;                    // file with touches and keys by picture, see InputScript
  std::map<int, std::string> pictures;  // saved as PNG after the picture of that number
  int until = 0;                        // ends after this picture; 0: never

  bool (*isPaused)() = [] { return false; };  // whether the game stands still, and may be painted less often

  // Takes what it knows from the command line; what is left is the caller's. Throws when something makes no sense.
  static AppOptions Parse(std::vector<std::string>& arguments);
};

// Opens the window, calls start, and runs until the window is closed. The program's exit code.
int RunApp(const AppOptions& options, const std::string& title, const std::function<void()>& start);
void QuitApp();
void CloseGame();  // for tests that bring their own loop; RunApp ends with it

// One picture: hooks, tweens, routines, drawing. For tests that bring their own loop.
enum class FrameDrawing { Done, Skipped };
void RunFrame(double seconds, FrameDrawing drawing = FrameDrawing::Done);
