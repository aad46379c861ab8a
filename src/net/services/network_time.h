// The clock of daily limits and timers.
#pragma once
#include "data/player/date_time.h"

struct NetworkTime {
  static DateTime Now();
  static inline bool isGetServerTime = false;  // a time service has answered
};
