// Runs one hook, callback or step by itself: an error in it is logged with its name, and everything else goes on. The
// name is a text, or a function that makes it only when it is needed.
#pragma once
#include <exception>

#include "engine/log.h"

template <class Name, class F>
bool Guard(const Name& name, F&& call) {
  auto report = [&](const std::string& what) {
    if constexpr (std::is_invocable_v<Name>) LogError(name() + ": " + what);
    else LogError(std::string(name) + ": " + what);
  };
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    report(error.what());
  } catch (...) {
    report("unknown error");
  }
  return false;
}
