// Plays the animation states of the Figure on its node.
#pragma once
#include "engine/animation/figure.h"

class Animator : public Component {
 public:
  std::string state = "Idle";  // the one it starts with
  float speed = 1;             // 0: frozen

  // A state that the rig does not have changes nothing. The one that is running goes on; one that has come to its end
  // starts again.
  void Play(const std::string& name);
  // What it does while no gesture is asked for. One that runs and ends by itself is seen to its end first.
  void Rest(const std::string& name);
  bool IsOver() const;
  float StateSeconds() const { return gesture ? gesture->seconds : 0; }

  void OnCreated() override;
  void Update() override;

  FIELDS(state, speed)

 private:
  void ShowPose();
  bool IsInGesture() const { return gesture && gesture->isRestored && state != stance; }

  const Rig::Gesture* gesture = nullptr;
  float time = 0;
  std::string stance;  // what Rest asked for last
  Handle<Figure> figure;
};
