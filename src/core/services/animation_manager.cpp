/*
 * Drives the animators gathered from its node as one, passing names and speed to those that still
 * exist and hiding the sprites of all but the first.
 */
#include "core/services/animation_manager.h"

COMPONENT(AnimationManager);

void AnimationManager::OnCreated() {
  for (Animator* each : node->GetAll<Animator>()) animator.push_back(each);
}

// Further looks of the same figure are shown by those who need them.
void AnimationManager::OnShown() {
  // Starts at 1 so that the first look stays visible.
  for (size_t i = 1; i < animator.size(); ++i)
    if (auto* renderer = animator[i] ? animator[i]->node->Get<SpriteRenderer>() : nullptr) renderer->isEnabled = false;
}

void AnimationManager::Play(const std::string& name) {
  if (isDestory) return;
  for (auto& each : animator)
    if (each) each->Play(name);
}

void AnimationManager::Rest(const std::string& name) {
  if (isDestory) return;
  for (auto& each : animator)
    if (each) each->Rest(name);
}

void AnimationManager::SetSpeed(float speed) {
  for (auto& each : animator)
    if (each) each->speed = speed;
}

// The first animator's time stands for all; without it the result is 0.
LFloat AnimationManager::GetCurrTime() const {
  return LFloat(!animator.empty() && animator[0] ? animator[0]->StateSeconds() : 0.f);
}
