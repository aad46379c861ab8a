// Draws the whole tree: the world through its camera, the interface above it.
#pragma once

void DrawFrame();
void ComposeFrame();  // all of that but the painting, for benchmarks

// Gives back all that the window's graphics hold; before the window closes.
void ReleaseGraphics();
