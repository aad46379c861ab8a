#include "monsters/actor_monster.h"

#include "core/services/event_system.h"
#include "core/services/event_type.h"

void ActorMonster::Die() {
  ActorBase::Die();
  DelayDo(2, [this] { Kill(); });              // seconds that the body lies there
  if (headBar) headBar->SetBarVisible(false);  // the last hit's number still rises
  EventSystem::DispatchEvent(EventType::KillRoomMonster);
}
