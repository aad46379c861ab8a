// The skill that the local player puts together from his elements, and effects that only please the eye. Nothing of
// this belongs to the simulation: the attack command alone carries the choice to everybody.
#pragma once
#include <string>

#include "core/simulation/containers.h"
#include "core/simulation/memory.h"

class Node;
class SkillData;

enum class ElementType : uint32_t { None, Fire, Water, Earth, Lightning, Cold, Dark };

struct SkillManager {
  static void AddElement(uint32_t element);
  static void RemoveElement(uint32_t element);
  static void ClearElement();

  // Three elements may make an equipped recipe; all others are looked up among the hero's combinations. Their order
  // never matters. None when nothing fits.
  static Ptr<SkillData> GetElementSkill(const List<uint32_t>& elements);

  // Loads the effects and sounds of all skills that a hero can make of these elements.
  static void LoadAllSkill(uint32_t actorId, const List<uint32_t>& elements);

  // Gone after some seconds of engine time: at a point of the world, or on something that carries them along.
  static void ShowEffect(float x, float y, const std::string& resName, float destroyTime);
  static void ShowEffect(Node* transform, const std::string& resName, float destroyTime);
};
