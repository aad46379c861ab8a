/*
 * Frees the tail from its effect at creation, drags it along each frame, and when the effect is
 * destroyed stops its emission and leaves the rest delayTime to fade.
 */
#include "skills/skill_destroy.h"

#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particle_system.h"

COMPONENT(SkillDestroy);

void SkillDestroy::OnCreated() {
  if (tail) tail->SetParent(SceneTree::Current());
}

void SkillDestroy::FollowMain() {
  if (tail) tail->SetWorldPosition(node->WorldPosition());
}

void SkillDestroy::OnDestroyed() {
  if (!tail) return;
  for (ParticleSystem* particles : tail->GetAll<ParticleSystem>()) particles->loop = false;
  for (TrailRenderer* trail : tail->GetAll<TrailRenderer>()) trail->emitting = false;
  tail->DestroyAfter(delayTime);
}
