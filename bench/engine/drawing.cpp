// One picture of a full screen: 1,500 sprites of 32 x 32 pixels, 200 particles and 300 labels of a dozen letters.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/graphics/frame.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/window.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "engine/ui/text.h"

namespace {
// Measures DrawFrame on a scene of nodes whose numbers of sprites, particles and labels come from
// the benchmark's arguments, so the cost of a kind shows against the empty scene. The scene is
// built once before the timed loop, and the loop only draws it. The window has to be open before
// that, since the screen's size is read from it and the scene makes a texture.
Pixels Disc(int size) {
  Pixels picture(size, size);
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      float dx = float(x) - float(size) / 2, dy = float(y) - float(size) / 2;
      // Compares squares and so needs no root: at size 64 the limit is 1024, the square of the
      // radius 32.
      if (dx * dx + dy * dy < float(size * size) / 4) picture.At(x, y) = 0xff3090e0u + uint32_t(x);
    }
  return picture;
}

Vec3 Anywhere(Vec2 reach) { return {RandomFloat(-reach.x, reach.x), RandomFloat(-reach.y, reach.y), 0}; }

struct FullScreen {
  Texture texture{Disc(64), Sampling{.mipmaps = true}};
  // Made from the texture, so it must stay declared after it.
  Sprite sprite = SpriteOf(texture, 0, 0, 64, 64, 4);

  FullScreen(int sprites, int particles, int labels) {
    Vec2 reach{3.1f, 1.7f};
    Node::Create("Camera")->Add<WorldCamera>();
    for (int i = 0; i < sprites; ++i) {
      auto* renderer = Node::Create("sprite", Anywhere(reach))->Add<SpriteRenderer>();
      renderer->sprite = &sprite;
      // The lower a sprite stands, the higher its order: y = 1.2 gives -1200, y = -0.5 gives 500.
      renderer->order = int(renderer->node->position.y * -1000);
    }
    // Each system bursts 20 particles, so 200 make ten systems. A number that is no multiple of 20
    // is rounded up: 30 would give 40.
    for (int i = 0; i < particles; i += 20) {
      auto* sparks = Node::Create("sparks", Anywhere(reach))->Add<ParticleSystem>();
      sparks->sprites = {&sprite};
      sparks->burst = 20, sparks->rate = 0, sparks->life = {100, 100}, sparks->radius = 0.4f, sparks->seconds = 100;
      sparks->shape = Emitter::Disc, sparks->startSize = {0.08f, 0.08f}, sparks->glow = true;
    }
    Node* interface = Node::Create("interface");
    interface->space = Space::Interface;
    for (int i = 0; i < labels; ++i) {
      auto* label = Node::Create("label", Anywhere({600, 350}), interface)->Add<Text>();
      // Six letters and signs with six digits make twelve, and no two labels have the same text.
      label->text = "Ember " + std::to_string(100000 + i);
    }
    SceneTree::Update();
  }
  ~FullScreen() {
    // The renderers and particle systems point to `sprite`, so the nodes go first, while the
    // members still live.
    SceneTree::Clear();
    ReleaseGraphics();
  }
};

void DrawPicture(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (!MainWindow() && !OpenWindow("bench", 1334, 750)) return state.SkipWithError("no window");
  Screen::SetPixels(WindowPixels());
  FullScreen scene(int(state.range(0)), int(state.range(1)), int(state.range(2)));
  for (auto _ : state) {
    DrawFrame();
    glFinish();
  }
}
BENCHMARK(DrawPicture)
    ->ArgNames({"sprites", "particles", "labels"})
    ->Args({0, 0, 0})
    ->Args({1500, 0, 0})
    ->Args({0, 0, 300})
    ->Args({1500, 200, 300})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
}  // namespace
BENCHMARK_MAIN();
