/*
 * Cuts table cells into parts, turns them into whole numbers and looks up tuning values, which
 * needs the rows of Parameter to be read first.
 */
#include "data/tables/cells.h"

#include <charconv>

#include "data/tables/home_tables.h"

std::vector<std::string_view> Split(std::string_view text, char mark) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(mark)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  // What follows the last mark is a part too, even when empty: "1," gives "1" and "".
  parts.push_back(text);
  return parts;
}

namespace {
template <class Number>
Number ToWhole(std::string_view text) {
  Number value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // Parsing must also reach the end, so "12a" throws, as do "" and, for uint32_t, "-1".
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument("\"" + std::string(text) + "\" is no whole number that fits here");
  return value;
}
}  // namespace

uint32_t ToUInt(std::string_view text) { return ToWhole<uint32_t>(text); }
int32_t ToInt(std::string_view text) { return ToWhole<int32_t>(text); }

const std::string& ParameterText(std::string_view key) { return ParameterCFG::items[key].Value; }
uint32_t ParameterUInt(std::string_view key) { return ToUInt(ParameterText(key)); }
int32_t ParameterInt(std::string_view key) { return ToInt(ParameterText(key)); }
