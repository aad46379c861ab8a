// Draws the whole tree: the world through its camera, the interface above it.
#pragma once

void DrawFrame();
