/*
 * Sets up a gate to the next level, opens it when its goal is met and takes the heroes who touch
 * it. SetData blocks two cells and subscribes to two room events; their handlers test the goal and
 * call UpdateStatus, which frees the cells. UpdateLogic then lets the collider work, and
 * ColliderEnter hands a hero on. The door list and the main door are shared by the gates of a map,
 * so OnRemoved must undo what SetData registered.
 */
#include "map/doors/next_level_door.h"

#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/body/view_factory.h"
#include "actors/hero/actor_player.h"
#include "core/contacts/collider2d.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "map/doors/next_door.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"

void NextLevelDoor::SetData(LevelType type, LVector2 pos) {
  isStatic = true;
  levelType = type;
  SetPosition(pos);
  grid = MapManager::GetGrid(pos);
  // The gate covers its own cell and the one to its right; UpdateStatus has to change the same
  // pair.
  for (LVector2 cell : {grid, grid + LVector2(1, 0)}) {
    MapManager::SetPathData(cell, false);
    MapManager::mapObstacles.Add(MapManager::Key(cell));
  }
  layer = LayerType::Terrain;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  m_collider2DBase->SetSize(0.4_lf, 0.2_lf, 0.1_lf, 0.2_lf);
  m_collider2DBase->enable = false;
  doorList.Add(this);
  // The first gate to be set up takes the search goal and announces it as not yet reached; later
  // ones keep KillAllMonster.
  if (!mainDoor) {
    mainDoor = this;
    doorType = DoorType::FindAllRoom;
    EventSystem::DispatchEvent(EventType::UpdateMainDoorStatus, GateGoal{doorType, false});
  }
  EventSystem::AddEvent(EventType::EnterInRoom, {this, &NextLevelDoor::OnEnterInRoom});
  EventSystem::AddEvent(EventType::KillRoomMonster, {this, &NextLevelDoor::OnKillRoomMonster});
  LoadView();
}

void NextLevelDoor::LoadView() {
  std::string name = levelType == LevelType::Boss ? "Door/NextDoorBoss" : "Door/NextDoor";
  ResourceManager::Instance()->LoadMapItem(name, [this](const Prefab* look) {
    if (!look || isRemove) return;
    view = look->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
    auto* door = view->Get<NextDoor>();
    if (!door) return;
    door->LoadAssets(levelType);
    gate = door->gate;
  });
}

void NextLevelDoor::UpdateStatus(bool open) {
  if (open == isOpen) return;
  isOpen = open;
  for (LVector2 cell : {grid, grid + LVector2(1, 0)}) {
    MapManager::SetPathData(cell, open);
    if (open) MapManager::mapObstacles.Remove(MapManager::Key(cell));
    else MapManager::mapObstacles.Add(MapManager::Key(cell));
  }
  if (gate) gate->SetActive(!open);
}

// It takes nobody while a cage is shut: he would be called there out of the gate, unseen and held.
void NextLevelDoor::UpdateLogic() {
  BaseObject::UpdateLogic();
  // Worked out anew on each tick, so a cage that shuts after the gate opened switches the collider
  // off again.
  m_collider2DBase->enable = isOpen && !MapRoom::IsAnyShut();
}

void NextLevelDoor::OnEnterInRoom(const EventData& event) {
  // The room is compared first, so isLoadTip is used up by the first visit to this gate's own
  // room, not by a visit to another.
  bool isFirstSight = event.data.Get<Ptr<MapRoom>>() == mapRoom && !std::exchange(isLoadTip, true);
  if (isFirstSight && levelType != LevelType::Boss) ViewFactory::CreateDoorTip(view, int(levelType), doorType);
  // Entering a room can itself complete the kill goal, because IsAllBeaten also asks that the
  // rooms it counts have been entered.
  OnKillRoomMonster(event);
  if (doorType != DoorType::FindAllRoom || !IsAllFound()) return;
  UpdateStatus(true);
  EventSystem::DispatchEvent(EventType::UpdateMainDoorStatus, GateGoal{doorType, true});
}

void NextLevelDoor::OnKillRoomMonster(const EventData&) {
  if (doorType == DoorType::KillAllMonster && IsAllBeaten()) UpdateStatus(true);
}

bool NextLevelDoor::IsAllFound() {
  for (auto& [id, room] : MapRoom::roomDic)
    if (room->roomType != RoomType::Hide && !room->isEnter) return false;
  return true;
}

bool NextLevelDoor::IsAllBeaten() {
  for (auto& [id, room] : MapRoom::roomDic) {
    if (room->roomType == RoomType::Shop || room->roomType == RoomType::Altar || room->roomType == RoomType::Hide)
      continue;
    // A room with nobody alive still counts as unbeaten while its cage group holds something, or
    // before it has been entered.
    if (!room->isEnter || room->HasLivingMonsters() || !room->cageMonsterGroup.IsEmpty()) return false;
  }
  return true;
}

void NextLevelDoor::ColliderEnter(Ptr<Collider2DBase> other) {
  Ptr<ActorPlayer> hero = As<ActorPlayer>(other->owner);
  if (!hero) return;
  hero->isGhost = false;
  hero->StopActing();
  // These holds are made in the name of this door. HasTaken finds a waiting hero by asking
  // isHidden for a holder from doorList.
  hero->SetForbid(true, this);
  hero->SetVisible(false, this);
  hero->actorData->isImmune.Set(true, this);
  BattleUtil::DoorEnterNext(hero, levelType);
}

bool NextLevelDoor::HasTaken(const ActorData& hero) {
  for (Ptr<NextLevelDoor> door : doorList)
    if (hero.isHidden.IsHeldBy(door.get())) return true;
  return false;
}

void NextLevelDoor::OnRemoved() {
  if (mainDoor == this) mainDoor = nullptr;
  doorList.Remove(Ptr<NextLevelDoor>(this));
  EventSystem::RemoveEvent(EventType::EnterInRoom, {this, &NextLevelDoor::OnEnterInRoom});
  EventSystem::RemoveEvent(EventType::KillRoomMonster, {this, &NextLevelDoor::OnKillRoomMonster});
}
