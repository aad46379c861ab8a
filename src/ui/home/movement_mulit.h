// Walks the figure of another online player through the home scene, a step a picture. It is only seen.
#pragma once
#include "core/services/animation_manager.h"
#include "ui/world/player_head_bar.h"

class MovementMulit : public Component {
 public:
  Handle<PlayerHeadBarMuilt> playerHeadBar;
  Handle<AnimationManager> animationManager;
  bool arrive = true;
  std::vector<Vec2> paths;

  void MoveTo(Vec2 pos);
  void Stop();
  void Update() override;
  void OnDestroyed() override;
};
