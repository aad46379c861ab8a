// What a hit is worth, element by element. Element 0 is pure damage; an element can take part with an amount of 0.
#pragma once
#include <array>
#include <numeric>

#include "core/simulation/faults.h"

class Damages {
 public:
  static constexpr uint32_t elementCount = 7;

  bool Contains(uint32_t element) const { return element < elementCount && present[element]; }
  uint32_t Get(uint32_t element) const { return Contains(element) ? amounts[element] : 0; }
  uint32_t* Find(uint32_t element) { return Contains(element) ? &amounts[element] : nullptr; }
  uint32_t& GetOrAdd(uint32_t element) {
    if (element >= elementCount) throw RuleFault("damage of the unknown element " + std::to_string(element));
    present[element] = true;
    return amounts[element];
  }
  uint32_t Sum() const {
    return uint32_t(std::min<uint64_t>(std::accumulate(amounts.begin(), amounts.end(), uint64_t(0)), UINT32_MAX));
  }

  // visit(element, amount&), by ascending element.
  template <class Visit>
  void ForEach(Visit visit) {
    for (uint32_t element = 0; element < elementCount; element++)
      if (present[element]) visit(element, amounts[element]);
  }

 private:
  std::array<uint32_t, elementCount> amounts{};
  std::array<bool, elementCount> present{};
};
