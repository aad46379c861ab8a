// Draws the whole tree: the world through its camera, the interface above it.
#pragma once

class Batcher;

void DrawFrame();
void ComposeFrame(Batcher& batcher);  // all of that but the painting

// Gives back all that the window's graphics hold; before the window closes.
void ReleaseGraphics();
