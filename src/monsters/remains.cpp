// On the figure of a foe: what it bursts into when it is beaten.
#include "actors/hero/skill_manager.h"
#include "core/services/animation_name.h"
#include "engine/animation/animator.h"
#include "engine/prefab.h"
#include "engine/time.h"

class Remains : public Component {
 public:
  std::string effect;
  float collapse = 0.3f;  // seconds into its last gesture
  FIELDS(effect, collapse)

  void OnCreated() override { animator = node->GetInChildren<Animator>(); }

  void Update() override {
    bool isDying =
        animator && (animator->state == AnimationName::Death || animator->state == AnimationName::DeathExplosion);
    float before = std::exchange(dyingTime, isDying ? dyingTime + Time::delta : 0);
    if (before >= collapse || dyingTime < collapse) return;
    Vec3 at = node->WorldPosition();
    SkillManager::ShowEffect(at.x, at.y, effect, 1);
  }

 private:
  Handle<Animator> animator;
  float dyingTime = 0;
};
COMPONENT(Remains);
