// Faults in rules. A missing target, index, key or row is an error with a name. It is caught where a command, an
// object, a timer, a contact or a map build is run: that one piece of work ends, the frame goes on, alike on every
// phone.
#pragma once
#include <exception>
#include <stdexcept>
#include <string>
#include <typeinfo>

struct RuleFault : std::runtime_error {
  using runtime_error::runtime_error;
};

// Thrown out of line, so that the checks stay small where they are inlined.
[[noreturn]] void ThrowMissingTarget(const std::type_info& type);
[[noreturn]] void ThrowMissingIndex(const std::type_info& type, size_t index, size_t count);
[[noreturn]] void ThrowMissingKey(const std::type_info& type, const std::string& key);

// A class name as it is written in the code.
std::string TypeName(const std::type_info& type);

// Logs each different fault once: a row that fails thirty times a second would bury the log.
void LogFault(const std::string& where, const char* what);

// Runs one piece of work, for example GuardRule("timer of", typeid(*object), [&] { timer->UpdateLogic(); }).
// Returns false when it ended by a fault.
template <class Work>
bool GuardRule(const char* what, const std::type_info& who, Work&& work) {
  try {
    work();
    return true;
  } catch (const std::exception& fault) {
    LogFault(std::string(what) + " " + TypeName(who), fault.what());
  }
  return false;
}
template <class Work>
bool GuardRule(const char* what, Work&& work) {
  try {
    work();
    return true;
  } catch (const std::exception& fault) {
    LogFault(what, fault.what());
  }
  return false;
}
