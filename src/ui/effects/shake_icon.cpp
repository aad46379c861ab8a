/*
 * Components that keep a node moving by themselves: one shakes it on a timer in Update, the others
 * by a routine, a turn in each frame or a looping tween.
 */
#include "ui/effects/shake_icon.h"

#include "engine/animation/tween.h"
#include "engine/prefab.h"
#include "engine/routine.h"
#include "engine/time.h"

namespace {
constexpr double secondsBetweenShakes = 5;

// Trembles every three seconds.
class Shake : public Component {
 public:
  void OnShown() override { StartRoutine(this, Tremble()); }

 private:
  Routine Tremble() {
    for (;;) {
      // The wait comes first, so the node rests for three seconds after it is shown.
      co_await Wait(3);
      Tween::ShakeRotation(node, 0.5f, 90, 10);
    }
  }
};

// Turns clockwise.
class Rotation : public Component {
 public:
  void Update() override { node->euler.z -= 4; }
};

// Bobs up and down.
class JumpMove : public Component {
 public:
  void OnFirstFrame() override { Tween::Move(node, {node->position.x, 0.26f}, 1).Loops(-1); }
};

COMPONENT(Shake);
COMPONENT(Rotation);
COMPONENT(JumpMove);
}  // namespace

COMPONENT(ShakeIcon);

// Counts anew from each showing, so time spent hidden brings no shake at once.
void ShakeIcon::OnShown() { shakeTime = Time::now + secondsBetweenShakes; }

void ShakeIcon::Update() {
  if (Time::now <= shakeTime) return;
  shakeTime = Time::now + secondsBetweenShakes;
  Shake();
}

void ShakeIcon::Shake() { Tween::ShakeRotation(node, 1, 30, 10); }
