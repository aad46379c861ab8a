// Kinds of maps and levels.
#pragma once
enum class SceneType { Login, Home, Level, Boss, MultBattle, TestMode };
enum class LevelType { None, Battle, Elite, Puzzle, Bonus, Boss, MiniBoss };

// Chests that a room asks for.
struct GiftType {
  static constexpr int Little = 0, Middle = 1, Big = 2, Package = 2009;
};
