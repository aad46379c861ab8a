/*
 * Sets local positions by arithmetic: HoverEffect in each frame, SkillTreeLayout when UpdateLayout
 * is called.
 */
#include "ui/widgets/arrangements.h"

#include <numeric>

#include "engine/time.h"

COMPONENT(HoverEffect);
COMPONENT(SkillTreeLayout);

void HoverEffect::Update() {
  // The absolute value turns the lower half of the wave up, so the node never sinks below its
  // start.
  node->position = startLocalPosition + Vec3{0, amplitude * float(std::abs(std::sin(Time::now * frequency))), 0};
}

void SkillTreeLayout::UpdateLayout() {
  int total = std::accumulate(tiers.begin(), tiers.end(), 0), next = 0;
  for (int i = 0; i < node->ChildCount(); i++) node->Child(i)->SetActive(i < total);
  for (size_t tier = 0; tier < tiers.size(); tier++)
    for (int i = 0; i < tiers[tier] && next < node->ChildCount(); i++) {
      Node& child = *node->Child(next++);
      // Four nodes at a spacing of 150 stand at -225, -75, 75 and 225.
      child.position = {horizontalSpacing * (float(i) - float(tiers[tier] - 1) / 2), -verticalSpacing * float(tier), 0};
      child.name = "Node_" + std::to_string(tier) + "_" + std::to_string(i);
    }
}
