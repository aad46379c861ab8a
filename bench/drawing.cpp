// One picture of a full screen: 1,500 sprites of 32 x 32 pixels, 200 particles and 300 labels of a dozen letters.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/graphics/batcher.h"
#include "engine/graphics/window.h"

namespace {
// Measures how long the batcher takes for a screenful of quads in an offscreen window. The
// benchmark's argument is the number of textures, 1 or 4; the large sprites take them in turn, so
// with 4 each differs in texture from the one before. Each picture is cleared, given its camera,
// drawn, flushed and presented, and glFinish then waits until OpenGL is done, so that its work
// falls into the measured time.
Pixels Disc(int size) {
  Pixels picture(size, size);
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      float dx = float(x) - float(size) / 2, dy = float(y) - float(size) / 2;
      if (dx * dx + dy * dy < float(size * size) / 4) picture.At(x, y) = 0xff3090e0u + uint32_t(x);
    }
  return picture;
}

void FullScreen(benchmark::State& state) {
  int pages = int(state.range(0));
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  // The function runs more than once; a window that is already open is used again.
  if (!MainWindow() && !OpenWindow("bench", 1334, 750)) return state.SkipWithError("no window");
  Batcher batcher;
  std::vector<std::unique_ptr<Texture>> textures;
  for (int i = 0; i < pages; ++i) textures.push_back(std::make_unique<Texture>(Disc(128), Sampling{.mipmaps = true}));
  std::vector<Sprite> sprites;
  for (auto& texture : textures) sprites.push_back(SpriteOf(*texture, 0, 0, 128, 128, 4));
  uint32_t seed = 1;
  // The shift leaves 24 bits and 16777216 is 2 to the 24th, so the result runs from 0 to just
  // under the limit. The seed starts at 1 in each run, which repeats the same places.
  auto random = [&](float limit) { return float((seed = seed * 1664525 + 1013904223) >> 8) / 16777216.f * limit; };
  for (auto _ : state) {
    ClearWindow({0.2f, 0.3f, 0.2f, 1});
    // Maps pixels to OpenGL's range of -1 to 1: x = 0 gives -1, 667 gives 0 and 1334 gives 1.
    batcher.SetCamera({2 / 1334.f, 0, 0, 2 / 750.f, -1, -1});
    for (int i = 0; i < 1500; ++i)
      batcher.Draw({1, 0, 0, 1, random(1300), random(720)}, {0, 0, 32, 32}, sprites[size_t(i % pages)]);
    for (int i = 0; i < 200; ++i)
      batcher.Draw({1, 0, 0, 1, random(1300), random(720)}, {0, 0, 16, 16}, sprites[0], {1, 0.5f, 0.2f, 0.5f},
                   Shader::Colour, true);
    for (int i = 0; i < 300; ++i) {
      Affine at{1, 0, 0, 1, random(1200), random(720)};
      for (int letter = 0; letter < 12; ++letter)
        batcher.Draw(at, {float(letter) * 9, 0, 9, 14}, sprites[0]);
    }
    batcher.Flush();
    PresentWindow();
    glFinish();
  }
  state.counters["calls"] = batcher.DrawCalls();
}
BENCHMARK(FullScreen)->Arg(1)->Arg(4)->Unit(benchmark::kMillisecond);
}  // namespace
BENCHMARK_MAIN();
