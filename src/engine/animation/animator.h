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
  bool IsOver() const;
  float StateSeconds() const { return gesture ? gesture->seconds : 0; }

  void OnCreated() override;
  void Update() override;

  FIELDS(state, speed)

 private:
  void ShowPose();

  const Rig::Gesture* gesture = nullptr;
  float time = 0;
  Handle<Figure> figure;
};
