// Kinds of maps and levels.
#pragma once

enum class SceneType { Login, Home, Level, Boss, MultBattle, TestMode };
enum class LevelType { None, Battle, Elite, Puzzle, Bonus, Boss, MiniBoss };
