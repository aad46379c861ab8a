// Views of the map that dress themselves when they are placed.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "map/level/level_state.h"

// The gate to the next level: its pictures tell the world, and what kind of level waits behind it.
class NextDoor : public Component {
 public:
  Handle<Node> gate;   // shown while the exit is closed
  Handle<Node> light;  // and this while it is open
  Handle<SpriteRenderer> upff, upfb, upcr, upb;

  void LoadAssets(LevelType levelType);

  void Update() override { light->SetActive(!gate->IsActiveSelf()); }
  FIELDS(light, gate, upff, upfb, upcr, upb)
};

// A decoration that looks a little different in every room.
class DecoItem : public Component {
 public:
  std::vector<Handle<Node>> decoItems;  // one of them is shown

  void OnCreated() override;

  FIELDS(decoItems)
};
