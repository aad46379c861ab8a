// Pictures shown in turn, on engine time.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/image.h"

// An interface image with a slow change of pictures, without end.
class ImageAnimation : public Component {
 public:
  float interval = 0.5f;
  std::vector<const Sprite*> sprites;
  Handle<Image> image;
  size_t index = 0, count = 0;
  double time = 0;

  void OnCreated() override;
  void Update() override;

  FIELDS(interval, sprites)
};

// The same on a sprite of the world.
class SpriteAnimation1 : public Component {
 public:
  float interval = 0.5f;
  std::vector<const Sprite*> sprites;
  Handle<SpriteRenderer> spriteRenderer;
  size_t index = 0, count = 0;
  double time = 0;

  void OnCreated() override;
  void Update() override;

  FIELDS(interval, sprites)
};

// A film: starts anew whenever it is shown. A Figure on the node moves by itself and needs no sprites; only its colour
// is changed here.
class SpriteAnimation : public Component {
 public:
  bool loop = true;
  float frameInterval = 0.08f;
  std::vector<const Sprite*> sprites;
  Handle<Image> image;
  size_t index = 0, count = 0;
  double time = 0;

  void OnCreated() override;
  void OnShown() override { index = 0; }
  void Update() override;
  void ChangeColor(float r, float g, float b, float a);

  FIELDS(loop, frameInterval, sprites)
};
