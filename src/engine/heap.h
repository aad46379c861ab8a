// What the game asks of the C library's heap, so that it takes no more memory in the tenth run than in the first.
#pragma once

// With software OpenGL textures are the process's own memory. In the heap they would leave more holes with each world.
void KeepTexturesOutOfHeap();

// Returns the holes that the last scene has left to the system. Takes some milliseconds.
void ReturnFreeMemory();
