#include "monsters/actor_monster.h"

#include "core/event_system.h"
#include "core/event_type.h"
#include "ui/battle/head_bar.h"

void ActorMonster::Die() {
  ActorBase::Die();
  DelayDo(2, [this] { Kill(); });              // seconds that the body lies there
  if (headBar) headBar->SetBarVisible(false);  // the last hit's number still rises
  EventSystem::DispatchEvent(EventType::KillRoomMonster);
}
