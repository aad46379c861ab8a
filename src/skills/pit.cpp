// No content uses this yet.
#include "engine/animation/tween.h"
#include "engine/prefab.h"

// On effects that leave a mark on the ground: it stays for a while, fades, and is gone.
class Pit : public Component {
 public:
  float delayTime = 1, showTime = 0.2f;  // seconds

  void OnFirstFrame() override {
    Tween::Fade(node, 0, showTime).Delay(delayTime);
    node->DestroyAfter(delayTime + showTime);
  }

  FIELDS(delayTime, showTime)
};

COMPONENT(Pit);
