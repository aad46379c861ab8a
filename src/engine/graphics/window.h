// The window and its OpenGL surface. Without a display, SDL_VIDEODRIVER=offscreen gives the same pictures.
#pragma once
#include <string>

#include "engine/geometry.h"
#include "engine/graphics/pixels.h"

struct SDL_Window;

// False when there is nothing to draw on; the log then says why in one line.
bool OpenWindow(const std::string& title, int width, int height);
// With its frame, beside what panels take. Does nothing until the display changes: a player may want his window larger.
void FitWindowIntoDisplay();
void CloseWindow();
SDL_Window* MainWindow();

// Size of the drawing surface in pixels, which on dense screens is more than the window's.
Vec2 WindowPixels();

bool IsWindowSeen();                              // not minimised
bool DoesDisplayHoldPace(int picturesPerSecond);  // it shows no more than these, and each swap waits for it
bool IsPaintedByProcessors();                     // software OpenGL

void ClearWindow(Color color);
void StartPainting();  // what has been drawn so far; left alone, drivers wait until the picture is whole
void PresentWindow();

// What has been drawn since the last clear; each halving leaves half of its width and height.
Pixels ReadWindow(int halvings = 0);
