// The engine's clocks. The game runs at 60 pictures a second.
#pragma once
#include <atomic>

namespace Time {
// Speeds up everything on engine time. The logic clock rewrites it each picture (1, 2 or 32).
extern float scale;

extern float delta;          // seconds since the last picture, times scale
extern float unscaledDelta;  // the same without the scale; a long frame (a level is built inside one) counts 0.1 s
extern double now;           // engine time: the sum of delta
extern double realNow;       // real seconds since the start, also during long frames
// Pictures drawn; any thread may ask.
extern std::atomic<int> frameCount;

// Called once a picture by the frame loop, with the real seconds since the last one.
void Advance(double seconds);
}  // namespace Time
