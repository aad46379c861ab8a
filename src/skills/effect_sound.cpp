#include "actors/body/battle_feedback.h"
#include "engine/prefab.h"

// On effects that are heard as well: a bomb bursts long after its skill has sounded.
class EffectSound : public Component {
 public:
  std::string sound;
  void OnFirstFrame() override { BattleFeedback::Sound(sound); }
  FIELDS(sound)
};

COMPONENT(EffectSound);
