// The daily leaderboard.
#pragma once
#include <cstdint>
#include <string>

// One row of it.
struct RankData {
  int32_t SortId = 0;
  std::string UserId, NickName;
  uint32_t Record = 0, DressId = 0;
};

struct RankManager {
  static inline bool IsReady = false;
  static void Init() { IsReady = true; }
  static void SaveLevelRecord(uint32_t levelRecord) {}
};
