/*
 * Paints the interface trees back to front. DrawInterface sets the camera, then a painter walks
 * down each tree, drawing a node's own components before its children and handing down place and
 * opacity. The clip rectangle is the painter's shared state: a clipping node narrows it for its
 * children and then puts the outer one back.
 */
#include "engine/ui/interface_view.h"

#include "engine/drawable.h"
#include "engine/graphics/batcher.h"
#include "engine/guard.h"
#include "engine/prefab.h"
#include "engine/screen.h"
#include "engine/ui/pointer.h"

COMPONENT(ScreenRoot);

void ScreenRoot::Update() { node->SetSize(Screen::Size()); }

namespace {
constexpr float farAway = 1e6f;  // where lists park their unused cells

Rect Common(Rect a, Rect b) {
  float left = std::max(a.x, b.x), bottom = std::max(a.y, b.y);
  float right = std::min(a.x + a.width, b.x + b.width), top = std::min(a.y + a.height, b.y + b.height);
  // Rectangles that don't meet get a width or height of 0, and Draw then skips the children.
  return {left, bottom, std::max(0.f, right - left), std::max(0.f, top - bottom)};
}

class InterfacePainter {
 public:
  explicit InterfacePainter(Batcher& batcher_) : batcher(batcher_) {}

  void Draw(Node* node, const Affine& parentPlace, float alpha) {
    if (!node->IsActiveSelf() || std::abs(node->position.x) > farAway || std::abs(node->position.y) > farAway) return;
    alpha *= node->alpha;
    if (alpha <= 0) return;
    Affine place = parentPlace * node->Place();
    for (Component* component : node->Components())
      if (auto* drawable = dynamic_cast<Drawable*>(component))
        Guard([=] { return "drawing " + node->name; }, [&] { drawable->Draw(batcher, place, alpha); });
    std::optional<Rect> outer = clip;
    // Set after the node's own components are drawn, so it cuts only the children.
    if (node->clips) Clip(place, node->LocalRect());
    if (!clip || (clip->width > 0 && clip->height > 0))
      for (Node* child : node->Children()) Draw(child, place, alpha);
    if (clip != outer) batcher.SetClip(clip = outer);
  }

 private:
  void Clip(const Affine& place, Rect rect) {
    Affine toPixels = Screen::ToPixels() * place;
    Vec2 low = toPixels.Apply({rect.x, rect.y}), high = toPixels.Apply({rect.x + rect.width, rect.y + rect.height});
    // Rounds the edges and not the width, so that rectangles sharing an edge still meet: 0.4 to
    // 10.6 becomes 0 to 11.
    Rect pixels{std::round(low.x), std::round(low.y), std::round(high.x) - std::round(low.x),
                std::round(high.y) - std::round(low.y)};
    clip = clip ? Common(*clip, pixels) : pixels;
    batcher.SetClip(clip);
  }

  Batcher& batcher;
  std::optional<Rect> clip;
};
}  // namespace

void DrawInterface(Batcher& batcher) {
  Vec2 size = Screen::Size();
  // On a screen 800 wide, x = 400 becomes 1, the right edge; 0 is the middle.
  batcher.SetCamera({2 / size.x, 0, 0, 2 / size.y, 0, 0});
  InterfacePainter painter(batcher);
  for (Node* root : InterfaceRoots()) painter.Draw(root, root->Parent()->WorldPlace(), 1);
}
