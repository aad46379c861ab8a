// For developers: a room in which hero and monsters can be tried out without a run, opened with --room NAME.
#pragma once
#include <string>

struct TestRoom {
  // Waits until tables and profile are there, and passes over the title.
  static void OpenAtStart(const std::string& name);
};
