/*
 * Keeps a list per lifetime of variables and the functions that reset them. Lasting adds to it
 * through OnBeginAnew; BeginAnew runs through it in the order of registration.
 */
#include "core/simulation/lifetimes.h"

#include <map>
#include <vector>

namespace {
struct Variable {
  void* address;
  void (*reset)(void* address);
};

std::vector<Variable>& VariablesOf(Lifetime lifetime) {
  // Made on first use, since variables register while statics of other files are still being
  // initialised.
  static auto& variables = *new std::map<Lifetime, std::vector<Variable>>;
  return variables[lifetime];
}
}  // namespace

void OnBeginAnew(Lifetime lifetime, void* variable, void (*reset)(void* variable)) {
  VariablesOf(lifetime).push_back({variable, reset});
}

void BeginAnew(Lifetime lifetime) {
  for (const auto& variable : VariablesOf(lifetime)) variable.reset(variable.address);
}
