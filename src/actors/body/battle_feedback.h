// What the rules let be seen and heard, and forget. A missing sound or picture never reaches a rule.
#pragma once
#include <string>

#include "core/math/lvector.h"
#include "data/tables/sounds.h"

class BaseObject;
class Node;

struct BattleFeedback {
  static void Sound(const std::string& resName);
  static void SoundOfKey(const std::string& audioKey);  // a row of the table Audio
  // Friends fight and traps go on working in rooms that he doesn't see.
  static void SoundInSight(LVector2 at, const std::string& resName);
  static void SoundOfKeyInSight(LVector2 at, const std::string& audioKey);
  static void Music(const std::string& once, const std::string& thenAgainAndAgain);  // either may be empty
  static void Effect(LVector2 at, const std::string& resName, float seconds = 2);
  static void Effect(const BaseObject& on, const std::string& resName, float seconds = 2);  // moves with his figure
  static void Flinch(const BaseObject& struck);
  // It stays until the caller or its carrier ends it. None without a carrier.
  static Node* HeldEffect(Node* carrier, const std::string& resName, Vec3 offset = {});
};
