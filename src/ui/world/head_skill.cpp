/*
 * Builds a ring of element icons around the target when a choice is announced, and takes it down
 * when the choice is cleared or the component is destroyed. A new choice replaces the whole ring.
 */
#include "ui/world/head_skill.h"

#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "ui/world/circle_move.h"

COMPONENT(HeadSkill);

void HeadSkill::OnShown() {
  events.Add(EventType::ClearElement, {this, &HeadSkill::OnClearUseSkill});
  events.Add(EventType::SelectElement, {this, &HeadSkill::OnSelectElement});
}

void HeadSkill::Clear() {
  for (auto& icon : std::exchange(skillCreateElements, {}))
    if (icon) icon->Destroy();
}

void HeadSkill::OnSelectElement() {
  Clear();
  if (!target) return;
  const List<uint32_t>& chosen = ClientData::elements;
  for (int i = 0; i < chosen.Count(); i++) {
    // Ids count from 1; a 0 would wrap around and make at() throw.
    Node* icon = Prefab::Copy(skillElements.at(chosen[i] - 1), SceneTree::Current());
    skillCreateElements.push_back(icon);
    auto* circle = icon->Add<CircleMove>();
    circle->target = target.Get();
    // Whole degrees: three icons stand at 0, 120 and 240, while seven are 51 apart with a last gap
    // of 54.
    circle->angle = float(360 / chosen.Count() * i);
    circle->Update();
  }
}
