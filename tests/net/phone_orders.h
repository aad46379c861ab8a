// What a test lets happen to a player, to spare itself the minutes until it would. It travels in the frames under a
// code that the game ignores, so it befalls him on every phone at the same moment.
#pragma once

constexpr int fateCommand = 7001;
enum class Fate {
  Fall,  // nothing else fells him: all are healed after every frame
  TakeExit,
  MeetAltar,  // with gold in plenty, and an offer at his feet
  MeetMarket,
  SeeMonsterDie,  // where he stands
  SeeFoesFall,    // all in his room
  FindEssence,
  WinRun,  // through the last exit
};
