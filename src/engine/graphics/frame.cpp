#include "engine/graphics/frame.h"

#include "engine/graphics/window.h"

void DrawFrame() { ClearWindow({0.06f, 0.08f, 0.14f, 1}); }
