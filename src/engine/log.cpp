/*
 * Writes messages to standard error behind their level, and keeps the errors in a set under a lock
 * until TakeLoggedErrors empties it. LogErrorOnce writes only what was new to that set, so after a
 * take the same message is written again.
 */
#include "engine/log.h"

#include <cxxabi.h>

#include <mutex>

namespace {
void WriteLog(const char* level, const std::string& message) {
  std::fprintf(stderr, "%s: %s\n", level, message.c_str());
}

struct Errors {
  std::mutex lock;
  std::set<std::string> seen;
};
Errors& LoggedErrors() {
  static auto& errors = *new Errors;  // whatever ends last may still log
  return errors;
}

// Whether it is new.
bool Remember(const std::string& message) {
  constexpr size_t mostRemembered = 1000;
  Errors& errors = LoggedErrors();
  std::lock_guard guard(errors.lock);
  // Once 1000 messages are kept, this is false for new ones too, and LogErrorOnce stays silent
  // until the set is taken.
  return errors.seen.size() < mostRemembered && errors.seen.insert(message).second;
}
}  // namespace

void LogInfo(const std::string& message) { WriteLog("info", message); }
void LogWarning(const std::string& message) { WriteLog("warning", message); }

void LogError(const std::string& message) {
  Remember(message);
  WriteLog("error", message);
}

void LogErrorOnce(const std::string& message) {
  if (Remember(message)) WriteLog("error", message);
}

std::vector<std::string> TakeLoggedErrors() {
  Errors& errors = LoggedErrors();
  std::lock_guard guard(errors.lock);
  std::set<std::string> seen = std::exchange(errors.seen, {});
  return {seen.begin(), seen.end()};
}

std::string TypeName(const char* typeidName) {
  int status = 0;
  char* readable = abi::__cxa_demangle(typeidName, nullptr, nullptr, &status);
  std::string name = status == 0 ? readable : typeidName;
  // The demangled name comes from malloc; after a failure this is null, which free accepts.
  std::free(readable);
  return name;
}
