#include "map/level/map_manager.h"

#include "actors/body/actor_data.h"
#include "actors/commands/player_control.h"
#include "actors/hero/actor_player.h"
#include "core/contacts/collider2d.h"
#include "core/services/camera_manager.h"
#include "core/services/windows.h"
#include "core/simulation/action_manager.h"
#include "core/simulation/base_object.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/profile_lists.h"
#include "data/tables/item_tables.h"
#include "data/tables/world_tables.h"
#include "map/doors/map_room_door.h"
#include "map/rooms/map_room.h"

namespace {
// Until the next hero stands, nobody points to the last one.
void LetGoOfHero() {
  PlayerControl::TakeOver(nullptr);
  CameraManager::Instance()->SetTarget(Ptr<BaseObject>());
}

// Silently: nothing bursts, drops or hatches, and no timer of this map reaches the next one.
void RemoveAllObjects() {
  while (!GameData::baseObjects.IsEmpty()) {
    Ptr<BaseObject> object = GameData::baseObjects.Last();
    GameData::baseObjects.RemoveAt(size_t(GameData::baseObjects.Count() - 1));
    GuardRule("removal of", typeid(*object), [&] { object->LeaveSimulation(); });
  }
  ActionManager::Instance().Clear();
  Collider2DManager::Kill();
}
}  // namespace

void MapManager::Clear() {
  Windows::ShowLoading();
  Windows::CloseAll();
  CameraManager::Instance()->ShowSkyBox(false);
  RemoveAllObjects();
  RemoveAllRooms();
  for (Ptr<ActorData> player : GameData::actorDatas) {
    player->moveState = false;
    player->moveDirect = LVector2::zero;
    player->itemCD.Clear();
  }
  LetGoOfHero();
  BeginAnew(Lifetime::Map);
  GameLogic::isPause.Set(true, &allRoomList);  // until the next ones are built
}

// Also the doors that only their rooms know: none may hear the events of the next map.
void MapManager::RemoveAllRooms() {
  for (Ptr<MapRoomDoor> door : mapRoomDoorList) door->Kill();
  mapRoomDoorList.Clear();
  for (auto& [id, room] : MapRoom::roomDic)
    for (Ptr<MapRoomDoor> door : room->mapRoomDoor) door->Kill();
  MapRoom::roomDic.Clear();
  allRoomList.Clear();
}

uint32_t MapManager::SubLevelCount() {
  // Until a player has used his first world key, his first level stays short.
  constexpr uint32_t firstSubLevels = 4;
  bool isFirst = currLevel == 1 && !GameData::isMultPlayer;
  if (isFirst && !Contains(LocalData::userData->usedworldkeys(), ItemId::FirstWorldKey)) return firstSubLevels;
  return LevelCFG::items[currLevel].LevelNum;
}

uint32_t MapManager::GetGiftId(int giftType) {
  if (giftType == GiftType::Little) return currWorldLevelVo->ChestPoor;
  return giftType == GiftType::Middle ? currWorldLevelVo->ChestNormal : currWorldLevelVo->ChestRare;
}

bool MapManager::IsBetweenGates() {
  return (sceneType == SceneType::Level || sceneType == SceneType::Boss) && !GameData::isGameOver;
}
