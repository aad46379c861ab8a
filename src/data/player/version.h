#pragma once
#include <optional>
#include <string_view>
#include <vector>

constexpr const char* applicationVersion = "1.0.2";

// Two to four numbers, compared from the left: 1.2 lies below 1.2.0, and no version below any.
using Version = std::vector<uint32_t>;
std::optional<Version> ParseVersion(std::string_view dotted);
