// Chance for looks, menus and ids. The simulation has a generator of its own, which nothing here may touch.
#pragma once

float RandomFloat(float from, float to);
int RandomInt(int from, int below);  // below is excluded
void SeedRandom(uint64_t seed);      // of this thread; without it each start of the game draws something else
