// One run from its first level to its end, played by pilots in this process.
#pragma once
#include <map>
#include <optional>
#include <set>

#include "proto/game.pb.h"
#include "tests/pilot/profiles.h"
#include "tests/real_game.h"

// A run at the first gate of a level, as it is saved there.
struct Gate {
  GameOldProto::UserData profile;
  GameOldProto::BattleData run;
};

struct FlightPlan {
  uint32_t seed = 1;
  uint32_t hero = 1;    // 0: by the seed; friends take the next ones
  uint32_t weapon = 0;  // 0: as the profile has it
  int players = 1;
  int seat = 0;  // the player whose phone this is
  ProfileKind profile = ProfileKind::Drawn;
  bool isMortal = false;     // and never revived; otherwise he is kept alive and made stronger
  uint32_t world = 0;        // alone: only this world, as a challenge
  std::optional<Gate> gate;  // alone: begins there, and plays that level in `world`
  bool isBossOnly = false;
  bool isHunt = false;                  // the mode in which friends meet one boss, drawn by the seed
  bool isArena = false;                 // the mode in which they fight each other
  int healers = 0;                      // there: so many of them only walk away and heal
  bool isRestless = false;              // each tries his item once a second
  bool hasCorks = false;                // the window of a new one holds the hero, so only then do views change nothing
  std::function<bool()> afterPicture;   // false ends the run
  std::function<void()> beforePicture;  // the pilots have done their thinking
};

struct Visit {
  std::string room;
  bool isContest = false;  // a fight, a cage or a puzzle
  float minutes = 0, hurt = 0;
};

// A sub-level, as the first hero lived through it.
struct Stage {
  uint32_t world = 0, level = 0, subLevel = 0;
  uint32_t boss = 0;  // in a boss room
  float minutes = 0;
  float hurt = 0;                  // 1 is all his health
  uint32_t gold = 0, essence = 0;  // picked up
  uint32_t elementLevel = 0;       // at its end
  bool isFatal = false;
  std::map<int, Visit> visits;  // by the room's id

  std::string Line() const;
};

struct FlightReport {
  enum class End { Victory, Defeat, DeadEnd, Stopped };
  End end = End::Stopped;
  uint32_t hero = 0;
  List<uint32_t> elements;  // that he set out with
  List<uint32_t> worlds;
  std::vector<Stage> stages;
  std::vector<Gate> gates;  // that a lone player came to, up to the last one with worlds to choose from
  std::set<uint32_t> used;  // items: weapons, dresses and trinkets worn, recipes cast
  uint32_t killer = 0;      // of a defeated hero, in the arena of the last one to fall; 0 for the room itself
  std::string place;        // where it ended, and at a dead end what each pilot was doing
  std::string standings;    // at a dead end: who is where, a line each
  std::string shares;       // of friends: gold and essence, in brackets of who has fallen; in the arena their places
  float minutes = 0;        // of logic time
  int deaths = 0;
  std::vector<std::string> faults;  // logged errors, each with the place of its first time
  uint64_t hash = 0;
  std::vector<uint64_t> hashes;  // of each logic frame
  size_t memory = 0;

  bool IsSound() const { return faults.empty() && end != End::DeadEnd; }
  std::string Line() const;
};

FlightReport Fly(RealGame& game, const FlightPlan& plan);
// The same on every phone; 0 once the battle is decided: then each books what its player has found, and draws for it.
uint64_t SharedState();
// The first logic frame after which two runs differ; 0 when there is none.
int FirstDifference(const FlightReport& one, const FlightReport& other);
