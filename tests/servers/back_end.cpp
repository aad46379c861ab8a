/*
 * Plays a leaderboard and gift code service over HTTPS on the loopback, all from memory. GET and
 * POST requests go to Serve, which notes them and sends either the answer set for their path or
 * what Truth works out from board, archive and codes. They run on the server's threads while the
 * test calls the public methods, so one mutex guards what both touch. The constructor returns once
 * the server runs; the destructor wakes delayed answers before it stops the server and joins its
 * thread.
 */
#include "tests/servers/back_end.h"

#include <httplib.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <nlohmann/json.hpp>

namespace {
using Json = nlohmann::json;
using httplib::Request;
using httplib::Response;

// Self-signed. The file gets the same certificate that the server shows, so a client that trusts
// the file accepts the connection.
struct Certificate {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* paper = X509_new();

  explicit Certificate(const std::string& file) {
    X509_set_version(paper, X509_VERSION_3);
    // Valid from a minute ago, so that clocks which differ a little don't make it too early.
    X509_gmtime_adj(X509_getm_notBefore(paper), -60);
    X509_gmtime_adj(X509_getm_notAfter(paper), 3600);
    X509_set_pubkey(paper, key);
    X509_NAME* name = X509_get_subject_name(paper);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test"), -1, -1, 0);
    X509_set_issuer_name(paper, name);
    // Clients check an address against this extension, not against the common name.
    X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(paper, address, -1);
    X509_EXTENSION_free(address);
    // Last, as the signature covers the fields set above.
    X509_sign(paper, key, EVP_sha256());
    BIO* out = BIO_new_file(file.c_str(), "w");
    PEM_write_bio_X509(out, paper);
    BIO_free(out);
  }
  ~Certificate() {
    X509_free(paper);
    EVP_PKEY_free(key);
  }
};

struct Lie {
  int status;
  std::string body;
  float seconds;
};
}  // namespace

// The order of the members counts: the server takes the key and certificate made before it, and
// the port comes from the server.
struct BackEnd::State {
  Certificate certificate;
  httplib::SSLServer server{certificate.paper, certificate.key};
  int port = server.bind_to_any_port("127.0.0.1");
  std::thread listener;

  mutable std::mutex lock;
  std::condition_variable ended;
  bool isEnding = false;
  std::vector<std::string> requests;
  std::map<std::string, Lie> lies;
  std::map<std::string, std::string> codes;
  std::vector<Json> board;  // the best first
  Json archive;

  explicit State(const std::string& file) : certificate(file) {}

  Json* EntryOf(const std::string& playerId) {
    auto found = std::ranges::find_if(board, [&](const Json& entry) { return entry["player_id"] == playerId; });
    return found == board.end() ? nullptr : &*found;
  }

  // Keeps one entry for each player, with his best score; an equal score changes nothing. With 50
  // and 30 on the board, a new 40 is put last, sorted into the middle and returned with rank 2.
  Json Submit(const Json& score) {
    Json* held = EntryOf(score["player_id"]);
    if (!held) board.push_back(score);
    else if ((*held)["score"] < score["score"]) *held = score;
    // Equal scores keep the order they had. Entries move here, so the one to return is looked up
    // again.
    std::ranges::stable_sort(board, [](const Json& a, const Json& b) { return a["score"] > b["score"]; });
    for (size_t i = 0; i < board.size(); i++) board[i]["rank"] = i + 1;
    return *EntryOf(score["player_id"]);
  }

  // Of 25 entries, top 10 and offset 20 give the last five, with a total of 25.
  Json Page(size_t top, size_t offset) {
    Json entries = Json::array();
    for (size_t i = offset; i < board.size() && i < offset + top; i++) entries.push_back(board[i]);
    return {{"entries", entries}, {"total", board.size()}};
  }

  Json Redeem(const Json& request) {
    // Taken out of the map, so a second try finds nothing and gets 404.
    auto code = codes.extract(request["key_code"]);
    return code ? Json{{"ok", true}, {"reward", code.mapped()}} : Json();
  }

  // None for what isn't there.
  Json Truth(const Request& request) {
    const std::string app = "/api/apps/game", day = app + "/games/Day_Leaderboard", &path = request.path;
    auto number = [&](const char* key) { return std::stoul(request.get_param_value(key)); };
    if (path == app + "/cdkeys/redeem") return Redeem(Json::parse(request.body));
    if (path == day + "/scores") return Submit(Json::parse(request.body));
    if (path == day + "/leaderboard") return Page(number("top"), number("offset"));
    if (path == day + "/archives/latest") return archive;
    Json* entry = path.starts_with(day + "/rank/") ? EntryOf(path.substr(day.size() + 6)) : nullptr;
    return entry ? *entry : Json();
  }

  void Serve(const Request& request, Response& response) {
    std::unique_lock guard(lock);
    requests.push_back(request.method + " " + request.target);
    // Copied, because the wait below lets go of the lock and Answer may erase the entry meanwhile.
    // Paths come in sorted order, so of two that fit, the shorter wins.
    for (auto [path, lie] : lies) {
      if (!request.path.starts_with(path)) continue;
      ended.wait_for(guard, std::chrono::duration<float>(lie.seconds), [this] { return isEnding; });
      response.status = lie.status;
      return response.set_content(lie.body, "application/json");
    }
    Json answer = Truth(request);
    if (answer.is_null()) response.status = 404, answer = {{"error", "not found"}};
    response.set_content(answer.dump(), "application/json");
  }
};

BackEnd::BackEnd(const std::string& certificateFile) : state(std::make_unique<State>(certificateFile)) {
  auto serve = [this](const Request& request, Response& response) { state->Serve(request, response); };
  state->server.Get(".*", serve).Post(".*", serve).set_keep_alive_max_count(1);
  // The port is bound already; the loop below holds the test back until the server runs.
  state->listener = std::thread([this] { state->server.listen_after_bind(); });
  while (!state->server.is_running()) std::this_thread::yield();
}

// The flag is set under the lock, or a delayed answer could read it just before and then sleep
// through the notice.
BackEnd::~BackEnd() {
  (std::lock_guard(state->lock), state->isEnding = true);
  state->ended.notify_all();
  state->server.stop();
  state->listener.join();
}

std::string BackEnd::Address() const { return "https://127.0.0.1:" + std::to_string(state->port); }

void BackEnd::AddCode(const std::string& code, const std::string& reward) {
  std::lock_guard guard(state->lock);
  state->codes[code] = reward;
}

void BackEnd::AddScore(const std::string& playerId, double score, const std::string& metadata) {
  std::lock_guard guard(state->lock);
  state->Submit({{"player_id", playerId}, {"score", score}, {"metadata", metadata}});
}

void BackEnd::CloseDay(const std::string& periodId) {
  std::lock_guard guard(state->lock);
  // The board is left empty for the next day, and the archived entries keep their ranks.
  state->archive = {{"entries", std::exchange(state->board, {})}, {"period_id", periodId}};
}

void BackEnd::Answer(const std::string& path, int status, const std::string& body, float seconds) {
  std::lock_guard guard(state->lock);
  if (status) state->lies[path] = {status, body, seconds};
  else state->lies.erase(path);
}

std::vector<std::string> BackEnd::Requests() const {
  std::lock_guard guard(state->lock);
  return state->requests;
}
