#include "engine/log.h"

#include <cxxabi.h>

namespace {
void WriteLog(const char* level, const std::string& message) {
  std::fprintf(stderr, "%s: %s\n", level, message.c_str());
}
}  // namespace

void LogInfo(const std::string& message) { WriteLog("info", message); }
void LogWarning(const std::string& message) { WriteLog("warning", message); }
void LogError(const std::string& message) { WriteLog("error", message); }

std::string TypeName(const char* typeidName) {
  int status = 0;
  char* readable = abi::__cxa_demangle(typeidName, nullptr, nullptr, &status);
  std::string name = status == 0 ? readable : typeidName;
  std::free(readable);
  return name;
}
