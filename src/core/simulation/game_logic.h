// The logic clock. The simulation advances in numbered frames of 33 ms; each picture runs as many of them as are due.
// In a shared battle a frame also waits for its commands, and a phone that lags speeds up until it has caught up.
#pragma once
#include "core/math/lfloat.h"
#include "core/simulation/holds.h"
#include "core/simulation/lifetimes.h"

class MapRoom;

class GameLogic {
 public:
  static inline auto& isPause = PerMap<Holds>();           // levels being built, windows that freeze the battle
  static inline auto& isStartPause = PerBattle<bool>();    // a shared battle that hasn't three frames yet
  static inline auto& gameLogicFrame = PerBattle<int>(1);  // the next to run, or the one that runs
  static int NextCommandFrame() { return gameLogicFrame + areCommandsApplied; }
  static inline auto& gameLogicMaxFrame = PerBattle<int>(1);  // the highest one known to carry commands
  static constexpr LFloat gameLogicFrameLen = 0.033_lf;
  static constexpr double frameLen = 0.033;
  static inline auto& totalRunTime = PerBattle<double>();   // engine seconds since the battle started
  static inline auto& currFrameTime = PerBattle<double>();  // totalRunTime when the last frame ran
  static inline auto& nextFrameTime = PerBattle<double>();  // when the next one is due
  // Of the views: 0 the last position, 1 the current one, more while waiting.
  static inline auto& interpolation = PerBattle<float>();
  static inline auto& randSeed = PerBattle<uint32_t>();

  static void StartBattle(uint32_t randSeed);
  // Once a picture.
  static void UpdateLogic();
  static void FrameLockLogic();
  // A sample of the players' state, with which a server could find phones that have parted. Nothing calls it yet. It
  // draws from the battle's generator: whoever calls it does so on every phone, in the same frame.
  static void NetSendReport();

  // Places, angles, timers and the random generator after the last frame, in one number: phones that agree on it have
  // computed the same battle, and the first frame in which they don't is where they parted.
  static inline auto& stateHash = PerBattle<uint64_t>();

 private:
  static inline bool areCommandsApplied = false;  // of the frame that runs now
  static void ApplyCommands();
  static void UpdateRoom(MapRoom& room);
  static void DropUsedFrames();
};
