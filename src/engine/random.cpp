/*
 * Draws uniform random numbers from one generator per thread, which SeedRandom reseeds for the
 * calling thread alone.
 */
#include "engine/random.h"

#include <random>

namespace {
std::mt19937_64& Generator() {
  static thread_local std::mt19937_64 generator{std::random_device{}()};
  return generator;
}
}  // namespace

void SeedRandom(uint64_t seed) { Generator().seed(seed); }
float RandomFloat(float from, float to) { return std::uniform_real_distribution<float>(from, to)(Generator()); }
int RandomInt(int from, int below) {
  // The distribution includes both ends, hence below - 1.
  return below <= from ? from : std::uniform_int_distribution<int>(from, below - 1)(Generator());
}
