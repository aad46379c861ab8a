/*
 * Offers a hero the way to the next world and sends him there once. SetData starts a delay of 1.5
 * seconds; after it UpdateLogic offers the action on each tick until EnterNextWorld sets isEnter.
 */
#include "map/doors/next_world_door.h"

#include "actors/body/actor_base.h"
#include "actors/body/battle_util.h"
#include "actors/body/scene_event_type.h"
#include "actors/commands/process_action_util.h"
#include "core/services/resource_manager.h"
#include "map/level/map_manager.h"

void NextWorldDoor::SetData(LVector2 pos) {
  constexpr LFloat openingTime = 1.5_lf;
  isStatic = true;
  SetPosition(pos);
  DelayDo(openingTime, [this] { isOpen = true; });
  ResourceManager::Instance()->LoadMapItem("Door/NextWorldDoor", [this](const Prefab* prefab) {
    if (!prefab) return;
    view = prefab->Instantiate(nullptr);
    view->position = logicPosition.ToVector3();
  });
}

void NextWorldDoor::UpdateLogic() {
  BaseObject::UpdateLogic();
  if (isOpen && !isEnter) ProcessActionUtil::CheckAction(this, SceneEventType::EnterNextWorld);
}

void NextWorldDoor::EnterNextWorld(Ptr<ActorBase> actorBase) {
  if (isEnter) return;
  // Set before the offer is withdrawn, so that UpdateLogic does not make it again and a second
  // hero's use returns above.
  isEnter = true;
  ProcessActionUtil::CancelAction(this);
  BattleUtil::DoorEnterNext(actorBase, MapManager::currLevelType);
  ProcessActionUtil::ChoiceEnded(*actorBase->actorData);
}

void NextWorldDoor::OnRemoved() { ProcessActionUtil::CancelAction(this); }
