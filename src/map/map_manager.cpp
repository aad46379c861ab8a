/*
 * Takes the loaded map down so that the next one starts empty. Clear drops the grids, rooms,
 * windows and colliders, then removes objects and doors, and at the end stops the players and
 * forgets the walkable cells. It leaves GameLogic::isPause set, and nothing here lifts it again.
 */
#include "map/map_manager.h"
#include "core/base_object.h"
#include "core/camera_manager.h"
#include "core/collider2d.h"
#include "core/game_data.h"
#include "core/game_logic.h"
#include "data/client_data.h"
#include "map/map_room.h"
#include "map/map_room_door.h"
#include "map/scene_manager.h"
#include "ui/framework/window_manager.h"
#include "ui/windows/loading.h"

void MapManager::Clear() {
  mapGird.Clear();
  allRoomList.Clear();
  levelOver = false;
  SceneManager::Clear();
  if (Loading::Instance) Loading::Instance->ResetLoading();
  ClientData::elements.Clear();
  if (ClientData::actorData) ClientData::actorData->itemCD.Clear();
  if (UIRoot::Instance) WindowManager::Instance()->CloseAllWindow();
  CameraManager::Instance()->ShowSkyBox(false);
  for (CellList* cells : {&mapObstacles, &mapWater, &mapDeepWater, &mapPoisonWater, &mapLava, &mapMud, &mapHole})
    cells->Clear();
  Collider2DManager::Kill();
  GameLogic::isPause = true;
  RemoveAllObjects();
  // Must come before roomDic is cleared, because the doors known only to their rooms are found
  // through it.
  RemoveAllDoors();
  MapRoom::roomDic.Clear();
  for (Ptr<ActorData> player : GameData::actorDatas) {
    player->moveState = false;
    player->moveDirect = LVector2::zero;
  }
  ClearPath();
}

// Also those that only their rooms know: none may hear the events of the next map.
void MapManager::RemoveAllDoors() {
  for (Ptr<MapRoomDoor> door : mapRoomDoorList) door->Kill();
  mapRoomDoorList.Clear();
  for (auto& [id, room] : MapRoom::roomDic)
    for (Ptr<MapRoomDoor> door : room->mapRoomDoor) door->Kill();
}

// Some kinds leave something behind when they are killed: pieces, ponds, monsters. None of it may reach the next map.
void MapManager::RemoveAllObjects() {
  // What a killed object leaves behind is met by the next round. Whatever is still there after the
  // third is taken out below without another Kill, so it can't leave anything more.
  for (int round = 0; round < 3; round++)
    for (int i = GameData::baseObjects.Count() - 1; i >= 0; i--) {
      // One Kill may take several objects off the list, so the index can lie past its end by now.
      // Going backwards keeps the removal of the current one from shifting those still to come.
      if (i >= GameData::baseObjects.Count()) continue;
      Ptr<BaseObject> object = GameData::baseObjects[i];
      GuardRule("removal of", typeid(*object), [&] { object->Kill(); });
    }
  for (Ptr<BaseObject> object : GameData::baseObjects) object->LeaveSimulation();
  GameData::baseObjects.Clear();
  Collider2DManager::Kill();
}
