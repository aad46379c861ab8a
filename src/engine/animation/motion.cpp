/*
 * Sets a node's scale, alpha and angle anew in each Update, from one clock and the look the node
 * had when first shown. Its place alone is changed by differences, through MoveAside.
 */
#include "engine/animation/motion.h"

#include "engine/time.h"

COMPONENT(Motion);

namespace {
float Swing(double timesASecond, double time) { return float(std::sin(timesASecond * time * 6.2831853)); }

// Slows down, and comes back from beyond its end.
float PopUp(float part) {
  // Peaks at about 1.1 with 0.42 left, then settles on exactly 1.
  float left = 1 - part;
  return 1 - left * left * (2.7f * left - 1.7f);
}
}  // namespace

void Motion::OnShown() {
  // Taken once: a later showing would find what the last Update left.
  if (!isStarted) scale = node->scale, turn = node->euler.z, alpha = node->alpha;
  isStarted = true;
  time = -delay;
  Update();
}

void Motion::Update() {
  time += Time::delta;
  float come = grow > 0 ? float(std::clamp(time / grow, 0.0, 1.0)) : float(time >= 0);
  float gone = last > 0 ? float(std::clamp((time - last) / std::max(fade, 0.01f), 0.0, 1.0)) : 0;
  Vec2 size = Between(Between(start, {1, 1}, PopUp(come)), end, gone);
  size = size * (1 + breathe.x * Swing(breathe.y, time));
  // Half the rate, as the absolute value makes two beats of each swing.
  size.x *= 1 - flap.x * std::fabs(Swing(flap.y / 2, time));
  node->scale = {scale.x * size.x, scale.y * size.y, scale.z};
  node->alpha = time < 0 ? 0 : alpha * (1 - gone);
  node->euler.z = float(turn - std::fmod(spin * time, 360));
  MoveAside(drift * float(std::max(time, 0.0)) + Vec2{0, bob.x * Swing(bob.y, time)});
}

// Its place is not its own: that also follows the screen's size.
void Motion::MoveAside(Vec2 way) {
  node->position = node->position + Vec3{way.x - aside.x, way.y - aside.y, 0};
  aside = way;
}
