// The daily leaderboard: the player's entry on it, its best hundred, and the reward for a day that has closed.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

// One row of it.
struct RankData {
  int32_t SortId = 0;  // the rank, from 1
  std::string UserId, NickName;
  uint32_t Record = 0, DressId = 0;
};

// The same without rank and player.
struct RecordData {
  std::string NickName;
  uint32_t Record = 0, DressId = 0;
};

// The player's own entry as the back end last reported it.
struct LeaderboardEntryData {
  int32_t Rank = 0;
  std::string PlayerId;
  double Score = 0;
};

struct RankManager {
  static inline bool IsReady = false;  // the saves are loaded
  static inline std::optional<RankData> myRankData;
  static inline std::optional<LeaderboardEntryData> myLeaderboardEntry;
  static constexpr const char* leaderboardId = "Day_Leaderboard";

  static void Init();
  static void RefreshMyRank();
  // By rank; none after a failure.
  static void GetLevelRecords(std::function<void(std::optional<std::vector<RankData>>)> callBack);
  static void GetRankReward();
  static void SaveLevelRecord(uint32_t levelRecord);
};
