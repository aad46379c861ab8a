#include "engine/graphics/frame.h"

#include "engine/graphics/batcher.h"
#include "engine/graphics/window.h"
#include "engine/graphics/world_camera.h"
#include "engine/text/letter_pictures.h"
#include "engine/ui/interface_view.h"

namespace {
std::unique_ptr<Batcher> frameBatcher;
std::optional<Texture> standIn;
int rehearsed = 0;

// Drivers finish a shader when it first draws, and software OpenGL once more for each kind of texture (which sides are
// powers of two). So the first pictures each draw an empty quad in one of these ways.
void RehearseShader(Batcher& batcher) {
  constexpr Shader shaders[] = {Shader::Colour, Shader::Sharp, Shader::Mask, Shader::Grey};
  constexpr int kinds = 4;
  if (rehearsed == std::ssize(shaders) * kinds) return;
  standIn.emplace(rehearsed & 1 ? 3 : 4, rehearsed & 2 ? 3 : 4);
  batcher.Quad({{}, {}, {}, {}}, *standIn, shaders[rehearsed++ / kinds]);
}

Batcher& Composed(const std::function<void()>& betweenStages) {
  if (!frameBatcher) frameBatcher = std::make_unique<Batcher>();
  ReadPicturesAhead();
  DrawWorld(*frameBatcher, betweenStages);
  betweenStages();
  DrawInterface(*frameBatcher);
  return *frameBatcher;
}
}  // namespace

void ComposeFrame() {
  Composed([] {}).Clear();
}

void DrawFrame() {
  WorldCamera* camera = WorldCamera::Current();
  ClearWindow(camera ? camera->background : Color{0, 0, 0, 1});
  // Other processors can paint the ground while this one goes on. A phone's card would load all its tiles anew.
  Batcher& batcher = Composed([] {
    if (!IsPaintedByProcessors()) return;
    frameBatcher->Flush();
    StartPainting();
  });
  RehearseShader(batcher);
  batcher.Flush();
}

void ReleaseGraphics() {
  frameBatcher.reset();
  standIn.reset();
  rehearsed = 0;
  UnloadPictures();
  DropLetterPictures();
}
