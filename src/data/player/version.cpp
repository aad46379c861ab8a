/*
 * Splits a version at its dots into numbers: "1.0.2" gives {1, 0, 2}, while "7" has too few parts
 * and gives nothing.
 */
#include "data/player/version.h"

#include "data/tables/cells.h"

std::optional<Version> ParseVersion(std::string_view dotted) {
  Version version;
  try {
    for (std::string_view number : Split(dotted, '.')) version.push_back(ToUInt(number));
  } catch (const std::invalid_argument&) {
    return std::nullopt;
  }
  return version.size() >= 2 && version.size() <= 4 ? std::optional(version) : std::nullopt;
}
