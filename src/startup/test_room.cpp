/*
 * Opens a chosen room by way of two events. OpenAtStart notes the name and subscribes;
 * GameInitComplete then leads to Enter, which loads the profile, starts a battle and enters the
 * room. EnterRoom puts monsters into a room that appoints none itself. From then on TestKeys reads
 * the number keys in each picture and strikes through ReduceHp.
 */
#include "startup/test_room.h"

#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "engine/input.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "startup/screenshot_capture.h"
#include "ui/windows/loading.h"

namespace {
// Kept here because Enter runs after OpenAtStart has returned, and a plain function pointer can't
// carry the name along.
std::string wantedRoom;

void PutMonsters(Ptr<MapRoom> room) {
  constexpr uint32_t monsters[] = {1001, 1002, 1003, 1004, 1005};
  const List<LVector2>& cells = room->mapScene->monsterPos;
  for (int i = 0; i < cells.Count(); i++) {
    // The cells count from the room's own corner, so its offset is added before they become a
    // world position.
    LVector2 pos = MapManager::GetPos(cells[size_t(i)] + LVector2(room->offsetX, room->offsetY));
    // One monster for each cell, with the ids taken in turn: the seventh cell, i = 6, gets 1002.
    ActorFactory::CreateActor(monsters[size_t(i) % std::size(monsters)], pos, CampType::Monster, room);
  }
}

struct Strike {
  Key key;
  bool isAtHero;
  const char* damage;
  uint32_t element;
  const char* buffs;
};
// In each row the number before the underscore is the same as the element; keep the two in step.
constexpr Strike strikes[] = {{Key::Number4, false, "1_40", 1, "10101"}, {Key::Number5, false, "2_30", 2, "10201"},
                              {Key::Number6, false, "5_30", 5, "10301"}, {Key::Number7, false, "4_30", 4, "10701"},
                              {Key::Number8, false, "3_500", 3, ""},     {Key::Number9, true, "0_260", 0, ""}};

// Number keys strike the nearest monster or the hero; 0 heals or revives him.
class TestKeys : public Component {
 public:
  void Update() override {
    Ptr<ActorPlayer> hero = ClientData::actorPlayer;
    if (!hero || hero->isRemove) return;
    if (Input::KeyDown(Key::Number0)) hero->actorData->isDead ? hero->Revive() : hero->AddHp(200);
    for (const Strike& strike : strikes)
      if (Input::KeyDown(strike.key)) Hit(hero, strike);
  }

 private:
  void Hit(Ptr<ActorPlayer> hero, const Strike& strike) {
    constexpr int reach = 5;
    // Needed for both kinds of strike: the foe is struck by the keys 4 to 8, and is the sender for
    // key 9.
    Ptr<ActorBase> foe = BattleUtil::FindEnemy(hero, hero->logicPosition, reach);
    Ptr<ActorBase> struck = strike.isAtHero ? Ptr<ActorBase>(hero) : foe;
    if (!struck) return;
    // Points away from the hero. For key 9 both positions are the same, and the difference is
    // zero.
    LVector2 way = (struck->logicPosition - hero->logicPosition).Normalized();
    struck->ReduceHp(strike.isAtHero ? foe : hero, strike.damage, strike.element, way, 0, strike.buffs, "700");
  }
};

void Enter() {
  // Comes first, because the next line already reads the profile.
  LocalData::Init();
  if (LocalData::userData->nickname().empty()) LocalData::userData->set_nickname("Pip");
  GameLogic::StartBattle(1);
  ClientData::Init(true);
  // In the tutorial, Dialogue::MustListen could hold the hero up while someone speaks.
  GameData::isGuide = false;
  MapManager::EnterTestRoom(wantedRoom);
  SceneTree::Permanent()->Add<TestKeys>();
  SceneTree::Permanent()->Add<ScreenshotCapture>();
}

void OnEnterRoom(const EventData& event) {
  Ptr<MapRoom> room = event.data.Get<Ptr<MapRoom>>();
  if (room->mapSceneAsset.appointMonsters.IsEmpty()) PutMonsters(room);
}
}  // namespace

void TestRoom::OpenAtStart(const std::string& name) {
  wantedRoom = name;
  GameData::isDeveloper = true;
  if (Loading::Instance) Loading::Instance->node->SetActive(false);
  EventSystem::AddEvent(
      EventType::GameInitComplete, +[](const EventData&) { Enter(); });
  // Subscribed before Enter can run, so the first room's event isn't missed.
  EventSystem::AddEvent(EventType::EnterRoom, &OnEnterRoom);
}
