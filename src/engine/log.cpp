#include "engine/log.h"

namespace {
void WriteLog(const char* level, const std::string& message) {
  std::fprintf(stderr, "%s: %s\n", level, message.c_str());
}
}  // namespace

void LogInfo(const std::string& message) { WriteLog("info", message); }
void LogWarning(const std::string& message) { WriteLog("warning", message); }
void LogError(const std::string& message) { WriteLog("error", message); }
