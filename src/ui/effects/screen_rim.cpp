// A colour that closes in from the screen's rim. Its clear middle is not painted at all.
#include <numbers>

#include "core/services/camera_manager.h"
#include "engine/drawable.h"
#include "engine/graphics/batcher.h"
#include "engine/prefab.h"
#include "engine/screen.h"

namespace {
class ScreenRim : public Drawable {
 public:
  Color color;
  Vec2 cover;  // on the smallest screen; it grows with what a wider or taller one shows of the world

  void Draw(Batcher& batcher, const Affine& world, float alpha) override {
    struct Ring {
      float radius, alpha;  // 1: half the cover
    };
    constexpr Ring rings[] = {{0.86f, 0}, {1.08f, 0.35f}, {1.44f, 1}, {6, 1}};
    constexpr int steps = 24;
    // A boss may have drawn the camera away from the hero who bears it.
    CameraManager* camera = CameraManager::Instance();
    Vec2 middle = camera ? camera->mainCamera->node->WorldPosition().XY() : world.Apply({});
    Vec2 half = cover * Vec2{Screen::Size().x / Screen::smallest.x, Screen::Size().y / Screen::smallest.y} * 0.5f;
    auto corner = [&](Ring ring, int step) {
      float angle = 2 * std::numbers::pi_v<float> * float(step) / steps;
      Vertex vertex{middle + half * Vec2{std::cos(angle), std::sin(angle)} * ring.radius, {}, {}};
      PutColor(color * Color{1, 1, 1, alpha * ring.alpha}, false, vertex.color);
      return vertex;
    };
    for (size_t i = 1; i < std::size(rings); i++)
      for (int step = 0; step < steps; step++)
        batcher.Quad({corner(rings[i - 1], step), corner(rings[i], step), corner(rings[i], step + 1),
                      corner(rings[i - 1], step + 1)},
                     batcher.White());
  }

  FIELDS(color, cover, layer, order)
};

COMPONENT(ScreenRim);
}  // namespace
