// The least back end that proves the client: one board, its last closed day, gift codes, the time and the remote
// configuration. It listens on the loopback, with real TLS and a certificate made for this one test.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

class BackEnd {
 public:
  // Writes its certificate to that file.
  explicit BackEnd(const std::string& certificateFile);
  ~BackEnd();
  std::string Address() const;

  void AddCode(const std::string& code, const std::string& reward);  // pays once
  void AddScore(const std::string& playerId, double score, const std::string& metadata);
  void CloseDay(const std::string& periodId);

  // From now on, whatever is asked below that path gets this answer, after so many seconds. Status 0 ends it.
  void Answer(const std::string& path, int status, const std::string& body = "", float seconds = 0);
  std::vector<std::string> Requests() const;  // as they came: "GET /time"

 private:
  struct State;
  std::unique_ptr<State> state;
};
