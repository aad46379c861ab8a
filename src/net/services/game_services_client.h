// The game's own back end: leaderboards, score archives and gift codes. Every operation calls back exactly once, on the
// main thread, with a record or with an error's text; the callback may be none.
#pragma once
#include "engine/singleton.h"

struct LeaderboardEntry {
  std::string player_id;
  double score = 0;
  int32_t rank = 0;
  std::string metadata, updated_at;
};
using PlayerRankResult = LeaderboardEntry;

struct LeaderboardResult {
  std::string game_id;
  std::vector<LeaderboardEntry> entries;
  int32_t total = 0, top = 0, offset = 0;
};

struct SubmitScoreResult {
  std::string player_id;
  double score = 0;
  int32_t rank = 0;
  bool updated = false;
  std::string note;
};

struct CDKeyRedeemResult {
  bool ok = false;
  std::string reward;  // "type_value"
};

// One closed period of a board.
struct ArchiveDetail {
  std::vector<PlayerRankResult> entries;
  int32_t total = 0;
  std::string period_id;
};

class GameServicesClient : public Singleton<GameServicesClient> {
 public:
  template <class Record>
  using Callback = std::function<void(const Record* result, const std::string& error)>;
  using NeighborsCallback =
      std::function<void(const std::vector<LeaderboardEntry>* entries, int32_t rank, const std::string& error)>;

  void Init();
  // Without a back end in the settings every operation fails at once, and nothing is sent.
  bool IsSetUp() const { return !_baseUrl.empty() && !_appId.empty(); }
  const std::string& AppId() const { return _appId; }
  const std::string& playerId() const { return _playerId; }

  void GetLeaderboard(const std::string& leaderboardId, int top, int offset, Callback<LeaderboardResult> callback);
  void GetPlayerRank(const std::string& leaderboardId, const std::string& playerId,
                     Callback<PlayerRankResult> callback);
  void GetMyRank(const std::string& leaderboardId, Callback<PlayerRankResult> callback) {
    GetPlayerRank(leaderboardId, _playerId, std::move(callback));
  }
  // The player and `range` others on either side of him. Nothing asks for them yet.
  void GetPlayerWithNeighbors(const std::string& leaderboardId, const std::string& playerId, int range,
                              NeighborsCallback callback);
  void GetLeaderboardAroundMe(const std::string& leaderboardId, int range, NeighborsCallback callback) {
    GetPlayerWithNeighbors(leaderboardId, _playerId, range, std::move(callback));
  }

  void SubmitScore(const std::string& leaderboardId, const std::string& playerId, double score,
                   const std::string& metadata, Callback<SubmitScoreResult> callback);
  void SubmitMyScore(const std::string& leaderboardId, double score, const std::string& metadata,
                     Callback<SubmitScoreResult> callback) {
    SubmitScore(leaderboardId, _playerId, score, metadata, std::move(callback));
  }
  void SubmitMyScore(const std::string& leaderboardId, double score, Callback<SubmitScoreResult> callback) {
    SubmitMyScore(leaderboardId, score, "", std::move(callback));
  }

  void RedeemCDKey(const std::string& keyCode, Callback<CDKeyRedeemResult> callback);

  void GetArchiveByDate(const std::string& leaderboardId, const std::string& dateStr, Callback<ArchiveDetail> callback);
  void GetLatestArchive(const std::string& leaderboardId, Callback<ArchiveDetail> callback) {
    GetArchiveByDate(leaderboardId, "latest", std::move(callback));
  }

 private:
  std::string GetOrCreatePlayerId();
  template <class Record>
  void DoGet(const std::string& path, Callback<Record> callback);
  template <class Record>
  void DoPost(const std::string& path, const std::string& json, Callback<Record> callback);

  std::string _baseUrl, _appId;
  std::string _playerId;  // this installation's, on every leaderboard
};
