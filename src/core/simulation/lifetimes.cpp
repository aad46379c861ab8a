#include "core/simulation/lifetimes.h"

#include <map>
#include <vector>

namespace {
using Resets = std::vector<std::function<void()>>;

Resets& ResetsOf(Lifetime lifetime) {
  static auto& resets = *new std::map<Lifetime, Resets>;
  return resets[lifetime];
}
}  // namespace

void OnBeginAnew(Lifetime lifetime, std::function<void()> reset) { ResetsOf(lifetime).push_back(std::move(reset)); }

void BeginAnew(Lifetime lifetime) {
  for (const auto& reset : ResetsOf(lifetime)) reset();
}
