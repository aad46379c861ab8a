/*
 * Steps through lists of sprites on a timer. Each component finds its target and counts its
 * pictures in OnCreated, so sprites added later aren't played.
 */
#include "ui/effects/frame_animation.h"

#include "engine/time.h"

COMPONENT(ImageAnimation);
COMPONENT(SpriteAnimation1);
COMPONENT(SpriteAnimation);

namespace {
// Whether the next picture is due; then the one after it is so an interval later.
bool IsPictureDue(double& time, float interval) {
  if (Time::now <= time) return false;
  // Counted from now, so a slow frame causes no rush to catch up: due at 1.0 with an interval of
  // 0.1 but seen at 1.25, the next waits until 1.35.
  time = Time::now + interval;
  return true;
}
}  // namespace

void ImageAnimation::OnCreated() {
  image = node->Get<Image>();
  count = sprites.size();
}

void ImageAnimation::Update() {
  // The timer is asked last because asking moves it on.
  if (count == 0 || !image || !IsPictureDue(time, interval)) return;
  image->sprite = sprites[index];
  index = (index + 1) % count;
}

void SpriteAnimation1::OnCreated() {
  spriteRenderer = node->Get<SpriteRenderer>();
  count = sprites.size();
}

void SpriteAnimation1::Update() {
  if (count == 0 || !spriteRenderer || !IsPictureDue(time, interval)) return;
  spriteRenderer->sprite = sprites[index];
  index = (index + 1) % count;
}

void SpriteAnimation::OnCreated() {
  image = node->Get<Image>();
  count = sprites.size();
}

void SpriteAnimation::Update() {
  if (index >= count || !image || !IsPictureDue(time, frameInterval)) return;
  image->sprite = sprites[index++];
  // Without loop the index stays at count and the last picture remains; with it, three pictures
  // run 0, 1, 2, 0.
  if (loop) index %= count;
}

void SpriteAnimation::ChangeColor(float r, float g, float b, float a) {
  if (auto* picture = node->Get<Drawable>()) picture->SetColor({r, g, b, a});
}
