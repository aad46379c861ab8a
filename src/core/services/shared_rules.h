#pragma once

// While one exists, something runs that no window may stop: a logic frame or the building of a map, which every phone
// must run alike, or a deal of the player. There an error in a handler of an event ends only that handler.
class SharedRules {
 public:
  SharedRules() { running++; }
  ~SharedRules() { running--; }
  static bool AreRunning() { return running > 0; }

 private:
  static inline int running = 0;
};
