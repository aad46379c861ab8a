// Kinds of maps and levels.
#pragma once
#include <cstdint>

enum class SceneType { Login, Home, Level, Boss, MultBattle, TestMode };
enum class LevelType { None, Battle, Elite, Puzzle, Bonus, Boss, MiniBoss };

// Chests that a room asks for.
struct GiftType {
  static constexpr int Little = 0, Middle = 1, Big = 2, Package = 2009;
};

namespace MapManager {
uint32_t SubLevelCount();          // of the current level
uint32_t GetGiftId(int giftType);  // the chest of this size in the current sub-level
bool IsBetweenGates();             // in a level of a run that isn't over
}  // namespace MapManager
