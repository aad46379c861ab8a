// What happens in a room when players come and go.
#include "actors/body/actor_data.h"
#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "core/services/camera_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/draws.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "map/doors/map_room_door.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "net/room.h"

namespace {
// PlacePlayers does nothing in a room of another type: no hero is set down and no content created
// from there.
bool ReceivesPlayers(RoomType type) {
  return type == RoomType::Birth || type == RoomType::Boss || type == RoomType::Chicken || type == RoomType::Score ||
         type == RoomType::Test;
}

bool IsEachForHimself(RoomType type) { return type == RoomType::Chicken || type == RoomType::Score; }

// PlacePlayers looks at ClientData::actorPlayer once the heroes stand, so the local one has to be
// stored here by then.
void FollowLocalHero(Ptr<ActorPlayer> hero) {
  ClientData::actorPlayer = hero;
  PlayerControl::TakeOver(hero);
  CameraManager::Instance()->SetTarget(hero);
}
}  // namespace

// The player's data outlive his body: what the last map left in them is cleared first, then the
// new body is created from them. mapRoom must point here, since IsWatched goes by it.
void MapRoom::PlacePlayer(Ptr<ActorData> player, LVector2 pos) {
  player->GetUp();
  player->isDead = player->isFalling = player->isGiveup = false;
  // This has to come before CreatePlayer; later it would also wipe the holds that his buffs have
  // just taken.
  for (Holds* holds : {&player->isForbid, &player->isFrozen, &player->isDizzy, &player->isStay, &player->isImmune,
                       &player->isHidden, &player->isCarried})
    holds->Clear();  // buffs that he brings along take hold of the new body
  player->mapRoom = this;
  player->actionItem = nullptr;  // it lay on the last map
  player->sceneEventType = SceneEventType::None;
  // With multFlagIndex 2 a player gets camp 2 in a Chicken or Score room, but Camp1 in a Boss
  // room.
  int32_t camp = IsEachForHimself(roomType) ? int32_t(player->multFlagIndex) : CampType::Camp1;
  Ptr<ActorPlayer> hero = ActorFactory::CreatePlayer(player, pos, camp, this);
  if (player->uid == Room::uid) FollowLocalHero(hero);
}

// Each one on a birth cell of his own.
void MapRoom::PlacePlayers() {
  if (!ReceivesPlayers(roomType)) return;
  // A room without birth cells lets players start on its walkable ones.
  List<LVector2> cells = mapScene->birthPos.IsEmpty() ? mapScene->walkableList : mapScene->birthPos;
  for (Ptr<ActorData> player : GameData::actorDatas) {
    if (player->isLeave) continue;
    PlacePlayer(player, MapManager::GetPos(LevelCell(TakeAnyOf(cells))));
  }
  if (ClientData::actorPlayer) Enter(ClientData::actorPlayer->logicPosition);
  const auto& players = GameData::actorDatas;
  // Creating the content takes an actor, so a room with no players at all is not created here.
  if (!players.IsEmpty()) EnterCreate(AnyOf(players)->actorBase);
}

void MapRoom::EnterCreate(Ptr<ActorBase> actor) {
  isEnter = true;
  // The flag is set before anything is created, so the content comes once even if creating it
  // leads back here. isEnter and the event below repeat at each call.
  if (!std::exchange(isCreate, true)) {
    CreateAppoint();
    CreateContent(actor);
  }
  EventSystem::DispatchEvent(EventType::EnterInRoom, Ptr<MapRoom>(this));
}

void MapRoom::CreateContent(Ptr<ActorBase> actor) {
  if (roomType == RoomType::Normal) {
    mapScene->monsterPos =
        ActorFactory::CreateMonsterGroup(normalMonsterGroup, mapScene->monsterPos, this, worldBossId);
  } else if (roomType == RoomType::Cage) {
    LockCage(actor);
    CageStart();
  } else if (roomType == RoomType::Chicken) {
    ChickenStart();
  } else if (roomType == RoomType::Altar) {
    BattleFeedback::SoundOfKeyInSight(actor->logicPosition, Sounds::Altar);
  }
}

// The fog opens in a circle around pos, and the units are shown before listeners hear of the
// event. A room without a scene or mask is still lit and announced.
void MapRoom::Enter(LVector2 pos) {
  if (mapScene && mapScene->roomMask) mapScene->roomMask->ChangeStatus(true, pos.ToVector3().XY());
  SetLit(true);
  EventSystem::DispatchEvent(EventType::EnterRoom, Ptr<MapRoom>(this));
}

bool MapRoom::IsWatched() const {
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isLeave && player->mapRoom.get() == this) return true;
  return false;
}

// Whoever leaves must already have another mapRoom or isLeave set; otherwise IsWatched still finds
// him here, and the room stays lit with its fog open.
void MapRoom::Leave(LVector2 pos) {
  if (IsWatched()) return;
  if (mapScene && mapScene->roomMask) mapScene->roomMask->ChangeStatus(false, pos.ToVector3().XY());
  SetLit(false);
}

// With his room goes what he still saw behind its doors.
void MapRoom::Forsake(LVector2 pos) {
  Leave(pos);
  for (Ptr<MapRoomDoor> door : mapRoomDoor) door->LeaveRoom(this);
}

// Players are passed over: the light of a room neither shows nor hides them.
void MapRoom::SetLit(bool isLit) {
  this->isLit = isLit;
  for (auto& [camp, units] : allUnits)
    for (Ptr<ActorBase> unit : units)
      if (!As<ActorPlayer>(unit)) ShowUnit(*unit, isLit);
}

// All rooms are one holder, so nobody takes the hold of his last room along.
void MapRoom::ShowUnit(ActorBase& unit, bool isShown) { unit.SetVisible(isShown, &roomDic); }
