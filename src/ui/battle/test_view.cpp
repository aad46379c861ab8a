#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/hero/actor_player.h"
#include "data/player/client_data.h"
#include "engine/ui/input_field.h"
#include "map/grid/map_grid.h"
#include "ui/framework/base_view.h"

// In the test room: a developer types an actor's id, and that one appears beside the hero.
class TestView : public BaseView {
 public:
  Handle<InputField> inputField;

  void CreateMonster() {
    uint32_t actorId = 0;
    if (!ParseField(inputField->GetText(), actorId) || !ActorCFG::items.ContainsKey(actorId)) return;
    LVector2 pos = MapManager::FindDropPos(ClientData::actorPlayer->logicPosition, 1);
    ActorFactory::CreateActor(actorId, pos, CampType::Camp2, ClientData::actorData->mapRoom);
  }

  MORE_FIELDS(BaseView, inputField)
  MORE_OPERATIONS(BaseView, CreateMonster)
};
COMPONENT(TestView);
