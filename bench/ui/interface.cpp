// A full screen of the interface: 300 labels, each on its own picture, none of them changing.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/graphics/batcher.h"
#include "engine/graphics/window.h"
#include "engine/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/interface_view.h"
#include "engine/ui/text.h"

namespace {
void FillScreen(Node* root, int labels) {
  for (int i = 0; i < labels; i++) {
    // Fifteen columns, 88 apart, in rows 36 apart. With 300 labels the cells run from (-616, -342)
    // to (616, 342), centred on the root.
    Node* cell = Node::Create("cell", Vec3{float(i % 15) * 88 - 616, float(i / 15) * 36 - 342, 0}, root);
    cell->SetSize({84, 32});
    auto* image = cell->Add<Image>();
    image->sprite = FindSprite("MainTexture/row");
    image->type = ImageType::Sliced;
    auto* text = Node::Create("label", cell)->Add<Text>();
    text->text = "Jar No. " + std::to_string(i);
    text->look.size = 16;
  }
}

void Interface(benchmark::State& state) {
  Batcher batcher;
  Node* root = Node::Create("root", SceneTree::Permanent());
  root->space = Space::Interface;
  FillScreen(root, int(state.range(0)));
  auto draw = [&] {
    ClearWindow({});
    DrawInterface(batcher);
    batcher.Flush();
    PresentWindow();
  };
  // Three pictures are drawn untimed, so that what only the first ones have to prepare stays out
  // of the measurement.
  for (int i = 0; i < 3; i++) draw();
  for (auto _ : state) draw();
  state.counters["calls"] = batcher.DrawCalls();
  // The root hangs under the permanent tree, so without this the next case would draw these labels
  // as well.
  root->Destroy();
}
// Zero labels give the cost of an empty picture, to subtract from that of 300.
BENCHMARK(Interface)->Arg(0)->Arg(300)->Unit(benchmark::kMillisecond);
}  // namespace

int main(int argc, char** argv) {
  // SDL reads this hint when video starts, so it must be set before OpenWindow.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  benchmark::Initialize(&argc, argv);
  if (!OpenWindow("bench", 1334, 750)) return 1;
  Screen::SetPixels(WindowPixels());
  benchmark::RunSpecifiedBenchmarks();
}
