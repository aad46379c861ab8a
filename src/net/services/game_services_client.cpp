/*
 * Turns leaderboard and gift code calls into web requests, and their JSON answers into records.
 * Init comes first: it reads the address, the app's id and the player's id that the requests are
 * built from. Each operation composes a path or a body and goes through DoGet or DoPost. There
 * HandleResult wraps the callback, and the type of the record picks the ReadRecord that fills it.
 * A field that is missing or of the wrong kind keeps its default.
 */
#include "net/services/game_services_client.h"

#include <unicode/locid.h>
#include <unicode/unistr.h>

#include "engine/log.h"
#include "engine/storage/preferences.h"
#include "net/services/http.h"
#include "net/services/json_fields.h"
#include "net/services/remote_data.h"
#include "net/settings.h"

namespace {
void ReadRecord(const Json& json, LeaderboardEntry& entry) {
  ReadField(json, "player_id", entry.player_id);
  ReadField(json, "score", entry.score);
  ReadField(json, "rank", entry.rank);
  ReadField(json, "metadata", entry.metadata);
  ReadField(json, "updated_at", entry.updated_at);
}

// Without a list the entries stay empty. Elements that are no objects are skipped, so the result
// may be shorter than what was sent.
void ReadEntries(const Json& json, std::vector<LeaderboardEntry>& entries) {
  auto list = json.find("entries");
  if (list == json.end() || !list->is_array()) return;
  for (const Json& entry : *list)
    if (entry.is_object()) ReadRecord(entry, entries.emplace_back());
}

void ReadRecord(const Json& json, LeaderboardResult& page) {
  ReadField(json, "game_id", page.game_id);
  ReadEntries(json, page.entries);
  ReadField(json, "total", page.total);
  ReadField(json, "top", page.top);
  ReadField(json, "offset", page.offset);
}

void ReadRecord(const Json& json, SubmitScoreResult& result) {
  ReadField(json, "player_id", result.player_id);
  ReadField(json, "score", result.score);
  ReadField(json, "rank", result.rank);
  ReadField(json, "updated", result.updated);
  ReadField(json, "note", result.note);
}

void ReadRecord(const Json& json, CDKeyRedeemResult& result) {
  ReadField(json, "ok", result.ok);
  ReadField(json, "reward", result.reward);
}

void ReadRecord(const Json& json, ArchiveDetail& archive) {
  ReadEntries(json, archive.entries);
  ReadField(json, "total", archive.total);
  ReadField(json, "period_id", archive.period_id);
}

// Prefers the "error" string of a JSON object, then the raw body. {"error":"used"} gives "used",
// while a plain "Bad gateway" comes back whole.
std::string TryParseError(const HttpAnswer& answer) {
  if (answer.body.empty()) return "Unknown error";
  std::string error = answer.body;
  if (answer.json) ReadField(*answer.json, "error", error);
  return error;
}

// The log gets its line even if nobody listens. An answer can be ok and yet hold no JSON object,
// which is why the two are checked apart.
template <class Record>
Http::Callback HandleResult(GameServicesClient::Callback<Record> callback) {
  return [callback = std::move(callback)](const HttpAnswer& answer) {
    if (!answer.failure.empty())
      LogWarning("no " + TypeName(typeid(Record).name()) + " from the back end: " + answer.failure);
    if (!callback) return;
    if (!answer.ok) return callback(nullptr, TryParseError(answer));
    if (!answer.json) return callback(nullptr, "Unreadable answer");
    // The record lives only as long as the call below, so a callback must copy what it wants to
    // keep.
    Record record;
    ReadRecord(*answer.json, record);
    callback(&record, "");
  };
}
}  // namespace

void GameServicesClient::Init() {
  _baseUrl = Settings::WebAddress("backend_address");
  _appId = Settings::Get("backend_app_id");
  _playerId = GetOrCreatePlayerId();
}

// Looks for an id under the present key, then under the older one, and derives one from the
// device's name last. Whichever it finds ends up under the present key, so later starts return at
// the first check.
std::string GameServicesClient::GetOrCreatePlayerId() {
  const std::string key = "lb_player_id_v2", olderKey = "lb_player_id";
  if (Preferences::HasKey(key)) return Preferences::GetString(key);
  std::string id;
  if (Preferences::HasKey(olderKey)) {
    id = Preferences::GetString(olderKey);
    Preferences::DeleteKey(olderKey);
  } else {
    // Unsigned arithmetic wraps at 32 bits, so a name of any length works. "ab" gives 97 * 31 + 98
    // = 3105, and the id "u00000C21".
    uint32_t hash = 0;
    for (unsigned char letter : RemoteData::DeviceName()) hash = hash * 31 + letter;
    char text[16];
    // A hash with its top bit set is negated first: 0xFFFFFFFF becomes "u00000001". The text takes
    // nine characters and its end mark, well within the 16.
    std::snprintf(text, sizeof text, "u%08X", int32_t(hash) < 0 ? 0 - hash : hash);
    id = text;
  }
  Preferences::SetString(key, id);
  Preferences::Save();
  return id;
}

// Without a back end the callback runs before this returns, with an empty answer that HandleResult
// turns into "Unknown error".
template <class Record>
void GameServicesClient::DoGet(const std::string& path, Callback<Record> callback) {
  Http::Callback answer = HandleResult(std::move(callback));
  if (IsSetUp()) Http::Get(_baseUrl + "/api/apps/" + _appId + path, answer);
  else answer({});
}

template <class Record>
void GameServicesClient::DoPost(const std::string& path, const std::string& json, Callback<Record> callback) {
  Http::Callback answer = HandleResult(std::move(callback));
  if (IsSetUp()) Http::Post(_baseUrl + "/api/apps/" + _appId + path, json, answer);
  else answer({});
}

void GameServicesClient::GetLeaderboard(const std::string& leaderboardId, int top, int offset,
                                        Callback<LeaderboardResult> callback) {
  DoGet("/games/" + leaderboardId + "/leaderboard?top=" + std::to_string(top) + "&offset=" + std::to_string(offset),
        std::move(callback));
}

void GameServicesClient::GetPlayerRank(const std::string& leaderboardId, const std::string& playerId,
                                       Callback<PlayerRankResult> callback) {
  // Escaping keeps the id within one part of the path: "a/b" goes out as "a%2Fb".
  DoGet("/games/" + leaderboardId + "/rank/" + Http::Escape(playerId), std::move(callback));
}

// Takes two requests in a row, since the page to ask for depends on the rank that the first one
// brings. If the first fails, the second is never sent.
void GameServicesClient::GetPlayerWithNeighbors(const std::string& leaderboardId, const std::string& playerId,
                                                int range, NeighborsCallback callback) {
  // An empty std::function throws when it is called, and the steps below call without asking.
  if (!callback) callback = [](auto&&...) {};
  GetPlayerRank(leaderboardId, playerId, [=, this](const PlayerRankResult* own, const std::string& error) {
    if (!own) return callback(nullptr, 0, error);
    int32_t rank = own->rank;
    // Rank 10 with range 2 asks for 5 entries from offset 10 - 3 = 7, that is places 8 to 12. Near
    // the top the offset stops at 0: rank 1 still asks for 5 entries, places 1 to 5.
    GetLeaderboard(leaderboardId, 2 * range + 1, std::max(rank, range + 1) - range - 1,
                   [=](const LeaderboardResult* page, const std::string& error) {
                     // The rank is the one from the first answer, and it is passed on even when
                     // the page fails.
                     callback(page ? &page->entries : nullptr, rank, error);
                   });
  });
}

void GameServicesClient::SubmitScore(const std::string& leaderboardId, const std::string& playerId, double score,
                                     const std::string& metadata, Callback<SubmitScoreResult> callback) {
  DoPost("/games/" + leaderboardId + "/scores",
         JsonText({{"player_id", playerId}, {"score", score}, {"metadata", metadata}}), std::move(callback));
}

void GameServicesClient::RedeemCDKey(const std::string& keyCode, Callback<CDKeyRedeemResult> callback) {
  std::string code;
  // The root locale makes the result independent of the phone's language: Turkish rules would turn
  // "i" into a dotted capital. " gift1 " becomes "GIFT1".
  icu::UnicodeString::fromUTF8(keyCode).trim().toUpper(icu::Locale::getRoot()).toUTF8String(code);
  DoPost("/cdkeys/redeem", JsonText({{"key_code", code}, {"player_id", _playerId}}), std::move(callback));
}

void GameServicesClient::GetArchiveByDate(const std::string& leaderboardId, const std::string& dateStr,
                                          Callback<ArchiveDetail> callback) {
  DoGet("/games/" + leaderboardId + "/archives/" + Http::Escape(dateStr), std::move(callback));
}
