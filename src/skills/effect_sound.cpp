#include "actors/body/battle_feedback.h"
#include "core/services/audio_manager.h"
#include "core/simulation/game_data.h"
#include "engine/prefab.h"

// On effects that are heard as well, unless they are out of sight: a bomb bursts long after its skill has sounded.
// Behind the results a room goes on unheard.
class EffectSound : public Component {
 public:
  std::string sound;
  void OnShown() override { isDue = !GameData::isGameOver; }  // it has no place yet
  void Update() override {
    if (std::exchange(isDue, false) && AudioManager::IsInSight(node->WorldPosition().XY()))
      BattleFeedback::Sound(sound);
  }
  FIELDS(sound)

 private:
  bool isDue = false;
};

COMPONENT(EffectSound);
