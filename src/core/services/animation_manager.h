// Plays animation states on a figure, which may be built from several animated parts.
#pragma once
#include "core/math/lfloat.h"
#include "engine/animation/animator.h"

class AnimationManager : public Component {
 public:
  bool isDestory = false;
  std::vector<Handle<Animator>> animator;  // the first is the main one

  void OnCreated() override;
  void OnShown() override;
  void OnDestroyed() override { isDestory = true; }

  void Play(const std::string& name);
  void Rest(const std::string& name);
  void SetSpeed(float speed);
  LFloat GetCurrTime() const;  // length of the main one's state in seconds
};
