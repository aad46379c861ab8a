// Skills and effects as the local player chooses and sees them.
#pragma once
#include <string>

#include "core/containers.h"

class Node;

struct SkillManager {
  // Loads the effects of all skills that a hero can make of these elements.
  static void LoadAllSkill(uint32_t actorId, const List<uint32_t>& elements) {}

  // Effects for the eye only, gone after some seconds of engine time: at a point of the world, or on something that
  // carries them along.
  static void ShowEffect(float x, float y, const std::string& resName, float destroyTime);
  static void ShowEffect(Node* transform, const std::string& resName, float destroyTime);
};
