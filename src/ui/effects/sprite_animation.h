// Pictures that follow each other.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"

// On an image of the interface, for ever.
class ImageAnimation : public Component {
 public:
  float interval = 0.5f;  // seconds a picture
  std::vector<const Sprite*> sprites;

  void OnCreated() override { image = node->Get<Image>(); }
  void Update() override;
  FIELDS(interval, sprites)

 private:
  Handle<Image> image;
  size_t index = 0;
  double time = 0;  // when the next picture is due
};

// The same in the world.
class SpriteAnimation1 : public Component {
 public:
  float interval = 0.5f;
  std::vector<const Sprite*> sprites;

  void OnCreated() override { spriteRenderer = node->Get<SpriteRenderer>(); }
  void Update() override;
  FIELDS(interval, sprites)

 private:
  Handle<SpriteRenderer> spriteRenderer;
  size_t index = 0;
  double time = 0;
};

// On an image from its start each time it is shown; once only, it stays on its last picture.
class SpriteAnimation : public Component {
 public:
  bool loop = true;
  float frameInterval = 0.08f;
  std::vector<const Sprite*> sprites;

  void ChangeColor(float r, float g, float b, float a) {
    if (auto* picture = node->Get<Drawable>())
      picture->SetColor({r, g, b, a});  // an image, or a figure that moves itself
  }

  void OnCreated() override { image = node->Get<Image>(); }
  void OnShown() override { index = 0; }
  void Update() override;
  FIELDS(loop, frameInterval, sprites)

 private:
  Handle<Image> image;
  size_t index = 0;
  double time = 0;
};
