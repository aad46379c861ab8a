#include "ui/effects/sprite_animation.h"

#include "engine/time.h"

COMPONENT(ImageAnimation);
COMPONENT(SpriteAnimation);
COMPONENT(SpriteAnimation1);

void ImageAnimation::Update() {
  if (Time::now <= time || sprites.empty()) return;
  time = Time::now + interval;
  image->sprite = sprites[index];
  index = (index + 1) % sprites.size();
}

void SpriteAnimation1::Update() {
  if (Time::now <= time || sprites.empty()) return;
  time = Time::now + interval;
  spriteRenderer->sprite = sprites[index];
  index = (index + 1) % sprites.size();
}

void SpriteAnimation::Update() {
  if (Time::now <= time || index >= sprites.size()) return;
  time = Time::now + frameInterval;
  image->sprite = sprites[index++];
  if (loop) index %= sprites.size();
}
