/*
 * Words the faults that broken rules raise, and logs each distinct message only once, so that one
 * recurring every frame doesn't flood the log.
 */
#include "core/faults.h"
#include <cxxabi.h>
#include <unordered_set>
#include "engine/log.h"

std::string TypeName(const std::type_info& type) {
  int status = 0;
  // The demangled name is allocated with malloc, hence std::free. If demangling fails, the raw
  // name is used.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : type.name();
}

void ThrowMissingTarget(const std::type_info& type) { throw RuleFault("no " + TypeName(type)); }

void ThrowMissingIndex(const std::type_info& type, size_t index, size_t count) {
  throw RuleFault("no entry " + std::to_string(index) + " in a list of " + std::to_string(count) + " " + TypeName(type));
}

void ThrowMissingKey(const std::type_info& type, const std::string& key) {
  throw RuleFault("no " + TypeName(type) + " with key " + key);
}

void LogFault(const std::string& where, const char* what) {
  static std::unordered_set<std::string> logged;
  std::string message = where + ": " + what;
  if (logged.insert(message).second) LogError(message);
}
