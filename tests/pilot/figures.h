// What many runs say together about the game's balance, and what none of them has used.
#pragma once
#include <map>
#include <set>

#include "tests/pilot/flight.h"

class Figures {
 public:
  void Add(const FlightReport& report);
  std::string Text() const;  // while a game's tables are loaded

 private:
  // Of stages, or of whole runs.
  struct Tally {
    int count = 0, deaths = 0;
    double minutes = 0, hurt = 0, gold = 0, essence = 0, elementLevels = 0;
    void Add(const std::vector<Stage>& stages);
  };
  std::map<std::string, std::map<uint32_t, Tally>> tallies;  // by heading and row
  int contests = 0, repeatedContests = 0;                    // visits; those to rooms known from earlier in the run
  std::set<uint32_t> used;
};
