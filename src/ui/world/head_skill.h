// The elements that the local player has chosen, circling over his hero's head.
#pragma once
#include "core/services/event_system.h"
#include "engine/prefab.h"

class HeadSkill : public Component {
 public:
  Handle<Node> target;
  std::vector<Handle<Node>> skillElements;  // to copy, by element id - 1
  std::vector<Handle<Node>> skillCreateElements;

  void OnSelectElement();
  void OnClearUseSkill() { Clear(); }
  void Clear();

  void OnShown() override;
  void OnHidden() override { events.Clear(); }
  void OnDestroyed() override { Clear(); }

  FIELDS(skillElements)

 private:
  EventSubscriptions events;
};
