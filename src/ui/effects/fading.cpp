// Things that fade in, out, or there and back.
#include "engine/animation/tween.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {
template <class Shown>
Tween& FadeColor(Shown* shown, float from, float to) {
  // Sets the starting alpha at once, without waiting for the tween's first step. Both writes
  // replace the whole color, so a tint set on the node turns white.
  shown->color = {1, 1, 1, from};
  return Tween::Value(shown, from, to, 1, [shown](float alpha) { shown->color = {1, 1, 1, alpha}; });
}

class TweenAlphaImage : public Component {
 public:
  void OnCreated() override { FadeColor(node->Get<Image>(), 1, 0).Loops(-1); }
};

class TweenAlphaRender : public Component {
 public:
  void OnCreated() override { FadeColor(node->Get<SpriteRenderer>(), 1, 0); }
};

class TweenAlphaRender2 : public Component {
 public:
  void OnCreated() override { FadeColor(node->Get<SpriteRenderer>(), 0, 1); }
};

class TweenAlphaTxt : public Component {
 public:
  // Transparent from creation, until the first showing starts the fade.
  void OnCreated() override { node->Get<Text>()->color = {1, 1, 1, 0}; }
  void OnShown() override {
    // The flag stays set, so showing the text again doesn't start a second tween on the same
    // color.
    if (!std::exchange(isFading, true)) FadeColor(node->Get<Text>(), 0, 1).Ease(Easing::Linear).Loops(-1);
  }

 private:
  bool isFading = false;
};

COMPONENT(TweenAlphaImage);
COMPONENT(TweenAlphaRender);
COMPONENT(TweenAlphaRender2);
COMPONENT(TweenAlphaTxt);
}  // namespace
