#include "engine/graphics/window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include "engine/heap.h"
#include "engine/log.h"

#ifdef SANITIZE
// The graphics driver stays loaded. Unloaded with its window, it would leave its own tables to be reported as leaks.
extern "C" int dlclose(void*) noexcept { return 0; }
#endif

namespace {
SDL_Window* mainWindow = nullptr;
SDL_GLContext graphicsContext = nullptr;

bool swapWaits = false;  // for the display
SDL_Rect fittedRoom;     // on the display, when the window was last fitted

bool RefuseWindow(const char* what) {
  LogError(std::string(what) + " (" + SDL_GetError() +
           "). Without a screen: ./play --offscreen --picture 240:picture.png --until 240");
  CloseWindow();
  return false;
}

uint32_t MeanOf(uint32_t a, uint32_t b) { return (a & b) + (((a ^ b) & 0xfefefefe) >> 1); }  // in each byte

Pixels Halved(const Pixels& picture) {
  Pixels half(picture.width / 2, picture.height / 2);
  for (int y = 0; y < half.height; ++y) {
    const uint32_t *above = &picture.data[size_t(2 * y * picture.width)], *below = above + picture.width;
    for (int x = 0; x < half.width; ++x)
      half.At(x, y) = MeanOf(MeanOf(above[2 * x], above[2 * x + 1]), MeanOf(below[2 * x], below[2 * x + 1]));
  }
  return half;
}
}  // namespace

bool OpenWindow(const std::string& title, int width, int height) {
  KeepTexturesOutOfHeap();
  // Left to itself, the platform would go on with a screen that nobody sees.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && std::string(SDL_GetPlatform()) == "Linux")
    SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland,KMSDRM" : "x11,KMSDRM");
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");  // what an input method composes it shows itself
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return RefuseWindow("There is no screen to draw on");
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
  mainWindow = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!mainWindow) return RefuseWindow("The window cannot be opened");
  graphicsContext = SDL_GL_CreateContext(mainWindow);
  if (!graphicsContext) return RefuseWindow("OpenGL ES 2 is missing");
  swapWaits = SDL_GL_SetSwapInterval(1) == 0;
  fittedRoom = {};
  SDL_StopTextInput();  // the platform begins with it, and an input method would keep every key from the game
  return true;
}

void FitWindowIntoDisplay() {
  SDL_Rect room;
  int top = 0, left = 0, bottom = 0, right = 0, width, height;
  if (SDL_GetWindowFlags(mainWindow) & SDL_WINDOW_FULLSCREEN) return;
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(mainWindow), &room) != 0) return;
  if (SDL_RectEquals(&room, &fittedRoom)) return;
  fittedRoom = room;
  SDL_PumpEvents();  // by one of them the platform learns of the frame
  SDL_GetWindowBordersSize(mainWindow, &top, &left, &bottom, &right);
  SDL_GetWindowSize(mainWindow, &width, &height);
  int freeWidth = room.w - left - right, freeHeight = room.h - top - bottom;
  if (width <= freeWidth && height <= freeHeight) return;
  width = std::min(width, freeWidth), height = std::min(height, freeHeight);
  SDL_SetWindowSize(mainWindow, width, height);
  SDL_SetWindowPosition(mainWindow, room.x + left + (freeWidth - width) / 2, room.y + top + (freeHeight - height) / 2);
}

void CloseWindow() {
  if (graphicsContext) SDL_GL_DeleteContext(graphicsContext);
  if (mainWindow) SDL_DestroyWindow(mainWindow);
  graphicsContext = nullptr;
  mainWindow = nullptr;
}

SDL_Window* MainWindow() { return mainWindow; }

Vec2 WindowPixels() {
  int width = 0, height = 0;
  if (mainWindow) SDL_GL_GetDrawableSize(mainWindow, &width, &height);
  return {float(width), float(height)};
}

bool IsWindowSeen() { return !(SDL_GetWindowFlags(mainWindow) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)); }

bool DoesDisplayHoldPace(int picturesPerSecond) {
  SDL_DisplayMode mode;
  if (!swapWaits || !IsWindowSeen()) return false;
  if (SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(mainWindow), &mode) != 0) return false;
  return mode.refresh_rate > 0 && mode.refresh_rate <= picturesPerSecond;
}

bool IsPaintedByProcessors() {
  static const bool isSo = [] {
    auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    std::string renderer = name ? name : "";
    return renderer.find("llvmpipe") != renderer.npos || renderer.find("SwiftShader") != renderer.npos;
  }();
  return isSo;
}

void ClearWindow(Color color) {
  Vec2 size = WindowPixels();
  glViewport(0, 0, int(size.x), int(size.y));
  glDisable(GL_SCISSOR_TEST);
  glClearColor(color.r, color.g, color.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void StartPainting() { glFlush(); }

void PresentWindow() { SDL_GL_SwapWindow(mainWindow); }

// A few rows at a time: fresh memory for a whole window costs several times as much as the reading.
Pixels ReadWindow(int halvings) {
  constexpr int rowsAtATime = 32;
  const int width = int(WindowPixels().x), height = int(WindowPixels().y);
  Pixels picture(width >> halvings, height >> halvings);
  int y = picture.height;
  for (int bottom = 0; bottom < height; bottom += rowsAtATime) {
    Pixels rows(width, std::min(rowsAtATime, height - bottom));
    glReadPixels(0, bottom, rows.width, rows.height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data.data());
    for (int i = 0; i < halvings; ++i) rows = Halved(rows);
    for (int row = 0; row < rows.height; ++row, --y)
      for (int x = 0; x < picture.width; ++x) picture.At(x, y - 1) = rows.At(x, row) | 0xff000000;
  }
  return picture;
}
