// The stakes that shut a doorway during a cage fight. They come out of the ground, and sink back when it is over.
#pragma once
#include "core/services/event_system.h"
#include "core/simulation/memory.h"
#include "engine/graphics/sprite_renderer.h"

class MapRoom;

class DoorLock : public Component {
 public:
  Handle<SpriteRenderer> spriteRenderer;
  Ptr<MapRoom> cage;

  void OnCreated() override;
  void OnShown() override;
  void OnHidden() override;
  void OnCageOver(const EventData& room);

  FIELDS(spriteRenderer)
};
