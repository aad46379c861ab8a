// The ways out of the camp and of the tutorial, and what hangs in the camp at certain seasons.
#include "actors/hero/actor_player.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "engine/zone.h"
#include "map/level/map_manager.h"
#include "net/online/message_handler.h"
#include "net/services/platform_services_manager.h"

namespace {
// Only the player's own hero leaves by it, and only once: other heroes and visitors have bodies too.
class SceneExit : public Component {
 public:
  void OnCreated() override {
    node->Get<Zone>()->onEnter = [this](Zone& other) {
      Ptr<ActorPlayer> hero = ClientData::actorPlayer;
      // The order matters: the exit is marked as used last, after the hero has been recognised, so
      // a visitor who walks in doesn't use it up.
      if (hero && hero->view == other.node && !std::exchange(isUsed, true)) Leave();
    };
  }

 private:
  virtual void Leave() = 0;
  bool isUsed = false;
};

class EnterMapFromHome : public SceneExit {
  void Leave() override {
    MessageHandler::SendMove();
    PlatformServicesManager::LogEvent("StartBattle_Enter");
    MapManager::EnterRoguelike(false);
  }
};

class EnterMapFromGuide : public SceneExit {
  void Leave() override {
    PlatformServicesManager::LogEvent("GuideOver");
    // Flag and save come before the run starts, so a game that is closed during the run still has
    // the tutorial behind it.
    LocalData::userData->add_flags(GameOldProto::GuideOver);
    GameData::isGuide = false;
    LocalData::SaveUserData();
    MapManager::EnterRoguelike(false);
  }
};

// The numbers start at 1 and follow the order of the keys in IsInSeason; a new season has to be
// added to both, and to the range check there.
enum class CityDecorateType { BodyKing = 1, Hallowmas, Christmas, Spring };

class CityDecorateShow : public Component {
 public:
  // Starts as 0, which is none of the seasons.
  CityDecorateType _type{};

  void OnShown() override { node->SetActive(IsInSeason()); }
  FIELDS(_type)

 private:
  bool IsInSeason() const {
    constexpr const char* keys[] = {Tuning::BodyKingDecorations, Tuning::HallowmasDecorations,
                                    Tuning::ChristmasDecorations, Tuning::SpringDecorations};
    bool isKnown = _type >= CityDecorateType::BodyKing && _type <= CityDecorateType::Spring;
    // The range is checked before the list is indexed: Christmas, 3, reads keys[2], while 0 or 5
    // would read outside of it and take the parameter for unknown decorations.
    bool isOn = ParameterUInt(isKnown ? keys[int(_type) - 1] : Tuning::UnknownDecoration) == 1;
    // BodyKing and unknown types stay hidden even if their parameter is 1.
    return isOn && isKnown && _type != CityDecorateType::BodyKing;
  }
};

COMPONENT(EnterMapFromHome);
COMPONENT(EnterMapFromGuide);
COMPONENT(CityDecorateShow);
}  // namespace
