// Pictures that follow each other.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "engine/time.h"
#include "engine/ui/image.h"

// For ever, on a picture of the interface or of the world.
template <class Picture>
class EndlessAnimation : public Component {
 public:
  float interval = 0.5f;  // seconds a sprite
  std::vector<const Sprite*> sprites;

  void OnCreated() override { picture = node->Get<Picture>(); }
  void Update() override {
    if (Time::now <= time || sprites.empty()) return;
    time = Time::now + interval;
    picture->sprite = sprites[index];
    index = (index + 1) % sprites.size();
  }
  FIELDS(interval, sprites)

 private:
  Handle<Picture> picture;
  size_t index = 0;
  double time = 0;  // when the next sprite is due
};
class ImageAnimation : public EndlessAnimation<Image> {};
class SpriteAnimation1 : public EndlessAnimation<SpriteRenderer> {};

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
