// One run from its first level to its end, played by pilots in this process.
#pragma once
#include "tests/real_game.h"

struct FlightPlan {
  uint32_t seed = 1;
  uint32_t hero = 1;  // friends take the next ones
  int players = 1;
  bool isMortal = false;  // a new player as he is; otherwise he is kept alive, stronger, and armed by chance
  uint32_t world = 0;     // alone: only this world, as a challenge
  bool isBossOnly = false;
  std::function<bool()> afterPicture;  // false ends the run
};

struct FlightReport {
  enum class End { Victory, Defeat, DeadEnd, Stopped };
  End end = End::Stopped;
  List<uint32_t> worlds;
  std::string place;      // where it ended, and at a dead end what each pilot was doing
  std::string standings;  // at a dead end: who is where, a line each
  float minutes = 0;      // of logic time
  int deaths = 0;
  std::vector<std::string> faults;  // logged errors, each with the place of its first time
  uint64_t hash = 0;
  size_t memory = 0;

  bool IsSound() const { return faults.empty() && end != End::DeadEnd; }
  std::string Line() const;
};

FlightReport Fly(RealGame& game, const FlightPlan& plan);
