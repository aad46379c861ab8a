// Ways of placing nodes that prefabs can ask for.
#pragma once
#include "engine/prefab.h"

// Bounces over the place where it stands.
class HoverEffect : public Component {
 public:
  float amplitude = 0.5f, frequency = 1;

  void OnFirstFrame() override { startLocalPosition = node->position; }
  void Update() override;

  FIELDS(amplitude, frequency)

 private:
  Vec3 startLocalPosition;
};

// Puts its children into centred rows, from the top down.
class SkillTreeLayout : public Component {
 public:
  std::vector<int> tiers{2, 4, 4, 2};  // nodes in each row
  float verticalSpacing = 120, horizontalSpacing = 150;

  void UpdateLayout();

  FIELDS(tiers, verticalSpacing, horizontalSpacing)
};
