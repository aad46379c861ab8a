#include "engine/time.h"

namespace Time {
float scale = 1;
float delta = 0;
float unscaledDelta = 0;
double now = 0;
double realNow = 0;
std::atomic<int> frameCount = 0;

namespace {
constexpr double longestFrame = 0.1;  // seconds; what comes after a suspended or blocked process is not caught up
}

void Advance(double seconds) {
  realNow += seconds;
  // Clamped before scaling, else a lagging player could not catch up.
  unscaledDelta = float(std::min(seconds, longestFrame));
  delta = unscaledDelta * scale;
  now += delta;
}
}  // namespace Time
