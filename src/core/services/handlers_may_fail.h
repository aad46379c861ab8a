#pragma once

// While one exists, an error in a handler of an event ends only that handler. So no window stops a logic frame or the
// building of a map, which every phone must run alike, or a deal of the player halfway.
class HandlersMayFail {
 public:
  HandlersMayFail() { running++; }
  ~HandlersMayFail() { running--; }
  static bool Now() { return running > 0; }

 private:
  static inline int running = 0;
};
