// A number drawn with one picture a digit.
#pragma once
#include "core/services/resource_manager.h"

// The places are images or sprites, from left to right; a longer number loses its last digits.
template <class Place>
void ShowDigits(const std::vector<Handle<Place>>& places, uint32_t number, const std::string& atlas,
                const std::string& prefix) {
  std::string digits = std::to_string(number);
  for (size_t i = 0; i < places.size(); i++) {
    places[i]->node->SetActive(i < digits.size());
    if (i < digits.size())
      ResourceManager::Instance()->LoadIcon(atlas, prefix + digits[i],
                                            [&](const Sprite* digit) { places[i]->sprite = digit; });
  }
}
