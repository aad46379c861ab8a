/*
 * Connects the player's level record with the online leaderboard and pays the reward of a closed
 * period. Init sets IsReady, without which lists, rewards and records are not asked for or sent;
 * the last two also wait for NetworkTime::isGetServerTime. Answers come later through
 * GameServicesClient. RefreshMyRank and SaveLevelRecord both leave theirs in myLeaderboardEntry
 * and myRankData, and a failed request leaves those untouched.
 */
#include "net/services/rank_manager.h"

#include "core/services/windows.h"
#include "data/player/client_data.h"
#include "data/player/client_data_util.h"
#include "data/player/local_data.h"
#include "data/player/nick_name.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "map/level/map_manager.h"
#include "net/services/game_services_client.h"
#include "net/services/json_fields.h"
#include "net/services/network_time.h"

namespace {
constexpr int boardLength = 100;
constexpr size_t longestPeriodId = 100, longestMetadata = 1000;  // bytes

// What an entry tells about its player. It travels as JSON text inside the entry's JSON.
struct RecordMetadata {
  std::string NickName;
  uint32_t DressId = 0;
};

// Needs a loaded profile, since it reads userData without asking.
RecordMetadata OwnMetadata() {
  return {LocalData::userData->nickname(), ClientData::GetActor(LocalData::userData->actorid())->dressid()};
}

RankData RowOf(const LeaderboardEntry& entry) {
  // The player's id stands in as the name until the metadata offers a better one. The score is
  // clamped because converting a double outside the range of uint32_t is undefined: -5 becomes 0,
  // and 12.7 becomes 12.
  RankData row{entry.rank, entry.player_id, entry.player_id, uint32_t(std::clamp<double>(entry.score, 0, UINT32_MAX))};
  // An object cut off at the limit has lost its closing brace and doesn't parse, so such a row
  // keeps its id as the name and DressId 0.
  if (std::optional<Json> metadata = ParseObject(entry.metadata.substr(0, longestMetadata))) {
    ReadField(*metadata, "NickName", row.NickName);
    ReadField(*metadata, "DressId", row.DressId);
  }
  row.NickName = CleanNickName(row.NickName);
  return row;
}

// RankMax is the band's smaller number: with RankMax 4 and RankMin 10, ranks 4 to 10 are paid and
// rank 3 is not. The first band that fits ends the search, so overlapping bands pay once, and a
// rank outside them all gets nothing.
void PayBand(int32_t rank) {
  for (const RankRewardVo& band : RankRewardCFG::items) {
    if (rank < int64_t(band.RankMax) || rank > int64_t(band.RankMin)) continue;
    ClientDataUtil::GainItem(band.RewardId, band.RewardNum);
    std::string text = Say(Texts::PlaceWellBurnt, {rank});
    return Windows::Open(WindowKey::TipShowView, {LanguageManager::GetText(Texts::FromTheBeetle), text,
                                                  uint32_t(band.RewardId), uint32_t(band.RewardNum)});
  }
}

// Reward and period reach the disk together, or neither does. Whoever has set out before the answer came is paid when
// he next looks at the board.
void PayPeriod(const ArchiveDetail* archive, const std::string&) {
  if (MapManager::sceneType != SceneType::Home) return;
  // The stored period is the last one settled, so asking again about the same archive pays
  // nothing.
  if (!archive || archive->period_id.empty() || archive->period_id == LocalData::userData->rankrewardday()) return;
  if (archive->period_id.size() > longestPeriodId) return;  // the profile keeps it
  auto own =
      std::ranges::find(archive->entries, GameServicesClient::Instance()->playerId(), &LeaderboardEntry::player_id);
  if (own != archive->entries.end() && own->rank > 0) PayBand(own->rank);
  // The period is marked even if the player wasn't in it or won nothing, so it isn't examined
  // again.
  LocalData::userData->set_rankrewardday(archive->period_id);
  LocalData::SaveUserData();
}
}  // namespace

void RankManager::Init() {
  IsReady = true;
  RefreshMyRank();
}

void RankManager::RefreshMyRank() {
  GameServicesClient::Instance()->GetMyRank(leaderboardId, [](const PlayerRankResult* own, const std::string&) {
    if (!own) return;
    myLeaderboardEntry = {own->rank, own->player_id, own->score};
    myRankData = RowOf(*own);
    // Name and dress of the own row come from the profile, as the server may still hold older
    // ones. Without a profile the server's stay.
    if (!LocalData::userData) return;
    RecordMetadata metadata = OwnMetadata();
    myRankData->NickName = metadata.NickName;
    myRankData->DressId = metadata.DressId;
  });
}

// Before Init the callback is never called. After it, none means that the request failed, while an
// empty list means a board without entries.
void RankManager::GetLevelRecords(std::function<void(std::optional<std::vector<RankData>>)> callBack) {
  if (!IsReady) return;
  auto list = [callBack = std::move(callBack)](const LeaderboardResult* page, const std::string&) {
    if (!page) return callBack(std::nullopt);
    std::vector<RankData> rows;
    // The limit holds even if the answer brings more entries than were asked for.
    for (size_t i = 0; i < page->entries.size() && i < boardLength; i++) rows.push_back(RowOf(page->entries[i]));
    std::ranges::stable_sort(rows, {}, &RankData::SortId);
    callBack(std::move(rows));
  };
  GameServicesClient::Instance()->GetLeaderboard(leaderboardId, boardLength, 0, list);
}

void RankManager::GetRankReward() {
  if (IsReady && NetworkTime::isGetServerTime)
    GameServicesClient::Instance()->GetLatestArchive(leaderboardId, PayPeriod);
}

void RankManager::SaveLevelRecord(uint32_t levelRecord) {
  if (!IsReady || !NetworkTime::isGetServerTime) return;
  // Captured by value below, so the row shows the name and dress that were sent, even if the
  // player changes them before the answer.
  RecordMetadata metadata = OwnMetadata();
  auto keep = [=](const SubmitScoreResult* held, const std::string&) {
    if (!held) return;
    myLeaderboardEntry = {held->rank, held->player_id, held->score};
    myRankData = {held->rank, held->player_id, metadata.NickName, levelRecord, metadata.DressId};
  };
  std::string text = JsonText({{"NickName", metadata.NickName}, {"DressId", metadata.DressId}});
  // A double holds every uint32_t exactly, so the record isn't rounded on its way.
  GameServicesClient::Instance()->SubmitMyScore(leaderboardId, levelRecord, text, keep);
}
