// The logic clock. The simulation advances in numbered frames of 33 ms; each picture runs as many of them as are due.
// In a shared battle a frame also waits for its commands, and a phone that lags speeds up until it has caught up.
#pragma once
#include "core/math/lfloat.h"

class GameLogic {
 public:
  static inline bool isPause = false;       // levels being built, windows that freeze the battle
  static inline bool isStartPause = false;  // a shared battle that hasn't three frames yet
  static inline int gameLogicFrame = 0;     // the next to run, or the one that runs
  static int NextCommandFrame() { return gameLogicFrame + areCommandsApplied; }
  static inline int gameLogicMaxFrame = 0;  // the highest one known to carry commands
  static constexpr LFloat gameLogicFrameLen = 0.033_lf;
  static constexpr double frameLen = 0.033;
  static inline double totalRunTime = 0;   // engine seconds since the battle started
  static inline double currFrameTime = 0;  // totalRunTime when the last frame ran
  static inline double nextFrameTime = 0;  // when the next one is due
  static inline float interpolation = 0;   // of the views: 0 the last position, 1 the current one, more while waiting
  static inline uint32_t randSeed = 0;

  static void StartBattle(uint32_t randSeed);
  // Once a picture.
  static void UpdateLogic();
  static void FrameLockLogic();
  // A sample of the players' state, with which a server could find phones that have parted.
  static void NetSendReport();

  // Places, angles, timers and the random generator after the last frame, in one number: phones that agree on it have
  // computed the same battle, and the first frame in which they don't is where they parted.
  static inline uint64_t stateHash = 0;

 private:
  static inline bool areCommandsApplied = false;  // of the frame that runs now
  static void ApplyCommands();
  static void UpdateRooms();
  static void DropUsedFrames();
};
