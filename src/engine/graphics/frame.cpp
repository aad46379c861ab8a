#include "engine/graphics/frame.h"

#include "engine/graphics/batcher.h"
#include "engine/graphics/window.h"
#include "engine/graphics/world_camera.h"
#include "engine/text/letter_pictures.h"
#include "engine/ui/interface_view.h"

namespace {
std::unique_ptr<Batcher> frameBatcher;
}

void ComposeFrame(Batcher& batcher) {
  ReadPicturesAhead();
  DrawWorld(batcher);
  DrawInterface(batcher);
}

void DrawFrame() {
  if (!frameBatcher) frameBatcher = std::make_unique<Batcher>();
  WorldCamera* camera = WorldCamera::Current();
  ClearWindow(camera ? camera->background : Color{0, 0, 0, 1});
  ComposeFrame(*frameBatcher);
  frameBatcher->Flush();
}

void ReleaseGraphics() {
  frameBatcher.reset();
  UnloadPictures();
  DropLetterPictures();
}
