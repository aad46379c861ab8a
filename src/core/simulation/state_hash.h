#pragma once
#include <cstdint>

// Of every simulated object, the fighters' records and the random generator, cheap enough for every frame.
uint64_t StateHash();
