#pragma once

// While one exists, rules run that every phone must run alike: a logic frame, or the building of a map. There an error
// in a handler of an event ends only that handler: a window of one phone may not stop them.
class SharedRules {
 public:
  SharedRules() { running++; }
  ~SharedRules() { running--; }
  static bool AreRunning() { return running > 0; }

 private:
  static inline int running = 0;
};
