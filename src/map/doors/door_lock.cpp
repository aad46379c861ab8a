/*
 * Raises the stakes when the lock is created and lowers them when its cage is over, by a tween on
 * the height of their picture. It listens for CageOver only while shown, and whoever makes it must
 * set `cage`, by which it knows its own event.
 */
#include "map/doors/door_lock.h"

#include "actors/body/battle_feedback.h"
#include "core/services/event_type.h"
#include "engine/animation/tween.h"

COMPONENT(DoorLock);

namespace {
constexpr float sunk = 0.12f;  // what still looks out of the ground

void Stretch(Node* stakes, float from, float to, float seconds, Easing easing, std::function<void()> complete = {}) {
  Tween::Value(stakes, from, to, seconds, [stakes](float height) { stakes->scale.y = height; })
      .Ease(easing)
      .OnComplete(std::move(complete));
}
}  // namespace

void DoorLock::OnCreated() { Stretch(spriteRenderer->node, sunk, 1, 0.3f, Easing::Back); }
void DoorLock::OnShown() { EventSystem::AddEvent(EventType::CageOver, {this, &DoorLock::OnCageOver}); }
void DoorLock::OnHidden() { EventSystem::RemoveEvent(EventType::CageOver, {this, &DoorLock::OnCageOver}); }

void DoorLock::OnCageOver(const EventData& room) {
  // The event reaches the locks of all cages.
  if (room.data.Get<Ptr<MapRoom>>() != cage) return;
  BattleFeedback::SoundOfKey(Sounds::Lock);
  Vec3 place = node->WorldPosition();
  BattleFeedback::Effect({LFloat(place.x), LFloat(place.y)}, "EnvirFX_MovetileSMK", 2);
  // The layer changes only when the stakes are down.
  Stretch(spriteRenderer->node, 1, sunk, 0.5f, Easing::In,
          [this] { spriteRenderer->layer = SortingLayer::TerrainShadow; });
}
