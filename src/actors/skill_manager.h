// Skills and effects as the local player chooses and sees them.
#pragma once
#include "core/containers.h"

struct SkillManager {
  // Loads the effects of all skills that a hero can make of these elements.
  static void LoadAllSkill(uint32_t actorId, const List<uint32_t>& elements) {}
};
