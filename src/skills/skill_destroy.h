// On effects with a trail: the trail follows by itself, and fades out after what drew it is gone.
#pragma once
#include "engine/prefab.h"

class SkillDestroy : public Component {
 public:
  Maybe<Node> main, tail;
  float delayTime = 1;  // seconds that the trail outlives its effect

  void OnCreated() override;
  void OnShown() override { FollowMain(); }
  void LateUpdate() override { FollowMain(); }  // behind all that moves it, and before the trail looks
  void OnDestroyed() override;

  FIELDS(main, tail, delayTime)

 private:
  void FollowMain();
};
