/*
 * Moves an image on to its next sprite once the frame interval has passed.
 */
#include "ui/effects/sprite_animation.h"

COMPONENT(ImageAnimation);
COMPONENT(SpriteAnimation);
COMPONENT(SpriteAnimation1);

void SpriteAnimation::Update() {
  // An empty list returns here too, so the modulo below never divides by zero.
  if (Time::now <= time || index >= sprites.size()) return;
  time = Time::now + frameInterval;
  image->sprite = sprites[index++];
  if (loop) index %= sprites.size();
}
