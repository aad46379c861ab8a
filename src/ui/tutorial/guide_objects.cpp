/*
 * Turns what happens in the tutorial room into UpdateGuideStep events. A trigger shuts its cells
 * when it is set up and opens them again when it is killed, while the hearth enters itself in
 * burnItemPos under its cell and reports OpenDoor when it is lit.
 */
#include "ui/tutorial/guide_objects.h"

#include "actors/hero/actor_player.h"
#include "core/contacts/collider2d.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "engine/time.h"
#include "map/grid/map_grid.h"
#include "skills/objects/shield_wall.h"

void GuideTrigger::SetData(GuideStepEnum step, LVector2 pos, LFloat sizeX, LFloat sizeY, List<LVector2> cells) {
  guideStepEnum = step;
  posList = std::move(cells);
  SetPosition(pos);
  layer = step == GuideStepEnum::FireWallTrigger ? LayerType::Bump : LayerType::Skill;
  m_collider2DBase = Make<Collider2DBase>(ColliderType::Rect, this);
  m_collider2DBase->SetSize(sizeX, sizeY, 0, 0);
  SetPath(false);
}

void GuideTrigger::SetPath(bool isWalkable) {
  for (LVector2 cell : posList) MapManager::SetPathData(cell, isWalkable);
}

void GuideTrigger::Kill() {
  BaseObject::Kill();
  SetPath(true);
}

void GuideTrigger::ColliderEnter(Ptr<Collider2DBase> other) {
  constexpr double secondsOfPeace = 2;
  if (guideStepEnum == GuideStepEnum::FireWallTrigger) {
    // This step waits for a shield wall and not for the hero: his own entry does nothing here, and
    // no event is sent.
    if (As<ShieldWall>(other->owner)) Kill();
    return;
  }
  if (!As<ActorPlayer>(other->owner)) return;
  // Each entry of the hero moves the limit on, even one that is ignored. Entries at 10, 11.5 and
  // 13 seconds report only the first, because the second moves the limit from 12 to 13.5.
  if (Time::now <= std::exchange(time, Time::now + secondsOfPeace)) return;
  EventSystem::DispatchEvent(EventType::UpdateGuideStep, guideStepEnum);
  // Only the door trigger goes at the hero's touch; for other steps it stays and can report again
  // after the pause.
  if (guideStepEnum == GuideStepEnum::DoorTrigger && !isRemove) Kill();
}

void GuideFire::SetData(LVector2 cell, const std::string& resName, Ptr<MapRoom> room) {
  burnTime = 10000;
  gridPos = cell;
  mapRoom = room;
  SetPosition(MapManager::GetPos(cell));
  burnItemPos.GetOrAdd(MapManager::Key(cell)).Add(this);
  LoadAsset(resName);
}

void GuideFire::Fire() {
  SceneItemBurn::Fire();
  EventSystem::DispatchEvent(EventType::UpdateGuideStep, GuideStepEnum::OpenDoor);
}
