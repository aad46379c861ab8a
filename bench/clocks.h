// For benchmarks that time single frames.
#pragma once
#include <ctime>

// Reads one of three system clocks as milliseconds, so that 2 s and 500,000,000 ns give 2500.
inline double MillisecondsOf(clockid_t clock) {
  timespec now;
  clock_gettime(clock, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

inline double WallMilliseconds() { return MillisecondsOf(CLOCK_MONOTONIC); }
inline double ThreadMilliseconds() { return MillisecondsOf(CLOCK_THREAD_CPUTIME_ID); }
// Adds up all threads, so it can outrun the wall clock.
inline double ProcessMilliseconds() { return MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID); }
