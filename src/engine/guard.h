// Runs one hook, callback or step by itself: an error in it is logged with its name, and everything else goes on.
#pragma once
#include <exception>

#include "engine/log.h"

template <class F>
bool Guard(const std::string& name, F&& call) {
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    LogError(name + ": " + error.what());
  } catch (...) {
    LogError(name + ": unknown error");
  }
  return false;
}
