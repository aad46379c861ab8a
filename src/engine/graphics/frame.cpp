#include "engine/graphics/frame.h"

#include "engine/graphics/batcher.h"
#include "engine/graphics/window.h"
#include "engine/ui/interface_view.h"

void DrawFrame() {
  static Batcher* batcher = new Batcher;
  ClearWindow({0.06f, 0.08f, 0.14f, 1});
  DrawInterface(*batcher);
  batcher->Flush();
}
